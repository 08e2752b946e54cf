#pragma once

namespace client::shell {

void RegisterPrompters();

}  // namespace client::shell
