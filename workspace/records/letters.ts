/** The e-mails that the workspace would send. They are printed; a test reads them here. */
export interface Letter {
	to: string;
	subject: string;
	text: string;
}

export class Letters {
	readonly sent: Letter[] = [];

	constructor(private readonly report: (line: string) => void) {}

	send(letter: Letter): void {
		this.sent.push(letter);
		this.report(`E-mail to ${letter.to}: ${letter.subject}: ${letter.text}`);
	}
}
