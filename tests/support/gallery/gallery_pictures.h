#pragma once

#include "support/gallery/gallery.h"

namespace gallery {

// A page for each family of content/art. Its scene only names the folders: a new picture shows by itself.
inline constexpr GalleryPage PicturePages[] = {
    {"art_signs", "Signs"},   {"art_symbols", "Symbols"}, {"art_abilities", "Abilities"},
    {"art_pieces", "Pieces"}, {"art_markers", "Markers"}, {"art_glows", "Glows"},
    {"art_cards", "Cards"},   {"art_frames", "Frames"},   {"art_portraits", "Portraits"},
    {"art_scenes", "Scenes"}, {"art_maps", "Maps"},
};

// Registers the component that those pages name.
void RegisterPictures();

}  // namespace gallery
