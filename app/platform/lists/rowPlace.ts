export interface RowPlace {
	/** How far from the row's start the place lies that shall be in sight. */
	start: number;
	/** Of the whole row, and of what shows of it at a time. */
	length: number;
	shown: number;
}
