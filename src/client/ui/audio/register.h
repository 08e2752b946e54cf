#pragma once

namespace client::ui {

void RegisterAudio();

}  // namespace client::ui
