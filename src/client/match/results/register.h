#pragma once

namespace client::match {

void RegisterResults();

}  // namespace client::match
