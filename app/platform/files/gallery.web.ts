import type { GalleryRequest } from './galleryTypes';
import { openFile } from './openFile.web';

/** The browser itself asks, when its user wants that. */
export async function askForGallery(_request: GalleryRequest): Promise<void> {}

/** A page reaches no gallery: the file goes to the downloads under its name. */
export const saveToGallery: (uri: string, name: string) => Promise<unknown> = openFile;
