/*
 * Puts the address field, the connect button and, in builds that have an open workspace, an
 * invitation to it on a gradient. The screen itself decides little: useWorkspaceForm holds the
 * address, the error and the history and does the connecting, while the store says whether a
 * connection is being made. Both the field and the button submit through the same function.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { Button } from '@/containers/Button';
import { FormContainer } from '@/containers/FormContainer';
import { LinearGradient } from '@/containers/LinearGradient';
import i18n from '@/i18n';
import { OPEN_WORKSPACE_URL } from '@/lib/buildSettings';
import { isTablet } from '@/platform/device';
import logo from '@/static/images/logo.png';
import logoDark from '@/static/images/logo_dark.png';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { OpenWorkspaceInvitation } from './components/OpenWorkspaceInvitation';
import { ServerInput } from './components/ServerInput';
import { useWayBack } from './useWayBack';
import { useWorkspaceForm } from './useWorkspaceForm';

/** Where everybody names the workspace that they want to use, the first one and every further one. */
export function NewServerView() {
	const { theme, colors } = useTheme();
	// True for a connection to whichever workspace. The invitation therefore also checks
	// hasAskedForOpen, or it would spin for a typed address as well.
	const connecting = useAppSelector(state => state.server.connecting);
	const form = useWorkspaceForm();
	useWayBack();

	// The gradient comes first so that the content is drawn over it. With taps set to 'never', a
	// tap outside the field while the keyboard is up closes the keyboard and does nothing else.
	return (
		<FormContainer
			testID='new-server-view'
			showAppVersion={false}
			keyboardShouldPersistTaps='never'
			contentContainerStyle={styles.ground}
		>
			<LinearGradient colors={gradients[theme]} style={[StyleSheet.absoluteFill, styles.gradient]} />
			<View style={[sharedStyles.containerScrollView, styles.content]}>
				<Animated.Image source={theme === 'light' ? logo : logoDark} resizeMode='contain' style={logoStyles.logo} />
				<View style={[styles.card, { backgroundColor: colors.surfaceRoom }, isTablet && styles.column]}>
					<ServerInput
						control={form.control}
						error={form.error}
						onChangeText={form.changeText}
						onSubmit={form.submit}
						serversHistory={form.serversHistory}
						onPressServerHistory={form.connectFromHistory}
						onDelete={form.deleteServerHistory}
					/>
					<Button
						title={i18n.t('Connect')}
						onPress={form.submit}
						disabled={!form.workspaceUrl || connecting}
						loading={connecting}
						style={styles.connect}
						testID='new-server-view-button'
					/>
				</View>
				{!!OPEN_WORKSPACE_URL && (
					<OpenWorkspaceInvitation
						onPress={form.connectOpen}
						loading={form.hasAskedForOpen && connecting}
						style={isTablet && styles.column}
					/>
				)}
			</View>
		</FormContainer>
	);
}

/**
 * Looked up by the theme's name, so a further theme needs an entry here.
 */
const gradients = {
	light: ['#FFFFFF', '#CFE8EA'],
	dark: ['#1F2329', '#12474C'],
	black: ['#000000', '#0A3236']
} as const;

/**
 * The tablet style is flattened because spreading needs a plain object. The two alignments after
 * it override its own, which centres the column and stretches what is inside.
 */
const styles = StyleSheet.create({
	// The gradient reaches the edges of the screen, so the distance from them is the content's.
	ground: { flexGrow: 1 },
	gradient: { pointerEvents: 'none' },
	content: { flexGrow: 1, gap: 24, paddingTop: 5 },
	card: { padding: 16, borderRadius: 8 },
	column: { ...StyleSheet.flatten(sharedStyles.tabletScreenContent), alignSelf: 'center', alignItems: 'stretch' },
	connect: { marginTop: 8, marginBottom: 0 }
});

/**
 * Only the start is given, so the logo fades from invisible to its normal opacity, within 100
 * milliseconds. Reanimated runs this from the style alone, without shared values.
 */
const logoStyles = css.create({
	logo: {
		width: 200,
		height: 140,
		alignSelf: 'center',
		animationName: { from: { opacity: 0 } },
		animationDuration: 100
	}
});
