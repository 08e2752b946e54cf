#pragma once

namespace client::match {

void RegisterShop();

}  // namespace client::match
