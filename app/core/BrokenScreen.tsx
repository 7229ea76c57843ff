import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { useRetryWhenChanged } from '@/lib/react/ErrorBoundary';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ServersList } from '@/views/rooms/RoomsListView/ServersList';

interface FallbackProps {
	/** Draws what has failed once more. */
	onRetry: () => void;
}

/** Stands in place of a screen that can't be drawn. What is wrong with it may concern this workspace alone. */
export function BrokenScreen({ onRetry }: FallbackProps) {
	// In another workspace, or once it is known whether somebody is signed in, all may be well.
	const place = useAppSelector(({ app, server }) => `${app.root} ${server.server}`);
	useRetryWhenChanged(place, onRetry);
	return (
		<Page text={i18n.t('Screen_failed_description')} onRetry={onRetry}>
			<View style={styles.workspaces}>
				<ServersList />
			</View>
		</Page>
	);
}

/** Stands in place of the whole app, where nothing can be counted on that a change of workspace needs. */
export const BrokenApp = ({ onRetry }: FallbackProps) => <Page onRetry={onRetry} />;

interface PageProps extends FallbackProps {
	text?: string;
	children?: ReactNode;
}

function Page({ text, onRetry, children }: PageProps) {
	const { colors } = useTheme();
	return (
		<ScrollView
			testID='broken-screen'
			style={{ backgroundColor: colors.surfaceRoom }}
			contentContainerStyle={styles.container}
		>
			<CustomIcon name='warning' size={42} color={colors.fontSecondaryInfo} />
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('Screen_failed')}
			</Text>
			{text && <Text style={[styles.text, { color: colors.fontDefault }]}>{text}</Text>}
			<Button title={i18n.t('Try_again')} onPress={onRetry} style={styles.button} />
			{children}
		</ScrollView>
	);
}

const styles = StyleSheet.create({
	container: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 20 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, maxWidth: 420 },
	button: { minWidth: 200 },
	workspaces: { alignSelf: 'stretch', maxWidth: 420, width: '100%', marginHorizontal: 'auto' }
});
