#pragma once

namespace client::match {

void RegisterBattle();

}  // namespace client::match
