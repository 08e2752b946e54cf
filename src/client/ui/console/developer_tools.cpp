/*
 * Applies a time scale to the main clock and remembers it, so that DefaultTimeScale() reports the
 * value that was last set here.
 */
#include "client/ui/console/developer_tools.h"

#include "foundation/json/json.h"
#include "runtime/clock.h"

namespace client::ui {

void Timelord::SetDefaultTimeScale(float scale) {
  Clock::Main().SetTimeScale(scale);
  defaultTimeScale = scale;
}

DESCRIBE_RECORD(Timelord, void, MEMBER(defaultTimeScale, "defaultTimeScale"),
                OPERATION(SetDefaultTimeScale, "SetDefaultTimeScale"))
DESCRIBE_RECORD(DestroyInRelease, void)

}  // namespace client::ui
