import { memo, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Dialog } from '@/containers/Dialog';
import { Markdown, MarkdownPreview } from '@/containers/markdown';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface BannerProps {
	/** The room's announcement, with its marks. */
	text?: string | null;
	title: string;
	/** The user has seen enough of this announcement. */
	bannerClosed?: boolean | null;
	/** Always the same function. */
	closeBanner: () => void;
}

/** One line of the room's announcement above its messages. A press shows all of it. */
export const Banner = memo(({ text, title, bannerClosed, closeBanner }: BannerProps) => {
	const { colors } = useTheme();
	const [isVisible, setIsVisible] = useState(false);
	const isThere = !!text && !bannerClosed;
	// The next announcement mustn't come up by itself over somebody who is writing.
	if (!isThere && isVisible) setIsVisible(false);
	if (!isThere) return null;
	const toggle = () => setIsVisible(!isVisible);
	return (
		<View style={[styles.strip, { backgroundColor: colors.surfaceNeutral }]}>
			<Touch
				onPress={toggle}
				accessibilityLabel={joinTexts('value', title, text)}
				rectButtonStyle={styles.fill}
				style={styles.line}
				testID='room-view-banner'
			>
				<MarkdownPreview msg={text} />
			</Touch>
			<Touch onPress={closeBanner} hitSlop={10} accessibilityLabel={i18n.t('Close')} testID='room-view-banner-close'>
				<CustomIcon name='close' size={20} color={colors.fontSecondaryInfo} />
			</Touch>
			<Dialog
				isOpen={isVisible}
				onClose={toggle}
				label={title}
				style={{ backgroundColor: colors.surfaceNeutral }}
				testID='room-view-banner-dialog'
			>
				<Text role='heading' style={[styles.title, { color: colors.fontSecondaryInfo }]}>
					{title}
				</Text>
				<ScrollView style={styles.text}>
					<Markdown msg={text} />
				</ScrollView>
			</Dialog>
		</View>
	);
});
Banner.displayName = 'Banner';

const styles = StyleSheet.create({
	strip: { flexDirection: 'row', alignItems: 'center', paddingEnd: 12 },
	fill: { flex: 1, minWidth: 0 },
	line: { minHeight: 40, justifyContent: 'center', paddingVertical: 8, paddingHorizontal: 12 },
	title: { ...sharedStyles.textMedium, fontSize: 16, marginBottom: 8 },
	text: { maxHeight: 100 }
});
