#pragma once

#include <string>
#include <string_view>

#include "client/terminal/room.h"

namespace client::terminal {

// A rich text in plain words. Tags are dropped, and icons that stand together are counted and named: two warriors'
// icons and that of a sawmill read "2 warriors and a sawmill". An icon's words have the keys "icon.<name>" for one, and
// "icon.<name>.many" for [X] of them.
std::string PlainText(std::string_view richText);

}  // namespace client::terminal
