#pragma once

namespace client::match {

void RegisterMagnifier();

}  // namespace client::match
