/*
 * Draws an app's form and puts its title and buttons into the header, while useModalView holds the
 * answers and talks to the app. The elements get values and errors through one memoised object,
 * hand answers back through its functions and report where they have been laid out. These
 * positions, together with the errors, decide where the list scrolls after a refusal.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, Text, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { MessageProvider } from '@/containers/message/MessageProvider';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { ModalBlockWithContext } from '@/containers/UIKit';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { beginningOf, LONGEST_LINE, LONGEST_TITLE } from '@/lib/text';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { MAX_ACTION_SHEET_WIDTH } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { textParser, type Words } from '@/ui-kit/pieces';
import { errorsBesideFields, firstWrongField } from './formValues';
import { useModalView } from './useModalView';

/** A form that one of the workspace's apps has opened. */
export function ModalBlockView() {
	const { colors } = useTheme();
	const user = useAppSelector(getUserSelector);
	const baseUrl = useAppSelector(({ server }) => server.server);
	const { data, step, errors, values, isSubmitting, ...acts } = useModalView();
	// useModalView makes new functions with each render. The memo and the header effect below
	// depend on them, and would run anew each time if they changed.
	const { action, keep, submit, close } = useStableHandlers(acts);
	const { appId, viewId, view } = data;
	useHeader(view, submit, close);
	const { setList, place } = useScrolling(view.blocks, step, errors);

	// An element that only records its answer uses state, which is keep, while action also tells
	// the app at once. As view is a dependency, new blocks give a new object too.
	const kit = useMemo(
		() => ({ action, state: keep, place, appId, viewId, errors, values, blocks: view.blocks }),
		[action, keep, place, appId, viewId, errors, values, view]
	);
	const background = { backgroundColor: colors.surfaceRoom };
	return (
		<SafeAreaContainer testID='modal-block-view' style={background}>
			<KeyboardAwareScrollView
				ref={setList}
				bottomOffset={20}
				style={background}
				contentContainerStyle={styles.content}
				{...scrollViewKeyboardProps}
			>
				{errorsBesideFields(errors ?? NO_ERRORS, view.blocks).map(text => (
					<Text key={text} style={[styles.error, { color: colors.fontDanger }]}>
						{beginningOf(text, LONGEST_TITLE)}
					</Text>
				))}
				{/* Pictures load as those of messages do. */}
				<MessageRoomProvider user={user} baseUrl={baseUrl}>
					<MessageProvider item={NO_MESSAGE}>
						<ModalBlockWithContext {...kit} />
					</MessageProvider>
				</MessageRoomProvider>
			</KeyboardAwareScrollView>
			{isSubmitting && (
				<View style={styles.cover}>
					<VQActivityIndicator size='large' absolute testID='modal-block-view-loading' />
				</View>
			)}
		</SafeAreaContainer>
	);
}

const NO_MESSAGE = { id: '' };
/**
 * One shared object, because the default for errors must stay the same between renders. A new {}
 * each time would run the effect on errors after every render.
 */
const NO_ERRORS: Readonly<Record<string, string>> = {};
const PADDING = 16;

/** Each step begins at its top, and a form that was refused shows where. */
function useScrolling(blocks: readonly unknown[], step: number, errors = NO_ERRORS) {
	// Held as state and not as a ref, so that the effect on steps runs again once the list is
	// there.
	const [list, setList] = useState<Pick<ScrollView, 'scrollTo'> | null>(null);
	const tops = useRef(new Map<string, number>());
	/** A form that comes back with its errors has yet to be laid out. */
	const sought = useRef<string>(undefined);

	// Does nothing until the sought field has reported its top, and place then calls it again. A
	// top of 200 scrolls to 184, and one of 10 to 0. Forgetting the field afterwards keeps later
	// layout changes from moving the list under the user.
	function seek(): void {
		const top = tops.current.get(sought.current ?? '');
		if (top === undefined) return;
		sought.current = undefined;
		list?.scrollTo({ y: Math.max(0, top - PADDING) });
	}
	const { place } = useStableHandlers({
		place(field: string, top: number) {
			tops.current.set(field, top);
			seek();
		}
	});
	// Errors without a field are listed at the top, so they win over a wrong field further down.
	// As an effect event this reads the current blocks and list, yet only new errors set it off,
	// not a field that the app adds.
	const showErrors = useEffectEvent(() => {
		const isAbove = errorsBesideFields(errors, blocks).length > 0;
		sought.current = isAbove ? undefined : firstWrongField(errors, blocks);
		if (isAbove) list?.scrollTo({ y: 0 });
		else seek();
	});
	useEffect(() => {
		if (Object.keys(errors).length) showErrors();
	}, [errors]);
	// Step 0 is left out, so a form that comes back with errors isn't pulled away from the field
	// it has to show.
	useEffect(() => {
		if (step) list?.scrollTo({ y: 0, animated: false });
	}, [list, step]);
	return { setList, place };
}

interface Header {
	readonly title?: unknown;
	/** What the buttons say; one that isn't there is left out. */
	readonly close?: unknown;
	readonly submit?: unknown;
}

/**
 * The options are set before the screen is painted. A button that the view doesn't have is set to
 * undefined, which also removes the one that an earlier step had.
 */
function useHeader({ title, close, submit }: Header, onSubmit: () => void, onClose: () => void): void {
	const navigation = useAppNavigation();
	useLayoutEffect(() => {
		navigation.setOptions({
			title: beginningOf(textOf(title), LONGEST_LINE),
			headerLeft: close
				? () => (
						<HeaderButton.Container left>
							<HeaderButton.Item
								title={buttonText(close) || i18n.t('Close')}
								onPress={onClose}
								testID='close-modal-uikit'
							/>
						</HeaderButton.Container>
					)
				: undefined,
			headerRight: submit
				? () => (
						<HeaderButton.Container>
							<HeaderButton.Item
								title={buttonText(submit) || i18n.t('Send')}
								onPress={onSubmit}
								testID='submit-modal-uikit'
							/>
						</HeaderButton.Container>
					)
				: undefined
		});
	}, [navigation, title, close, submit, onSubmit, onClose]);
}

/**
 * Takes a plain string or an object with a text. It must not be given null or undefined, which is
 * why the header asks for the button first. An empty result makes the header use its own word.
 */
const buttonText = (button: unknown): string =>
	beginningOf(textOf(typeof button === 'string' ? button : (button as { readonly text?: unknown }).text), LONGEST_LINE);

/**
 * What apps send isn't checked beforehand, and the parser may return something other than a
 * string, which becomes an empty text here.
 */
function textOf(sent: unknown): string {
	const text: unknown = textParser([sent as Words]);
	return typeof text === 'string' ? text : '';
}

const styles = StyleSheet.create({
	// On a tablet the window is wider than a form should be.
	content: { width: '100%', maxWidth: MAX_ACTION_SHEET_WIDTH, alignSelf: 'center', padding: PADDING },
	error: { ...sharedStyles.textRegular, fontSize: 14, marginBottom: 8 },
	// The user may go on reading and writing.
	cover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' }
});
