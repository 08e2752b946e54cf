#pragma once

#include "support/gallery/gallery.h"

namespace gallery {

// One page for each kind of picture in content/art. The scene of a page names only the folders, so a new picture
// appears there by itself.
inline constexpr GalleryPage PicturePages[] = {
    {"art_signs", "Signs"},   {"art_symbols", "Symbols"}, {"art_abilities", "Abilities"},
    {"art_pieces", "Pieces"}, {"art_markers", "Markers"}, {"art_glows", "Glows"},
    {"art_cards", "Cards"},   {"art_frames", "Frames"},   {"art_portraits", "Portraits"},
    {"art_scenes", "Scenes"}, {"art_maps", "Maps"},
};

// Registers the component that the scenes of `PicturePages` name.
void RegisterPictures();

}  // namespace gallery
