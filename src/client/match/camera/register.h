#pragma once

namespace client::match {

void RegisterCamera();

}  // namespace client::match
