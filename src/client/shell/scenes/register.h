#pragma once

namespace client::shell {

void RegisterSceneChanges();

}  // namespace client::shell
