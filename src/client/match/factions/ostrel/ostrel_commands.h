#pragma once

namespace client::match {

// The commands for the steps that only the industrial faction is asked.
void RegisterOstrelCommands();

}  // namespace client::match
