#pragma once

#include <span>
#include <string_view>

namespace gallery {

// The gallery shows what there is to build with. Each of its pages is a scene of content/gallery/.
struct GalleryPage {
  std::string_view name;
  std::string_view title;
};
inline constexpr GalleryPage GalleryPages[] = {
    {"board", "Board"}, {"looks", "Looks"},     {"widgets", "Widgets"},
    {"texts", "Texts"}, {"layouts", "Layouts"}, {"motion", "Motion"},
};

// Registers the components that its pages name.
void RegisterGallery();

// Loads a page, whose buttons lead to the others. A program may have `more` of them, after this room's own. Throws
// std::invalid_argument when there is none of this name.
void OpenGallery(std::string_view page, std::span<const GalleryPage> more = {});

}  // namespace gallery
