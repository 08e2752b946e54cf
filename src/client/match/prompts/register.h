#pragma once

namespace client::match {

void RegisterMatchPrompts();

}  // namespace client::match
