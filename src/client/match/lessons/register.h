#pragma once

namespace client::match {

void RegisterLessons();

}  // namespace client::match
