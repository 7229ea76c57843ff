/*
 * Builds one style sheet for the whole message row when the module loads. Text entries start from
 * a shared font style and then set their own size, and centred boxes spread one common pair of
 * alignments. The tablet check is read during that single build, so the least height of a picture,
 * 300 on a tablet and 200 elsewhere, stays fixed afterwards. Side offsets are given as start and
 * end, so they follow the reading direction.
 */
import { StyleSheet } from 'react-native';
import { isTablet } from '@/platform/device';
import sharedStyles from '@/theme/sharedStyles';

/**
 * Spread these before an entry's own fontSize and lineHeight: the later key wins, so a size in the
 * shared style would otherwise replace the entry's.
 */
const { textRegular, textSemibold } = sharedStyles;
/**
 * Without the const assertion the values widen to string, which a style does not accept. In a row,
 * as in `button`, justifyContent centres across and alignItems down; `blurIndicator` sets no
 * direction, so there the two swap.
 */
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

/** Shared by all parts of a message. Colours come from the theme. */
const styles = StyleSheet.create({
	root: { flexDirection: 'row' },
	container: { flexDirection: 'column', width: '100%', paddingVertical: 4, paddingHorizontal: 12, gap: 8 },
	contentContainer: { flex: 1 },
	messageContent: { flex: 1, marginStart: 10 },
	flex: { flexDirection: 'row' },
	// Without a connection it stays like this, and has to be readable meanwhile.
	temp: { opacity: 0.6 },
	reactionsContainer: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
	reactionButton: { borderRadius: 4 },
	reactionContainer: {
		flexDirection: 'row',
		...centred,
		borderRadius: 4,
		borderWidth: 1,
		minWidth: 46.3,
		gap: 4,
		paddingHorizontal: 4
	},
	reactionCount: { ...textSemibold, fontSize: 14, lineHeight: 18 },
	avatar: { marginTop: 4 },
	buttonContainer: { flexDirection: 'row', alignItems: 'center' },
	button: {
		paddingHorizontal: 12,
		paddingVertical: 8,
		flexDirection: 'row',
		...centred,
		borderRadius: 4,
		flexShrink: 1
	},
	buttonInnerContainer: { flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 1 },
	buttonText: { ...textSemibold, fontSize: 12, lineHeight: 16, flexShrink: 1 },
	imageContainer: { flexDirection: 'column', borderRadius: 4 },
	image: { width: '100%', minHeight: isTablet ? 300 : 200, borderRadius: 4, overflow: 'hidden' },
	discussionText: { ...textRegular, fontSize: 16, lineHeight: 20 },
	textInfo: { ...textRegular, fontSize: 16 },
	startedDiscussion: { ...textRegular, fontStyle: 'italic', fontSize: 16, lineHeight: 20 },
	time: { ...textRegular, fontSize: 13, lineHeight: 18, flexShrink: 0 },
	repliedThread: { flexDirection: 'row', alignItems: 'center', gap: 10 },
	repliedThreadName: { ...textRegular, fontSize: 16, flex: 1 },
	repliedThreadDisclosure: { marginHorizontal: 4, ...centred },
	threadBadge: { width: 8, height: 8, borderRadius: 4, marginStart: 8 },
	threadBell: { marginStart: 8 },
	rightIcons: { paddingStart: 5 },
	blurView: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, borderWidth: 0 },
	blurIndicator: { position: 'absolute', ...centred },
	badgeContainer: { position: 'absolute', bottom: 8, end: 8, flexDirection: 'row', gap: 8 }
});

export default styles;
