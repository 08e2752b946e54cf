#pragma once

namespace client::match {

void RegisterEffects();

}  // namespace client::match
