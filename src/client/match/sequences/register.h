#pragma once

namespace client::match {

void RegisterSequences();

}  // namespace client::match
