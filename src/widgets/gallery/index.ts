export { ComboboxGalleryItem } from './comboboxGalleryItem';
export { Gallery } from './gallery';
export { GalleryItem } from './galleryItem';
export { GallerySection } from './gallerySection';
export { IconPickerGalleryItem } from './iconPickerGalleryItem';
export { SideGallery, type SideGalleryOptions } from './sideGallery';
export { SliderGalleryItem } from './sliderGalleryItem';
export { openSymbolPickerPopover } from './symbolPickerPopover';
