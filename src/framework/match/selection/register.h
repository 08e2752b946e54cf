#pragma once

namespace framework::match {

void RegisterNodeCommands();

}  // namespace framework::match
