import { useEffect, useState } from 'react';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';

/** Most rooms are there sooner, in milliseconds. */
const USUAL_WAIT = 500;

/** Tells a room whose messages are still on their way from an empty one. */
export function Awaited() {
	const [isLate, setLate] = useState(false);
	useEffect(() => {
		const timer = setTimeout(() => setLate(true), USUAL_WAIT);
		return () => clearTimeout(timer);
	}, []);
	return isLate && <VQActivityIndicator absolute />;
}
