#pragma once

namespace client::match {

void RegisterRenderers();

}  // namespace client::match
