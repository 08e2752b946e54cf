#pragma once

namespace client::ui {

void RegisterLayoutHelpers();

}  // namespace client::ui
