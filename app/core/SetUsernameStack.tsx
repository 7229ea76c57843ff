import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { defaultHeader } from './navigationStyle';
import { SetUsernameView } from './screens';

const Stack = createNativeStackNavigator();

export function SetUsernameStack() {
	return (
		<Stack.Navigator screenOptions={defaultHeader}>
			<Stack.Screen name='SetUsernameView' component={SetUsernameView} />
		</Stack.Navigator>
	);
}
