#pragma once

namespace client::match {

void RegisterPump();

}  // namespace client::match
