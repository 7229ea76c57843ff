import { StyleSheet, View } from 'react-native';
import { CALL_STARTED } from '@/helpers/messageText';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useBlocks, useMessageField } from '../messageStore';
import { Attachments } from './Attachments';
import { Blocks } from './Blocks';
import { Broadcast, CallButton } from './buttons';
import { Content } from './Content';
import { Discussion } from './Discussion';
import { MessageTime } from './MessageTime';
import { Thread } from './Thread';
import { User } from './User';

interface LayoutProps {
	isPreview?: boolean;
	isHeader: boolean;
}

interface TimedLayoutProps {
	/** Large letters leave no room for the time beside the author. */
	showTimeLarge: boolean;
}

/** What a full message is made of, from top to bottom. */
export function Layout({ isPreview, isHeader }: LayoutProps) {
	const { isLargeFontScale } = useResponsiveLayout();
	const { blocks } = useBlocks();
	const t = useMessageField(message => message.t);
	const showTimeLarge = isLargeFontScale && isHeader;
	if (blocks?.length) return <BlocksLayout showTimeLarge={showTimeLarge} />;
	if (t === CALL_STARTED) return <JitsiLayout showTimeLarge={showTimeLarge} />;
	if (t === 'discussion-created') return <DiscussionLayout showTimeLarge={showTimeLarge} />;
	if (isPreview) return <PreviewLayout showTimeLarge={showTimeLarge} />;
	return <StandardLayout showTimeLarge={showTimeLarge} />;
}

function StandardLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<>
			<User />
			{showTimeLarge && <MessageTime />}
			<View style={styles.parts}>
				<ContentLayout />
				<Thread />
				<Broadcast />
			</View>
		</>
	);
}

function BlocksLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<>
			<User />
			<Blocks />
			<Thread />
			{showTimeLarge && <MessageTime />}
		</>
	);
}

function JitsiLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<>
			<User />
			<Content isInfo />
			<CallButton />
			{showTimeLarge && <MessageTime />}
		</>
	);
}

function DiscussionLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<>
			<User />
			{showTimeLarge && <MessageTime />}
			<Discussion />
		</>
	);
}

function PreviewLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<>
			<User />
			{showTimeLarge && <MessageTime />}
			<ContentLayout />
		</>
	);
}

function ContentLayout() {
	return (
		<>
			<Content />
			<Attachments />
		</>
	);
}

const styles = StyleSheet.create({ parts: { gap: 4 } });
