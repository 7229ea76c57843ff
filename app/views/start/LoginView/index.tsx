/*
 * Lays out the login screen, with the login services above and the name and password form below
 * them if the workspace's setting shows it. The route's params supply the header's title and the
 * name that the form starts with.
 */
import { useLayoutEffect } from 'react';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { LoginServices } from '@/containers/LoginServices';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import { useAppSelector } from '@/store/useAppSelector';
import { UserForm } from './UserForm';

/** Signs in to the current workspace: with an account from elsewhere, or by name and password. */
export function LoginView() {
	const navigation = useAppNavigation();
	const { params } = useAppRoute<'LoginView'>();
	const title = params?.title ?? 'Sorvel';
	// While the setting is missing it counts as off, which leaves out the form and the separator
	// together.
	const showFormLogin = useAppSelector(state => state.settings.Accounts_ShowFormLogin) ?? false;

	// A layout effect sets the header before the screen is painted, so no other title flashes up
	// first.
	useLayoutEffect(() => {
		navigation.setOptions({
			title,
			headerRight: getReachableRoutes(navigation).has('LegalView')
				? () => <HeaderButton.Legal navigation={navigation} testID='login-view-more' />
				: undefined
		});
	}, [navigation, title]);

	return (
		<FormContainer testID='login-view'>
			<FormContainerInner>
				<LoginServices separator={showFormLogin} />
				{showFormLogin && <UserForm initialUser={params?.username ?? undefined} />}
			</FormContainerInner>
		</FormContainer>
	);
}
