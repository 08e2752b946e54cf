#pragma once

namespace client::ui {

void RegisterPromptBehaviours();

}  // namespace client::ui
