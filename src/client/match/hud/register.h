#pragma once

namespace client::match {

void RegisterHud();

}  // namespace client::match
