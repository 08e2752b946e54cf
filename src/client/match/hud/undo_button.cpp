#include "client/match/hud/undo_button.h"

#include <algorithm>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::match {

void UndoButton::Event_Click() {
  if (Model()) Model()->AttemptSubmitSelection(UndoAbilityID());
}

std::string UndoButton::GetLocalizedTooltip() {
  const EntityComponent* player = MatchEntities().GetActiveLocalPlayer();
  if (player && std::ranges::count(player->GetAttributeValue(KavonAttributes::TutorialDisabledActions, {}), "Undo")) {
    // Some lessons never allow undo. They have a tooltip of their own, which says so.
    const std::string usual = "tooltip.hud.undo.lesson";
    const std::string own = usual + "." + KavonMatchHub::Get().MatchData()->GetOne<BasicName>().Name();
    return L::LT(L::Has(own) ? own : usual);
  }
  if (!KavonPrefs().AllowUndo.Get()) return L::LT("tooltip.hud.undo.switchedoff");
  if (!Model() || Model()->HasUndo()) return {};
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const std::string key = "tooltip.hud.undo." + (step ? step->Kind() : "");
  return L::LT(L::Has(key) ? key : "tooltip.hud.undo.off");
}

std::uint64_t UndoButton::currentModelVersion() const {
  return ResponderView::currentModelVersion() + KavonPrefs().AllowUndo.Version();
}

void UndoButton::dirtyUpdate() {
  int choices = 0;
  const bool offered = Model()->HasUndo(&choices);
  const bool allowed = KavonPrefs().AllowUndo.Get();
  OrThrow(Object().Find<Button>()).SetInteractable(offered && allowed && Model()->ValidateSelection(UndoAbilityID()));
  declines = offered && !allowed && choices == 1;
}

// If the player has switched off undo, skips a question that offers only Undo. Waits until the step is fully shown,
// because no answer is accepted before.
void UndoButton::update() {
  if (!declines || !Model() || !Model()->TakesInput()) return;
  declines = false;
  if (Model()->MayAdvance()) Model()->AttemptAdvance();
}

DESCRIBE_RECORD(UndoButton, void, OPERATION(Event_Click, "Event_Click"))

}  // namespace client::match
