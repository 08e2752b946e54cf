#pragma once

#include <string>

namespace client::ui {

// For developers whose keys or clicks lead nowhere: which module is at work, what the mouse lies over, which controls
// can be selected, and which inputs run an action now.
std::string DescribeInput();

}  // namespace client::ui
