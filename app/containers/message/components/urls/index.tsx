/*
 * Draws a card for each link of a message while the `API_Embed` setting is on. A card first
 * settles on one candidate for its picture, the image that the page names or else the link itself,
 * and shows it once the address is confirmed. Title and description need no such check, so they
 * can stand there before the picture does. A card with neither picture nor text draws nothing.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useBaseUrl, useMessageUser } from '@/containers/room/roomStore';
import type { UrlPreview } from '@/database/models/values';
import { pictureAddress } from '@/helpers/attachmentUrl';
import { openLink } from '@/helpers/openLink';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { copyText } from '@/platform/clipboard';
import { verifyUrlIsImage } from '@/server/calls/verifyUrlIsImage';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useUrls } from '../../messageStore';
import { MessageActionTouchable } from '../MessageActionTouchable';
import { isKnownPicture, UrlImage } from './UrlImage';

/** What the pages that a message links to say about themselves, a card each. */
export function Urls() {
	const urls = useUrls();
	const isOn = useSetting('API_Embed');
	// biome-ignore lint/suspicious/noArrayIndexKey: links repeat, and their order never changes.
	return isOn ? urls?.map((url, index) => <Url key={index} url={url} />) : null;
}

export function Url({ url: { url, title, description, image } }: { url: UrlPreview }) {
	const { colors, theme } = useTheme();
	// With `||`, an empty `image` also falls back to the link. The hook has to stay above the
	// early return, since hooks must run in the same order on each draw.
	const picture = useConfirmedPicture(image || url, !!image);
	const hasContent = !!(title || description);
	if (!(picture || hasContent)) return null;

	// The toast comes after the await, so a copy that fails is logged and not announced as done.
	const copy = async () => {
		try {
			await copyText(url);
			showToast(i18n.t('Copied_to_clipboard'));
		} catch (error) {
			log(error);
		}
	};
	const frame = { backgroundColor: colors.surfaceTint, borderColor: colors.strokeLight };
	return (
		<MessageActionTouchable
			accessibilityRole='link'
			accessibilityLabel={title || url}
			onPress={() => void openLink(url, theme)}
			onLongPress={copy}
			style={[styles.card, hasContent && [styles.frame, frame]]}
		>
			{picture && <UrlImage key={picture} image={picture} hasContent={hasContent} />}
			{hasContent && <UrlContent title={title} description={description} />}
		</MessageActionTouchable>
	);
}

/** A link may lead straight to a picture, and what a page names as its picture needn't be one. */
function useConfirmedPicture(candidate: string, isNamed: boolean): string | undefined {
	const address = pictureAddress(candidate, useBaseUrl(), useMessageUser());
	// A picture that has loaded before is there from the first draw, so its row has its height at
	// once.
	const [confirmed, setConfirmed] = useState(() => (isKnownPicture(address) ? address : undefined));
	useEffect(() => {
		// Belongs to one run of the effect: an answer that arrives after the address has changed,
		// or after the card is gone, is dropped.
		let isOutdated = false;
		void verifyUrlIsImage(address, isNamed).then(isImage => isOutdated || setConfirmed(isImage ? address : undefined));
		return () => {
			isOutdated = true;
		};
	}, [address, isNamed]);
	return confirmed;
}

/**
 * The `!!` keeps an empty string from being drawn outside a `Text`, which React Native refuses.
 */
export function UrlContent({ title, description }: Pick<UrlPreview, 'title' | 'description'>) {
	const { colors } = useTheme();
	return (
		<View style={styles.content}>
			{!!title && (
				<Text style={[styles.title, { color: colors.fontInfo }]} numberOfLines={LINES}>
					{beginningOf(title, LONGEST_LINE * LINES)}
				</Text>
			)}
			{!!description && (
				<Text style={[styles.description, { color: colors.fontSecondaryInfo }]} numberOfLines={LINES}>
					{beginningOf(description, LONGEST_LINE * LINES)}
				</Text>
			)}
		</View>
	);
}

/**
 * Bounds the text twice: by the lines shown and by the length handed to `Text`.
 */
const LINES = 2;

/**
 * Hiding the overflow clips a picture to the rounded corners of a card that has text.
 */
const styles = StyleSheet.create({
	card: { gap: 4, alignItems: 'stretch' },
	frame: { borderWidth: 1, borderRadius: 4, overflow: 'hidden' },
	content: { alignItems: 'flex-start', paddingVertical: 8, paddingHorizontal: 12 },
	title: { ...sharedStyles.textMedium, fontSize: 16 },
	description: { ...sharedStyles.textRegular, fontSize: 16 }
});
