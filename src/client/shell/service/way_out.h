#pragma once

#include "client/shell/prompts/display_prompt.h"

namespace client::shell {

// Lets the user stop waiting for steps that take long. After `after` seconds, a dialog offers this. It is shown for as
// long as the steps run, even over a curtain that hides a change of scenes. If the user stops waiting, the steps are
// stopped at once, with everything that they wait for, and the status is that of a timeout. An exception in the steps
// counts as a failure.
FailableDecorator WithWayOut(LocalizedString message = "prompt.wayout", double after = 8);

}  // namespace client::shell
