/** Message keys and their texts. A key that a catalogue lacks shows its English text. */
export type Catalogue = Readonly<Record<string, string>>;
