#pragma once

namespace client::match {

// Registers the commands for adding cards to the decree and for carrying it out.
void RegisterSkerraCommands();

}  // namespace client::match
