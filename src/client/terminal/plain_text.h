#pragma once

#include <string>
#include <string_view>

#include "client/terminal/room.h"

namespace client::terminal {

// Returns a rich text as plain words. Tags are dropped, and icons that stand together are counted and named: two icons
// of a warrior and one of a sawmill become "2 warriors and a sawmill". The words for an icon have the localization key
// "icon.<name>" for one, and "icon.<name>.many" for [X] of them.
std::string PlainText(std::string_view richText);

}  // namespace client::terminal
