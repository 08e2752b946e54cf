#pragma once

namespace client::ui {

void RegisterAnimationHelpers();

}  // namespace client::ui
