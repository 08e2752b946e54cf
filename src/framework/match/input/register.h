#pragma once

namespace framework::match {

// The components of this folder.
void RegisterBoardInput();

}  // namespace framework::match
