#pragma once

namespace client::ui {

void RegisterPresses();

}  // namespace client::ui
