#pragma once

namespace client::match {

void RegisterOnlineMatch();

}  // namespace client::match
