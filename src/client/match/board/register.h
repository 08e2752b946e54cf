#pragma once

namespace client::match {

void RegisterBoard();

}  // namespace client::match
