#pragma once

namespace framework::match {

// The components of this folder.
void RegisterHints();

}  // namespace framework::match
