#pragma once

namespace client::match {

// Registers the commands for questions that only the Ostrel faction is asked.
void RegisterOstrelCommands();

}  // namespace client::match
