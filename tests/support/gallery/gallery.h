#pragma once

#include <span>
#include <string_view>

namespace gallery {

// The gallery is a program that shows developers what they can build with. Each of its pages is a scene in
// content/gallery/.
struct GalleryPage {
  std::string_view name;
  std::string_view title;
};
inline constexpr GalleryPage GalleryPages[] = {
    {"board", "Board"}, {"looks", "Looks"},     {"widgets", "Widgets"},
    {"texts", "Texts"}, {"layouts", "Layouts"}, {"motion", "Motion"},
};

// Registers the components that the scenes of `GalleryPages` name.
void RegisterGallery();

// Loads the page of this name. Its buttons lead to the other pages: those of `GalleryPages`, then those in `more`.
// Throws std::invalid_argument if there is no such page.
void OpenGallery(std::string_view page, std::span<const GalleryPage> more = {});

}  // namespace gallery
