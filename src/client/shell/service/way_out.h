#pragma once

#include "client/shell/prompts/display_prompt.h"

namespace client::shell {

// Lets the user leave what takes long: after so many seconds a dialog offers it, also over a curtain, for as long as
// the steps run. Who takes the offer stops them at once, with all that they wait for, and that counts as running out of
// time. What they throw is a failure.
FailableDecorator WithWayOut(LocalizedString message = "prompt.wayout", double after = 8);

}  // namespace client::shell
