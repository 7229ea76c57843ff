import { useState } from 'react';
import { type ConnectedWorkspace, connectedWorkspace } from './connectedWorkspace';

/** The workspace that a screen belongs to. The user may have selected another one before the screen is gone. */
export function useWorkspace(): ConnectedWorkspace {
	const [workspace] = useState(connectedWorkspace);
	return workspace;
}
