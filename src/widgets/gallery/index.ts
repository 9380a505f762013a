export { ComboboxGalleryItem } from './comboboxGalleryItem';
export { Gallery } from './gallery';
export { GalleryItem } from './galleryItem';
export { GallerySection } from './gallerySection';
export { IconPickerGalleryItem } from './pickers/iconPickerGalleryItem';
export { openSymbolPickerPopover } from './pickers/symbolPickerPopover';
export { SideGallery, type SideGalleryOptions } from './sideGallery/sideGallery';
export { SliderGalleryItem } from './sliderGalleryItem';
