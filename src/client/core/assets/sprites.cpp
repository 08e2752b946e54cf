/*
 * Looks up a picture by trying the most specific name first: the part of a sheet, then a single
 * picture, then the sheet's first picture.
 */
#include "client/core/assets/sprites.h"

#include <string>

namespace client::core::Loader {

PicturePtr LoadSprite(std::string_view asset, std::string_view crop) {
  if (asset.empty()) return nullptr;
  Content& content = Content::Main();
  if (!crop.empty())
    if (PicturePtr part = content.Find<Picture>(std::string(asset).append("/").append(crop))) return part;
  if (PicturePtr whole = content.Find<Picture>(asset)) return whole;
  // A crop that isn't found never falls back to the sheet's first picture.
  const auto sheet = crop.empty() ? content.Find<PictureSheet>(asset) : nullptr;
  return sheet && !sheet->pictures.empty() ? sheet->pictures.front() : nullptr;
}

}  // namespace client::core::Loader
