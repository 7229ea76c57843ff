/** Tells of each part of an answer that arrives. */
export const watchAnswer: ((answer: Response, heard: () => void) => void) | undefined = (answer, heard) => {
	// What goes wrong here goes wrong for the reader of the answer, too.
	watch(answer.clone(), heard).catch(() => {});
};

/** A copy is watched: browsers report a request as failed when its own stream is read part by part. */
async function watch({ body }: Response, heard: () => void): Promise<void> {
	const reader = body?.getReader();
	while (reader && !(await reader.read()).done) heard();
}
