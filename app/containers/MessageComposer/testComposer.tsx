/*
 * Renders the composer with the providers and navigation it needs, so that tests can drive it as a
 * user would. The message action store is created here and shared by the room's callbacks and the
 * returned object: a test can start an action through it and see the composer follow. Sending and
 * editing are mocks that record their calls and end the current action.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { createRef, type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { Provider } from 'react-redux';
import { NavigationService } from '@/lib/navigation/navigationService';
import { store } from '@/store/holder';
import { createMessageActionStore } from '../room/messageActionStore';
import { RoomProviders } from '../room/RoomContext';
import { MessageComposerContainer, type MessageComposerHandle } from '.';
import { ComposerAttachments } from './attachments/ComposerAttachments';
import { MessageComposerProvider } from './composerStore';

export const rid = 'GENERAL';
export const room = { rid, t: 'c', name: 'general' };
const Stack = createNativeStackNavigator();

/**
 * Takes the composer away while the MessageComposerProvider around it stays, so a test can check
 * what outlasts the composer. The ref holds the setter itself, which is why it is called as a
 * function.
 */
function Hideable({ ref, children }: { ref: Ref<(isHidden: boolean) => void>; children: ReactNode }) {
	const [isHidden, setHidden] = useState(false);
	useImperativeHandle(ref, () => setHidden, []);
	return isHidden ? null : children;
}

/** The composer in a room's screen, which records what is sent. */
export function showComposer(quoted: readonly string[] = [], tmid?: string) {
	const actions = createMessageActionStore(quoted.length ? { kind: 'quote', messageIds: quoted } : null);
	const handle = createRef<MessageComposerHandle>();
	// Clears the action as well as recording the call; otherwise a quote would still be there
	// after it was sent.
	const sent = jest.fn(() => actions.getState().actions.clear());
	const edited = jest.fn(async () => actions.getState().actions.clear());
	const hiding = createRef<(isHidden: boolean) => void>();
	const { unmount } = render(
		<Provider store={store}>
			<NavigationContainer ref={NavigationService.navigationRef}>
				<Stack.Navigator>
					<Stack.Screen name='RoomView'>
						{() => (
							<RoomProviders
								store={actions}
								rid={rid}
								tmid={tmid}
								t='c'
								room={room}
								onSendMessage={sent}
								editRequest={edited}
								editCancel={actions.getState().actions.clear}
								onRemoveQuoteMessage={actions.getState().actions.removeQuote}
								setQuotesAndText={(text, ids) => {
									// The quotes are set in the store, but the text goes through
									// the composer's handle, which is null while the composer is
									// hidden. In that case the text is dropped.
									actions.getState().actions.setQuoteMessageIds(ids);
									handle.current?.setInput(text);
								}}
							>
								<MessageComposerProvider rid={rid} tmid={tmid}>
									<Hideable ref={hiding}>
										<MessageComposerContainer ref={handle}>
											<ComposerAttachments />
										</MessageComposerContainer>
									</Hideable>
								</MessageComposerProvider>
							</RoomProviders>
						)}
					</Stack.Screen>
					<Stack.Screen name='RoomInfoView'>{() => null}</Stack.Screen>
				</Stack.Navigator>
			</NavigationContainer>
		</Provider>
	);
	return {
		...actions.getState().actions,
		handle,
		sent,
		edited,
		unmount,
		hide: (isHidden: boolean) => hiding.current?.(isHidden)
	};
}

/**
 * Throws unless there is exactly one text field, so it can't be used while the composer is hidden.
 */
export const input = () => screen.getByRole<HTMLTextAreaElement>('textbox');
/**
 * Waits for the button, so it also works for one that appears later, such as the "OK" of an alert.
 */
export const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
