#pragma once

namespace client::match {

// The traders' funds and prices, and the card that another faction buys from them.
void RegisterEbblingCommands();

}  // namespace client::match
