import { StyleSheet, Text, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface PageFooterProps {
	isLoading: boolean;
	/** Nothing more will come. */
	isComplete: boolean;
	/** The last page couldn't be had. */
	hasFailed: boolean;
	onRetry: () => void;
}

/** Ends a list that comes page by page. It keeps its height until the last page is there, so that no row jumps. */
function PageFooter({ isLoading, isComplete, hasFailed, onRetry }: PageFooterProps) {
	const { colors } = useTheme();
	if (isComplete && !isLoading) return null;
	return (
		<View style={styles.place}>
			{isLoading && <VQActivityIndicator />}
			{hasFailed && (
				<>
					<Text role='alert' style={[styles.text, { color: colors.fontDefault }]}>
						{i18n.t('Request_failed')}
					</Text>
					<Button title={i18n.t('Try_again')} type='secondary' onPress={onRetry} style={styles.button} />
				</>
			)}
		</View>
	);
}

/** By these props a list ends in its footer, and asks for the next page shortly before. */
export const endOfPages = ({
	pages,
	...state
}: Omit<PageFooterProps, 'onRetry'> & { pages: { loadMore: () => void; reachEnd: () => void } }) => ({
	ListFooterComponent: (
		<PageFooter
			isLoading={state.isLoading}
			isComplete={state.isComplete}
			hasFailed={state.hasFailed}
			onRetry={pages.loadMore}
		/>
	),
	onEndReached: pages.reachEnd,
	onEndReachedThreshold: 0.5
});

const styles = StyleSheet.create({
	place: { minHeight: 72, alignItems: 'center', justifyContent: 'center' },
	text: { ...sharedStyles.textRegular, fontSize: 16, textAlign: 'center', marginHorizontal: 16, marginVertical: 12 },
	button: { marginBottom: 12 }
});
