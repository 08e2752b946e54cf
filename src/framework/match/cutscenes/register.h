#pragma once

namespace framework::match {

// The components of this folder, and the message that asks for a cut-scene.
void RegisterCutScenes();

}  // namespace framework::match
