/** Why the app wants to write into the gallery. */
export interface GalleryRequest {
	readonly title: string;
	readonly message: string;
}
