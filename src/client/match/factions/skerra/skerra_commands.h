#pragma once

namespace client::match {

// The commands for the steps of adding to the decree, and of carrying it out.
void RegisterSkerraCommands();

}  // namespace client::match
