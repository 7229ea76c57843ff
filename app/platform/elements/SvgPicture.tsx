import { SvgXml } from 'react-native-svg';

interface SvgPictureProps {
	/** An SVG document. */
	svg: string;
	label: string;
}

/** A drawing as large as the view around it allows. */
export function SvgPicture({ svg, label }: SvgPictureProps) {
	return <SvgXml xml={svg} width='100%' height='100%' accessibilityRole='image' accessibilityLabel={label} />;
}
