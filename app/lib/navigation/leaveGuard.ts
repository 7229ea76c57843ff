/**
 * Forms with something unsaved. One holds back what would close it, and asks. Whoever wanted to lead the user past it may
 * have had further steps in mind.
 */
export interface UnsavedForm {
	isUnsaved(): boolean;
	/** From now on it may close. */
	letGo(): void;
	/** What the user would have to write again, where nothing else keeps it. */
	words?(): string;
}

interface Question {
	goOn?: () => void;
}

const forms = new Set<UnsavedForm>();
let asked: Question | null = null;
let isAgreed = false;
let isQuiet = false;

/** Until the returned function is called, the form is asked whether anything would be lost with it. */
export function guardForm(form: UnsavedForm): () => void {
	forms.add(form);
	return () => void forms.delete(form);
}

/** Also those that lie below what is in front. */
export const unsavedForms = (): UnsavedForm[] => [...forms].filter(form => form.isUnsaved());

export const wordsInForms = (): string =>
	unsavedForms()
		.flatMap(form => form.words?.() || [])
		.join('\n\n');

/** For the form that would close: nothing while the user has agreed already, or has nothing to lose. */
export const holdsBack = (form: UnsavedForm): boolean => !isAgreed && form.isUnsaved();

/** For the form: call `goOn` of what this gives back once the user has agreed and the form has closed. Without it, don't ask. */
export function holdBack(): Question | null {
	asked = {};
	return isQuiet ? null : asked;
}

/** For what the user hasn't wished for: false when a form has held it back, which asks nothing then. */
export function leaveUnlessHeld(leave: () => void): boolean {
	asked = null;
	isQuiet = true;
	try {
		leave();
	} finally {
		isQuiet = false;
	}
	return asked === null;
}

/** The user has agreed once, for all forms that lie on this way. */
export function leaveForms(leave: () => void): void {
	isAgreed = true;
	try {
		leave();
	} finally {
		isAgreed = false;
	}
}

/** Goes on at once, or when the user has agreed to lose what they haven't saved. */
export function leaveThen(leave: () => void, goOn: () => void): void {
	asked = null;
	leave();
	const question = asked as Question | null;
	if (question) question.goOn = goOn;
	else goOn();
}
