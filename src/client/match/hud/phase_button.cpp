#include "client/match/hud/phase_button.h"

#include <fmt/format.h>

#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/match/data/player_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/shell/prompts/display_prompt.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

namespace client::match {

// What a press would do now: Disabled where it would do nothing.
PhaseButtonTypes PhaseButton::offer() const {
  const KavonSelectionResponder& responder = *Model();
  const PhaseButtonTypes type = responder.GetCurrentPhaseState();
  if (type == PhaseButtonTypes::Disabled) return type;
  if (responder.MayAdvance() && responder.ValidateAdvance()) return type;

  // A later step for which the rules name no button can be left by this one too, or only a key could.
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const bool cancels = type == PhaseButtonTypes::Cancel || (type == PhaseButtonTypes::None && step && !step->IsRoot());
  return cancels && responder.MayCancel() && responder.ValidateCancel() ? PhaseButtonTypes::Cancel
                                                                        : PhaseButtonTypes::Disabled;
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
  if (shouldConfirmAdvance(player)) {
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
