#pragma once

#include <string>

namespace client::ui {

// Describes the state of the input, for developers whose keys or clicks do nothing: the active input module, what is
// under the mouse, which controls can be selected, and which inputs run an action now.
std::string DescribeInput();

}  // namespace client::ui
