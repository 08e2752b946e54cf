#pragma once

namespace client::match {

// Registers the commands for the Ebbling faction's funds and prices, and for the card that another faction buys from
// it.
void RegisterEbblingCommands();

}  // namespace client::match
