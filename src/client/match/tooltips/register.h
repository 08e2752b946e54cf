#pragma once

namespace client::match {

void RegisterTooltips();

}  // namespace client::match
