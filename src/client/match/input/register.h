#pragma once

namespace client::match {

void RegisterMatchInput();

}  // namespace client::match
