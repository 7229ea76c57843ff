/** The page's own client may hold back its connection until somebody touches the page. This lets it go on by itself. */
export const reconnectScript = `setTimeout(() => {
	const client = window.Meteor;
	const stream = client && client.connection && client.connection._stream;
	if (!stream || typeof stream.allowConnection !== 'function') return;
	if (typeof client.status === 'function' && client.status().connected === false) stream.allowConnection();
}, 2000);
true;`;
