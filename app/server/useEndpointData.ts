import { useCallback, useEffect, useRef, useState } from 'react';
import type { GenericSchema } from 'valibot';
import type { Checked } from '@/lib/schema';
import type { Reply } from './calls/reply';
import type { Params } from './sdk/restClient';
import { Sdk } from './service';

interface EndpointData<Answer> {
	/** The last good answer. It stays when a later request fails. */
	readonly result?: Answer;
	readonly error?: unknown;
	/** Asks once more. */
	readonly reload: () => void;
}

/** What the workspace answers to a GET, for as long as a component shows it. Parameters count by their content. */
export function useEndpointData<Schema extends GenericSchema<unknown, Reply>>(
	endpoint: string,
	params: Params,
	schema: Schema
): EndpointData<Checked<Schema>> {
	const [state, setState] = useState<Omit<EndpointData<Checked<Schema>>, 'reload'>>({});
	const content = JSON.stringify(params);
	/** Answers may overtake each other, and an older one must not take the place of a newer one. */
	const count = useRef({ asked: 0, answered: 0 });

	const reload = useCallback(() => {
		const requests = count.current;
		const request = ++requests.asked;
		Sdk.get(endpoint, JSON.parse(content), schema).then(
			answer => {
				if (request < requests.answered) return;
				const isGood = (answer as Reply).success === true;
				if (isGood) requests.answered = request;
				setState(known => ({ ...known, ...(isGood ? { result: answer } : { error: answer }) }));
			},
			error => setState(known => ({ ...known, error }))
		);
	}, [endpoint, content, schema]);
	useEffect(reload, [reload]);

	return { ...state, reload };
}
