/**
 * Most browsers keep the type of the connection to themselves. A page that is online and isn't known to be
 * on a mobile network counts as being on Wi-Fi, since the type only decides whether data may cost money.
 */
type Connection = EventTarget & { type?: string };

const { connection } = navigator as Navigator & { connection?: Connection };

/** Every report of the connection, the first one soon after the call. */
export function onNetworkChange(listener: (type: string) => void): () => void {
	let isListening = true;
	const report = () => {
		if (isListening) listener(getConnectionType());
	};
	queueMicrotask(report);
	window.addEventListener('online', report);
	window.addEventListener('offline', report);
	connection?.addEventListener?.('change', report);
	return () => {
		isListening = false;
		window.removeEventListener('online', report);
		window.removeEventListener('offline', report);
		connection?.removeEventListener?.('change', report);
	};
}

function getConnectionType(): string {
	if (!navigator.onLine) return 'none';
	const type = connection?.type;
	return type && type !== 'unknown' && type !== 'other' ? type : 'wifi';
}
