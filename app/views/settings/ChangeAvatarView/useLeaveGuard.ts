import type { NavigationAction, NavigationProp, ParamListBase } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { holdBack } from '@/lib/navigation/leaveGuard';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useWorkspace } from '@/server/useWorkspace';

/** Where the action came from: what closes the sheet around the screen is no business of the screen's own stack. */
function holderOf(
	navigation: NavigationProp<ParamListBase>,
	{ source }: NavigationAction
): NavigationProp<ParamListBase> {
	const isHere = !source || navigation.getState().routes.some(({ key }) => key === source);
	const outer = navigation.getParent();
	return isHere || !outer ? navigation : holderOf(outer, { type: '', source });
}

/** Asks before the screen closes with something unsaved. The returned function lets it go from now on. */
export function useLeaveGuard(isUnsaved: boolean): () => void {
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const holds = useRef(isUnsaved);
	holds.current = isUnsaved;

	useEffect(
		() =>
			navigation.addListener('beforeRemove', event => {
				// Whoever signs out or selects another workspace is asked nothing.
				if (!holds.current || !workspace.isCurrent()) return;
				event.preventDefault();
				const question = holdBack();
				showConfirmationAlert({
					title: i18n.t('Discard_changes'),
					message: i18n.t('Discard_changes_description'),
					confirmationText: i18n.t('Discard'),
					onPress: () => {
						// What was being saved may have closed the screen by itself.
						if (navigation.isFocused()) {
							holds.current = false;
							holderOf(navigation, event.data.action).dispatch(event.data.action);
						}
						question.goOn?.();
					}
				});
			}),
		[navigation, workspace]
	);
	return () => {
		holds.current = false;
	};
}
