#pragma once

namespace client::match {

void RegisterActionLog();

}  // namespace client::match
