/*
 * Ties a toggle to a stored preference: it first shows the stored value, then saves each change.
 */
#include "client/match/views/cosmetic_toggle.h"

#include "client/core/scene/or_throw.h"
#include "client/shell/settings/prefs.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/toggle.h"

namespace client::match {

void CosmeticToggle::onStart() {
  auto& preference = KavonPrefs().UseSkerraZozuzevarezCosmetic;
  Toggle& toggle = OrThrow(Object().Find<Toggle>());
  toggle.SetOnQuietly(preference.Get());
  // Listening starts after the first value is set, so that value isn't written back.
  changes = toggle.OnChanged.Listen([&preference](bool on) { preference.Set(on); });
}

DESCRIBE_RECORD(CosmeticToggle, void)

}  // namespace client::match
