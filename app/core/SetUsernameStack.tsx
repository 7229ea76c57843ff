import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { EmptyScreen } from './EmptyScreen';
import { defaultHeader } from './navigationStyle';

const Stack = createNativeStackNavigator();

export function SetUsernameStack() {
	return (
		<Stack.Navigator screenOptions={defaultHeader}>
			<Stack.Screen name='SetUsernameView' component={EmptyScreen} />
		</Stack.Navigator>
	);
}
