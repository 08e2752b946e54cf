#pragma once

namespace client::match {

// Registers the commands for questions that only a wanderer is asked.
void RegisterWendrikCommands();

}  // namespace client::match
