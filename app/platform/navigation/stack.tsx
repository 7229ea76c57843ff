import { createNativeStackNavigator } from '@react-navigation/native-stack';

/** Makes a stack of screens. */
export const createStack = () => createNativeStackNavigator();
