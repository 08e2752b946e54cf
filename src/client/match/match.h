#pragma once

#include "client/shell/shell.h"

// Lets code in client::match use the names of the libraries it depends on, such as client::shell, without a prefix.

namespace client::match {
using namespace shell;

// Registers the classes that content files and messages refer to by name: those of client::match and of the libraries
// it depends on. Calling this twice is harmless.
void RegisterMatch();

}  // namespace client::match
