/** The e-mails that the workspace would send. They stay here, and people read them on its mailbox page. */
export interface Letter {
	to: string;
	subject: string;
	text: string;
	/** Where the letter leads, with what its button says. */
	link?: { label: string; url: string };
	sentAt: Date;
}

export class Letters {
	readonly sent: Letter[] = [];

	constructor(private readonly report: (line: string) => void) {}

	send(letter: Omit<Letter, 'sentAt'>): void {
		this.sent.push({ ...letter, sentAt: new Date() });
		this.report(`E-mail to ${letter.to}: ${letter.subject}: ${letter.text}`);
	}
}
