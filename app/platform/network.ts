import NetInfo from '@react-native-community/netinfo';

// Only the type of the connection is of interest; without this the library keeps calling a server of its own choice.
NetInfo.configure({ reachabilityShouldRun: () => false });

/** Every report of the connection, the first one soon after the call. */
export function onNetworkChange(listener: (type: string) => void): () => void {
	return NetInfo.addEventListener(({ type }) => listener(type));
}
