/*
 * Renders small screens through `withDimensions` and `withNavigation` and reads the injected
 * properties back from the text they print. The navigation test needs a real navigator around the
 * wrapped screen, because `useNavigation` answers for the route it is rendered in.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react';
import { Component, createRef } from 'react';
import { withDimensions, withNavigation } from './screenWrappers';

class Screen extends Component<{ title: string; width: number; height: number }> {
	static navigationOptions = () => ({ title: 'Members' });
	override render() {
		return `${this.props.title} ${this.props.width}x${this.props.height}`;
	}
}

const Named = ({ navigation }: { navigation: { getState(): { routes: { name: string }[] } } }) =>
	navigation.getState().routes[0]?.name;

it('gives a screen the size of the window, now and after a change', () => {
	const Wrapped = withDimensions(Screen);
	const ref = createRef<Screen>();
	// The width of 1 has to lose against the measured one, and the ref has to reach the `Screen`
	// instance inside the wrapper.
	const given = { title: 'Room', width: 1, ref };
	render(<Wrapped {...given} />);
	screen.getByText(`Room ${window.innerWidth}x${window.innerHeight}`);
	expect(ref.current).toBeInstanceOf(Screen);
	expect(Wrapped.navigationOptions().title).toBe('Members');

	act(() => {
		// The test environment never resizes by itself, so the size is written first and the event
		// that makes the wrapper read it comes after.
		Object.assign(window, { innerWidth: 900, innerHeight: 500 });
		window.dispatchEvent(new Event('resize'));
	});
	screen.getByText('Room 900x500');
});

it('gives a screen the navigation object of its own route', () => {
	const Wrapped = withNavigation(Named);
	const Stack = createNativeStackNavigator();
	render(
		<NavigationContainer>
			<Stack.Navigator screenOptions={{ headerShown: false }}>
				<Stack.Screen name='RoomView' component={Wrapped} />
			</Stack.Navigator>
		</NavigationContainer>
	);
	screen.getByText('RoomView');
	expect(Wrapped.displayName).toBe('WithNavigation(Named)');
});
