#pragma once

namespace client::ui {

void RegisterNavigation();

}  // namespace client::ui
