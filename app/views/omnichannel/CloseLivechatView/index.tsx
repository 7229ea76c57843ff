/*
 * Collects a comment and tags and closes a livechat with them. The form's values decide whether it
 * is complete, and both the return key and the button lead to the same close function, which runs
 * through useOneAtATime.
 */
import { useForm } from 'react-hook-form';
import { StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { MultiSelect } from '@/containers/MultiSelect';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { closeLivechat } from '@/services/rooms/useCloseLivechat';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FormFrame } from '@/views/create/FormFrame';

/**
 * The declared type says that tags holds strings, which the empty array alone would not tell.
 */
const EMPTY: { comment: string; tags: readonly string[] } = { comment: '', tags: [] };

/** Asks for what the workspace wants to know before a customer's chat is closed. */
export function CloseLivechatView() {
	const { rid, departmentInfo, tagsList = [] } = useAppRoute<'CloseLivechatView'>().params;
	const { colors } = useTheme();
	const needsComment = useSetting('Livechat_request_comment_when_closing_conversation');
	// The department decides about tags, a workspace setting about the comment. Without department
	// information no tags are asked for.
	const needsTags = departmentInfo?.requestTagBeforeClosingChat;
	const { control, watch, setValue } = useForm({ defaultValues: EMPTY });
	// Watching all fields redraws the view with each change, which keeps the checks below up to
	// date.
	const { comment, tags } = watch();
	// A demand that isn't made counts as met. If just the comment is needed, '' is incomplete and
	// 'Solved' is complete, whatever the tags.
	const isComplete = (!needsComment || !!comment) && (!needsTags || tags.length > 0);
	const { isBusy, run } = useOneAtATime();
	const close = () => void run(() => closeLivechat({ rid, comment, tags }));
	// A chat that closes takes the form with it, and may do so before the answer is here.
	useLeaveGuard(!isBusy && (!!comment || tags.length > 0), { words: () => comment });
	useSheetHeader({ title: i18n.t('Close_Chat') });

	// The return key has to test isComplete itself, as it doesn't pass through the disabled
	// button. The tag picker isn't bound to the form's control, so its choice is written with
	// setValue.
	return (
		<FormFrame testID='close-livechat-view'>
			<ControlledFormTextInput
				control={control}
				name='comment'
				label={i18n.t('Please_add_a_comment')}
				required={needsComment}
				onSubmitEditing={() => isComplete && close()}
				testID='close-livechat-view-comment'
			/>
			{needsTags && (
				<>
					<Text role='heading' style={[styles.heading, { color: colors.fontTitlesLabels }]}>
						{i18n.t('Tags')}
					</Text>
					<MultiSelect
						multiselect
						options={tagsList.map(({ name }) => ({ text: name, value: name }))}
						onChange={chosen => setValue('tags', chosen)}
						placeholder={i18n.t('Select_tags')}
						accessibilityLabel={i18n.t('Tags')}
						style={styles.tags}
						testID='close-livechat-view-tags'
					/>
				</>
			)}
			<Button
				title={i18n.t('Close')}
				// A disabled button with a colour of its own is too faint to be read.
				backgroundColor={isComplete ? colors.buttonBackgroundDangerDefault : undefined}
				disabled={!isComplete}
				loading={isBusy}
				onPress={close}
				testID='close-livechat-view-submit'
			/>
		</FormFrame>
	);
}

const styles = StyleSheet.create({
	heading: { ...sharedStyles.textSemibold, fontSize: 14, marginBottom: 8 },
	tags: { marginBottom: 24 }
});
