export interface DateTimeQuestion {
	/** What the dialog begins with. */
	readonly value: Date;
	/** No earlier day can be chosen. */
	readonly earliestDay?: Date;
	/** For where the app draws the dialog itself. */
	readonly texts: { readonly title: string; readonly choose: string; readonly cancel: string };
}
