#pragma once

namespace client::match {

// The commands for the steps that only a wanderer is asked.
void RegisterWendrikCommands();

}  // namespace client::match
