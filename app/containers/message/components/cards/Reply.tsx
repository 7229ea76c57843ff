/*
 * Draws an attachment as a card with a coloured start edge, and below it what was written to it.
 * `Reply` drops everything for encrypted messages, `Card` lays out the parts, and `useCardPress`
 * decides whether a tap does anything. Cards handed in as children are drawn inside, and a context
 * counts how deep they stand so that nesting ends.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { MarkdownPreview } from '@/containers/markdown';
import { useBaseUrl, useMessageUser, useTimeFormat } from '@/containers/room/roomStore';
import type { Attachment } from '@/database/models/values';
import { formatAttachmentUrl, pictureAddress } from '@/helpers/attachmentUrl';
import { shownFileName } from '@/helpers/fileNames';
import { openLink } from '@/helpers/openLink';
import { dateLib } from '@/i18n/dateLib';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { beginningOf, LONGEST_LINE, LONGEST_TITLE } from '@/lib/text';
import { SmallPicture } from '@/platform/elements/SmallPicture';
import { fileDownloadAndPreview } from '@/services/media/fileDownload';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useIsEncrypted } from '../../messageStore';
import messageStyles from '../../styles';
import { MessageActionTouchable } from '../MessageActionTouchable';
import { accentOf } from './accent';
import { CardFields } from './CardFields';
import { CardText } from './CardText';
import { DEEPEST_NESTING } from './limits';

interface ReplyProps {
	attachment: Attachment;
	/** What was written to the attachment. */
	msg?: string;
	/** What the quoted message itself has attached. */
	children?: ReactNode;
}

/** A quoted message, a file, or a card with a title, a text, fields and a small picture. */
export function Reply({ attachment, msg, children }: ReplyProps) {
	const isEncrypted = useIsEncrypted();
	// Hides the text below the card along with the card itself.
	if (isEncrypted) return null;
	return (
		<View style={styles.column}>
			<Card attachment={attachment}>{children}</Card>
			<CardText text={msg} />
		</View>
	);
}

interface CardProps {
	attachment: Attachment;
	children?: ReactNode;
}

/**
 * Builds its content once and puts it into a plain view or a touchable one, depending on whether
 * `useCardPress` returned a handler.
 */
function Card({ attachment, children }: CardProps) {
	const { colors } = useTheme();
	// The empty defaults keep the word "undefined" out of the test id: a card by bob without a
	// text is `reply-bob-`.
	const { author_name = '', text = '', color, fields } = attachment;
	const { onPress, isLoading } = useCardPress(attachment);
	const card = {
		style: [styles.card, { borderStartColor: accentOf(color) ?? colors.fontAnnotation }],
		testID: `reply-${author_name}-${text}`
	};
	const content = (
		<>
			<View style={styles.content}>
				<Title attachment={attachment} />
				<Description attachment={attachment} />
				{!!children && <Nested>{children}</Nested>}
				<CardFields fields={fields} wraps titleStyle={styles.fieldTitle} />
				{isLoading && <LoadingCover />}
			</View>
			<Thumbnail address={attachment.thumb_url} />
		</>
	);
	// What leads nowhere leaves taps to the message.
	if (!onPress) return <View {...card}>{content}</View>;
	return (
		<MessageActionTouchable {...card} onPress={onPress} disabled={isLoading} aria-busy={isLoading}>
			{content}
		</MessageActionTouchable>
	);
}

/**
 * 0 outside of any quote. Each `Nested` provides one more to the cards inside it.
 */
const NestingContext = createContext(0);

function Nested({ children }: { children: ReactNode }) {
	// What stands in the outermost card has depth 1. With a limit of 20 the twentieth level is
	// still drawn, while the next gives null and takes all that it holds with it.
	const depth = useContext(NestingContext) + 1;
	return depth > DEEPEST_NESTING ? null : <NestingContext.Provider value={depth}>{children}</NestingContext.Provider>;
}

