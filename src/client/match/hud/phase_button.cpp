#include "client/match/hud/phase_button.h"

#include <fmt/format.h>

#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/match/data/player_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/shell/prompts/display_prompt.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

namespace client::match {

// What a press would do now: Disabled where it would do nothing.
PhaseButtonTypes PhaseButton::offer() const {
  using enum PhaseButtonTypes;
  const KavonSelectionResponder& responder = *Model();
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const PhaseButtonTypes named = step ? GetCurrentPhaseState(*step) : Disabled;
  if (named == Disabled) return Disabled;

  if (responder.MayAdvance() && responder.ValidateAdvance()) {
    // Going on hands in what is chosen, so it must not be called leaving.
    const auto* list = step->As<IEntityListSelection>();
    const bool handsIn = list && !list->PreviousSelections().empty();
    if (named == None && responder.AdvanceWouldEndTurn()) return EndTurn;
    return handsIn && (named == Cancel || named == Skip) ? Dismiss : named;
  }
  // A later step for which the rules name no button can be left by this one too, or only a key could.
  const bool cancels = named == Cancel || (named == None && !step->IsRoot());
  return cancels && responder.MayLeave() ? Cancel : Disabled;
}

void PhaseButton::dirtyUpdate() {
  const PhaseButtonTypes type = offer();
  OrThrow(Object().Find<Button>()).SetInteractable(type != PhaseButtonTypes::Disabled);
  if (label) label->SetText(L::LT(fmt::format("hud.phasebutton.{}", EnumUtil::ToString(type))));
  if (filteredHint)
    filteredHint->SetActive(Model()->MayAdvance() && Model()->FiltersActive() && Model()->ValidateAdvance());
}

void PhaseButton::Event_NextPhase() {
  if (!Model() || offer() == PhaseButtonTypes::Disabled || !confirming.Ended()) return;
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  // In a later step that may be left empty, going on would lead to the next step instead of back.
  const bool goesBack = offer() == PhaseButtonTypes::Cancel && !Selection::Get().CurrentChoice()->IsRoot();
  if (goesBack && Model()->MayLeave()) {
    Model()->AttemptCancel();
  } else if (shouldConfirmAdvance(player)) {
    confirming = Start(advanceIfConfirmed(*player.GetOne<FactionData>().Faction()));
  } else {
    Model()->AttemptAdvance();
  }
}

bool PhaseButton::shouldConfirmAdvance(const EntityComponent& player) const {
  const auto faction = player.GetOne<FactionData>().Faction();
  return (faction == Factions::OstrelBryx || faction == Factions::FenlowAlliance) &&
         player.GetOne<PlayerActionData>().RemainingActions().value_or(0) > 0 && !Model()->FiltersActive() &&
         Model()->AdvanceWouldEndTurn();
}

Steps<Wait> PhaseButton::advanceIfConfirmed(Factions faction) {
  const std::uint64_t step = Model()->Version();
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      fmt::format("kavon.varne.actions.endTurnConfirmation.{}", EnumUtil::ToString(faction)));
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  // The yes is meant for that step, not for one that has come meanwhile.
  if (question->Result && Model() && Model()->Version() == step) Model()->AttemptAdvance();
}

std::string PhaseButton::GetLocalizedTooltip() {
  const PhaseButtonTypes type = Model() ? offer() : PhaseButtonTypes::Disabled;
  if (type == PhaseButtonTypes::Disabled) return {};
  if (type == PhaseButtonTypes::Dismiss || type == PhaseButtonTypes::None) return L::LT("tooltip.ui.advanceday");
  return L::LT(fmt::format("tooltip.ui.phase.{}", EnumUtil::ToString(type)));
}

DESCRIBE_RECORD(PhaseButton, void, MEMBER(label, "label"), MEMBER(filteredHint, "filteredHint"),
                OPERATION(Event_NextPhase, "Event_NextPhase"))

}  // namespace client::match
