/** Two who call at the same time sound like one, until both calls are answered or over. */
export function sharedTone(start: () => () => void): () => () => void {
	let count = 0;
	let stop = () => {};
	return () => {
		if (count++ === 0) stop = start();
		let isOver = false;
		return () => {
			if (isOver) return;
			isOver = true;
			if (--count === 0) stop();
		};
	};
}
