import { fewAtATime } from '@/lib/waits/fewAtATime';

/** A browser has six connections to a server, and files must leave two of them to the messages. */
const MOST_FILES = 4;
/** Large ones keep theirs for minutes, and must leave some to the pictures. */
const MOST_LARGE = 2;
const MOST_SMALL_UPLOADS = 2;

type Queue = ReturnType<typeof fewAtATime>;
type Kind = 'large' | 'small' | 'small upload';

/** By workspace: one whose network stalls holds up no other. */
const queues = new Map<string, { readonly all: Queue; readonly own: Readonly<Record<Kind, Queue>> }>();

/** Lets a file go to or come from the workspace as soon as there is a connection for it. */
export function inFileTurn<Result>(server: string, kind: Kind, work: () => Promise<Result>): Promise<Result> {
	const known = queues.get(server) ?? {
		all: fewAtATime(MOST_FILES),
		own: {
			large: fewAtATime(MOST_LARGE, 'oldest'),
			small: fewAtATime(MOST_FILES),
			'small upload': fewAtATime(MOST_SMALL_UPLOADS, 'oldest')
		}
	};
	queues.set(server, known);
	return known.own[kind](() => known.all(work));
}
