#pragma once

#include <string_view>

#include "client/core/core.h"
#include "platform/content/picture.h"

namespace client::core::Loader {

// A picture for a name that data gives, and that may have none: the answer is then none, without a word in the log.
// `crop` names one picture of the sheet `asset`; a picture by itself is a sheet that answers to any name. Without a
// crop, a sheet gives its first.
//
// Everything else is loaded by Content::Main().Find<T>(path). What is loaded stays for as long as somebody holds it.
PicturePtr LoadSprite(std::string_view asset, std::string_view crop = {});

}  // namespace client::core::Loader
