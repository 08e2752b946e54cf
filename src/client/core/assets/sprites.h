#pragma once

#include <string_view>

#include "client/core/core.h"
#include "platform/content/picture.h"

namespace client::core::Loader {

// Loads a picture whose name comes from data, and which may not exist. In that case, returns nullptr and logs nothing.
// `crop` names one picture of the sheet `asset`. If `asset` is a single picture instead, it is returned for any `crop`.
// Without `crop`, the first picture of a sheet is returned.
//
// Load everything else with Content::Main().Load<T>(path). Content stays loaded for as long as somebody holds it.
PicturePtr LoadSprite(std::string_view asset, std::string_view crop = {});

}  // namespace client::core::Loader
