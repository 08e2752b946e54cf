#pragma once

namespace framework::match {

// The components and messages of this folder, and the script of the Guide.
void RegisterGuide();

}  // namespace framework::match
