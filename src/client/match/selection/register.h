#pragma once

namespace client::match {

void RegisterSelection();

}  // namespace client::match
