/**
 * The databases of this page. For want of room a browser deletes them while the page is open: then they can be opened
 * anew.
 */

/** `onGone` hears that the browser has deleted it. */
export function openPageDatabase(name: string, table: string, onGone: () => void): Promise<IDBDatabase> {
	return new Promise((resolve, reject) => {
		const request = indexedDB.open(name, 1);
		request.onupgradeneeded = () => request.result.createObjectStore(table);
		request.onsuccess = () => {
			tellWhenGone(request.result, onGone);
			resolve(request.result);
		};
		request.onerror = () => reject(request.error);
	});
}

/** A deletion waits until nobody has the database open, and an opening that follows waits for the deletion. */
export function tellWhenGone(database: IDBDatabase, onGone: () => void): void {
	database.onversionchange = () => {
		database.close();
		onGone();
	};
	database.onclose = onGone;
}
