#pragma once

namespace client::ui {

void RegisterWiring();

}  // namespace client::ui
