import './icons.css';

export { svgIcons } from './drawings';
export { iconIndexMap } from './iconIndex';
export { iconSvg, namedIconSvg } from './iconSvg';
