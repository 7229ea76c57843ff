/** The buttons that several screens have in their headers. What the caller gives wins over what they have. */

import type { StyleProp, ViewStyle } from 'react-native';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { HeaderButtonContainer } from './HeaderButtonContainer';
import { HeaderButtonItem, type HeaderButtonItemProps } from './HeaderButtonItem';

/**
 * `style` is taken out of the item's props because here it goes to the container, not to the
 * button.
 */
interface DrawerProps extends Omit<HeaderButtonItemProps, 'style'> {
	navigation?: { toggleDrawer: () => void };
	style?: StyleProp<ViewStyle>;
}

/**
 * The rest is spread after the defaults, so even a prop passed as undefined replaces its default:
 * `onPress={undefined}` leaves a button that does nothing.
 */
export function Drawer({ navigation, style, ...rest }: DrawerProps) {
	return (
		<HeaderButtonContainer left style={style}>
			<HeaderButtonItem
				iconName='hamburguer'
				accessibilityLabel={i18n.t('Menu')}
				onPress={() => navigation?.toggleDrawer()}
				{...rest}
			/>
		</HeaderButtonContainer>
	);
}

/**
 * Takes its navigation from the hook, where Drawer and Legal expect it as a prop. An `onPress`
 * from the caller replaces the `pop` altogether, so it has to leave the screen itself.
 */
export function CloseModal(props: HeaderButtonItemProps) {
	const navigation = useAppNavigation();
	return (
		<HeaderButtonContainer left>
			<HeaderButtonItem
				iconName='close'
				accessibilityLabel={i18n.t('Close')}
				onPress={() => {
					// Outside a stack there is no screen to leave.
					if ('pop' in navigation) navigation.pop();
				}}
				wayOut='close'
				{...props}
			/>
		</HeaderButtonContainer>
	);
}

/**
 * Has the icon of CloseModal but neither its press, its label nor its `wayOut`: those have to come
 * from the caller.
 */
export function CancelModal(props: HeaderButtonItemProps) {
	return (
		<HeaderButtonContainer left>
			<HeaderButtonItem iconName='close' {...props} />
		</HeaderButtonContainer>
	);
}

export function More(props: HeaderButtonItemProps) {
	return (
		<HeaderButtonContainer>
			<HeaderButtonItem iconName='kebab' {...props} />
		</HeaderButtonContainer>
	);
}

export function Download(props: HeaderButtonItemProps) {
	return (
		<HeaderButtonContainer>
			<HeaderButtonItem iconName='download' {...props} />
		</HeaderButtonContainer>
	);
}

export function Preferences(props: HeaderButtonItemProps) {
	return (
		<HeaderButtonContainer>
			<HeaderButtonItem iconName='settings' {...props} />
		</HeaderButtonContainer>
	);
}

interface LegalProps extends HeaderButtonItemProps {
	navigation?: { navigate: (route: 'LegalView') => void };
}

/**
 * Two spreads follow each other: the caller's props win over the label and press set here, then
 * all of them win over the icon in More. An `iconName` given to Legal thus replaces 'kebab'.
 */
export function Legal({ navigation, ...rest }: LegalProps) {
	return <More accessibilityLabel={i18n.t('More')} onPress={() => navigation?.navigate('LegalView')} {...rest} />;
}
