#pragma once

namespace client::ui {

void RegisterTooltipHelpers();

}  // namespace client::ui