/** A quoted message leads nowhere, a file is shown, any other card opens its page. */
function useCardPress(attachment: Attachment) {
	const { message_link, type, title_link, author_link } = attachment;
	const { theme } = useTheme();
	const { isBusy: isLoading, run } = useOneAtATime();
	const { id = '', token = '' } = useMessageUser() ?? {};
	const baseUrl = useBaseUrl() ?? '';

	// Goes through `run`, whose busy state disables the card and covers its content while the file
	// is fetched.
	const showFile = (link: string) =>
		run(() => fileDownloadAndPreview(formatAttachmentUrl(link, id, token, baseUrl), attachment));

	const link = title_link || author_link;
	// A missing `onPress` is the sign for `Card` to use a plain view. `message_link` counts before
	// the others, so a quote with an `author_link` leads nowhere either.
	if (message_link || !link) return { isLoading };
	// A file that has just an `author_link` opens that as a page, because the preview needs
	// `title_link`.
	const onPress = () => void (type === 'file' && title_link ? showFile(title_link) : openLink(link, theme));
	return { isLoading, onPress };
}

function Title({ attachment: { author_name, title, message_link, ts } }: Pick<CardProps, 'attachment'>) {
	const { colors } = useTheme();
	const timeFormat = useTimeFormat();
	// Only a quoted message tells its time; a card with `ts` but no `message_link` shows none.
	const time = message_link && ts ? dateLib(ts).format(timeFormat) : undefined;
	// An empty row would still cost a gap of 4 in the column.
	if (!(author_name || time || title)) return null;
	return (
		<View style={styles.title}>
			{!!author_name && (
				<Text style={[styles.author, { color: colors.fontHint }]} numberOfLines={1}>
					{beginningOf(author_name, LONGEST_LINE)}
				</Text>
			)}
			{!!time && <Text style={[messageStyles.time, { color: colors.fontSecondaryInfo }]}>{time}</Text>}
			{!!title && <Text style={[styles.name, { color: colors.fontDefault }]}>{shownTitle(title)}</Text>}
		</View>
	);
}

/**
 * The title stands in for a missing text. `Title` draws it as well, so a file without a text shows
 * its name twice.
 */
function Description({ attachment: { text, title, type } }: Pick<CardProps, 'attachment'>) {
	if (text) return <CardText text={text} />;
	if (!title) return null;
	return type === 'file' ? (
		<MarkdownPreview msg={shownTitle(title)} numberOfLines={0} />
	) : (
		<CardText text={shownTitle(title)} />
	);
}

/**
 * The name is made readable before it is cut: `a%20b.pdf` becomes `a b.pdf` first, so no cut can
 * split an escape.
 */
const shownTitle = (title: string) => beginningOf(shownFileName(title), LONGEST_TITLE);

function Thumbnail({ address }: { address?: string }) {
	const baseUrl = useBaseUrl();
	const user = useMessageUser();
	if (!address) return null;
	return (
		<View style={styles.thumbnail}>
			<SmallPicture uri={pictureAddress(address, baseUrl, user)} style={styles.picture} />
		</View>
	);
}

/**
 * The opacity sits on a view beside the indicator, not around it, or the indicator would fade too.
 * Both lie in the content column and leave the thumbnail uncovered.
 */
function LoadingCover() {
	const { colors } = useTheme();
	const cover = { backgroundColor: colors.surfaceNeutral, opacity: colors.attachmentLoadingOpacity };
	return (
		<>
			<View style={[StyleSheet.absoluteFill, cover]} />
			<VQActivityIndicator absolute />
		</>
	);
}

/**
 * The picture moves below once the card is narrower than 230: 120 for the content, a gap of 20, 80
 * for the picture, and 10 for padding and edge. `overflow` is what cuts the picture to the rounded
 * corners.
 */
const styles = StyleSheet.create({
	column: { gap: 4 },
	card: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 4, borderStartWidth: 2, paddingStart: 8 },
	// Where less than this is left beside the picture, that goes below.
	content: { flexGrow: 1, flexShrink: 1, flexBasis: 120, minWidth: 0, gap: 4 },
	// A long title goes below the author.
	title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
	author: { ...sharedStyles.textMedium, fontSize: 16, flexShrink: 1 },
	// By itself a text is never narrower than its longest word, and file names can be one.
	name: { ...sharedStyles.textMedium, fontSize: 16, flexGrow: 1, flexShrink: 1, minWidth: 0, maxWidth: '100%' },
	fieldTitle: { ...sharedStyles.textSemibold, fontSize: 14 },
	thumbnail: {
		borderTopStartRadius: 4,
		borderTopEndRadius: 4,
		overflow: 'hidden',
		alignSelf: 'flex-start'
	},
	picture: { width: 80, height: 80 }
});
