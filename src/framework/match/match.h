#pragma once

#include "client/match/match.h"
#include "framework/online/online.h"
#include "framework/ui/ui.h"

// Makes the names of client::match, framework::online, framework::ui, and of the libraries that these use, available in
// framework::match without a prefix.

namespace framework::match {
using namespace client::match;
using namespace framework::online;
using namespace framework::ui;

// Registers the classes of framework::match, and of the libraries that it uses, by the names that content and messages
// use. Calling it twice is harmless.
void RegisterFrameworkMatch();

}  // namespace framework::match
