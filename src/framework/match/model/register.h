#pragma once

namespace framework::match {

// The components of this folder.
void RegisterMatchModels();

}  // namespace framework::match
