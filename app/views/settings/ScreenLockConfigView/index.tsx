/*
 * Draws the settings for the screen lock: the switch, the passcode, biometry and the time after
 * which it locks. The state and the actions come from useScreenLock, and this view only shows the
 * one and calls the other. Everything but the switch and its note is hidden while the lock is off.
 */
import { Fragment } from 'react';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import i18n from '@/i18n';
import { useAnswer } from '@/lib/react/useAnswer';
import { supportedBiometryLabel } from '@/services/session/localAuthentication';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { useScreenLock } from './useScreenLock';
import { useTimeOptions } from './useTimeOptions';

/** After which time away the workspace in use lies behind the passcode, and what else opens it. */
export function ScreenLockConfigView() {
	const { colors } = useTheme();
	// An unset setting counts as not forced. A forced lock disables only the main switch here; the
	// passcode can still be changed.
	const isForced = useAppSelector(({ settings }) => Boolean(settings.Force_Screen_Lock));
	// The main switch shows the hook's autoLock and passes no new value to toggleAutoLock. So it
	// stays off while the passcode is being asked for, and after a cancelled request.
	const lock = useScreenLock();
	// The choices depend on the time in use: a stored 120 that isn't among the usual times still
	// gets a row of its own.
	const times = useTimeOptions(lock.autoLockTime);
	const biometryLabel = useBiometryLabel();
	useTitle(i18n.t('Screen_lock'));
	return (
		<SafeAreaContainer>
			<List.Container>
				<List.Section>
					<List.Separator />
					<SwitchRow
						title='Local_authentication_unlock_option'
						value={lock.autoLock}
						disabled={isForced}
						onChange={() => void lock.toggleAutoLock()}
					/>
					{lock.autoLock && (
						<>
							<List.Item
								title='Local_authentication_change_passcode'
								showActionIndicator
								onPress={() => void lock.changePasscode()}
							/>
							<List.Separator />
						</>
					)}
					<List.Info info='Local_authentication_info' />
				</List.Section>
				{lock.autoLock && !!biometryLabel && (
					<List.Section>
						<List.Separator />
						<SwitchRow
							title={i18n.t('Local_authentication_unlock_with_label', { label: biometryLabel })}
							translateTitle={false}
							value={lock.biometry}
							onChange={lock.toggleBiometry}
						/>
					</List.Section>
				)}
				{lock.autoLock && (
					<List.Section>
						<List.Separator />
						{times.map(({ title, value, disabled }) => {
							// One comparison drives the check mark, the spoken state and the
							// radio's checked state, so they agree. With 300 in use, only a row
							// whose value is 300 is marked. The value is also the row's key, so
							// the options must not repeat a time.
							const isSelected = value === lock.autoLockTime;
							return (
								<Fragment key={value}>
									<List.Item
										title={title}
										translateTitle={false}
										disabled={disabled}
										right={isSelected ? () => <List.Icon name='check' color={colors.strokeHighlight} /> : undefined}
										additionalAccessibilityLabel={isSelected}
										additionalAccessibilityLabelCheck
										accessibilityRole='radio'
										checked={isSelected}
										onPress={() => lock.changeAutoLockTime(value)}
									/>
									<List.Separator />
								</Fragment>
							);
						})}
					</List.Section>
				)}
			</List.Container>
		</SafeAreaContainer>
	);
}

/** Null without biometry. */
function useBiometryLabel(): string | null {
	// A missing answer becomes null as well, so the biometry section stays hidden until there is a
	// label to name it by.
	return useAnswer(supportedBiometryLabel, []) ?? null;
}
