/*
 * Fills the place of the rooms list with a notice and two ways on: one button opens the screen for
 * a new password, the other dispatches a logout. It doesn't check whether a change is due.
 * RoomsListView decides that from the user's requirePasswordChange, after its checks for loading
 * and an expired version, and shows the rooms again once the flag is gone from the store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { CustomIcon } from '@/containers/CustomIcon';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { NavigationService } from '@/lib/navigation/navigationService';
import { logout } from '@/store/actions/login';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Takes the place of the rooms until the user has a new password. */
export function ChangePasswordRequired() {
	const { colors } = useTheme();
	const dispatch = useDispatch();
	// The password screen is nested in a different navigator in each layout, so the outer name has
	// to fit the layout: the modal stack beside a master list, the profile stack otherwise.
	const stack = useMasterDetail() ? 'ModalStackNavigator' : 'ProfileStackNavigator';
	const text = [styles.text, { color: colors.fontDefault }];
	return (
		<View style={[styles.container, { backgroundColor: colors.surfaceLight }]}>
			<CustomIcon name='info' size={36} color={colors.statusFontWarning} />
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('You_need_to_change_your_password')}
			</Text>
			<Text style={text}>{i18n.t('To_continue_using_CorvaneChat')}</Text>
			<Button
				title={i18n.t('Change_password')}
				onPress={() => NavigationService.navigate(stack, { screen: 'ChangePasswordView' })}
				style={[styles.button, styles.first]}
				testID='change-password-required-button'
			/>
			<Button
				title={i18n.t('Logout')}
				type='secondary'
				backgroundColor={colors.surfaceTint}
				onPress={() => dispatch(logout())}
				style={styles.button}
				testID='change-password-required-logout'
			/>
		</View>
	);
}

/**
 * The container's gap puts 12 between its children, so the buttons have no margin of their own
 * below. `first` adds 12 above, which leaves 24 between the text and the first button.
 */
const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', gap: 12, paddingHorizontal: 24, paddingTop: 40 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 18, lineHeight: 24 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 22 },
	button: { alignSelf: 'stretch', marginBottom: 0 },
	first: { marginTop: 12 }
});
