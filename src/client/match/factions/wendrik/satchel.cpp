/*
 * Keeps the satchel's animation and its toggle in the same state, whether the toggle itself or
 * another control asks for the change.
 */
#include "client/match/factions/wendrik/satchel.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/toggle.h"
#include "runtime/scene.h"

namespace client::match {

void WendrikSatchelToggle::Event_ToggleShown(bool show) {
  // The animator is optional, but a missing Toggle on this object is an error.
  if (animator) animator->SetBool("Show", show);
  OrThrow(Object().Find<Toggle>()).SetOn(show);
}

void ShowWendrikSatchel::Event_ShowSatchel() {
  // Goes through the toggle's own method instead of the animator, so that the toggle also shows as
  // on and the next click closes the satchel.
  if (auto* toggle = Scenes::Main().Find<WendrikSatchelToggle>()) toggle->Event_ToggleShown(true);
}

DESCRIBE_RECORD(WendrikSatchelToggle, void, MEMBER(animator, "animator"),
                OPERATION(Event_ToggleShown, "Event_ToggleShown"))
DESCRIBE_RECORD(ShowWendrikSatchel, void, OPERATION(Event_ShowSatchel, "Event_ShowSatchel"))

}  // namespace client::match
