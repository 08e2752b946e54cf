#include "client/match/hud/phase_button.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/match/data/player_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/sequences/turn_pace.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/prompts/hardware_back.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "platform/app.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// Whoever sees a new word on the button may have begun to press it for the old one.
constexpr double secondsToRead = 0.5;
// Where a phase has begun by itself, nobody expects another one.
constexpr double secondsToNotice = 2.5;

std::string portraitOf(const EntityComponent& player) {
  EntityValues values;
  const std::string faction = values.Fill(player, "{Faction}");
  const std::string character = values.Fill(player, "{WendrikCharacter}");
  return character.empty() ? "art/badges/" + faction : "art/wanderers/" + faction + character;
}

// The cult's rituals are asked for in one question, so who skips it goes on to the evening.
bool isWholeDaylight(const SelectionNode& step) {
  return step.IsRoot() && step.Prompt() && step.Prompt()->id == VessaPrompts::Daylight;
}

}  // namespace

// What a press would do now: Disabled where it would do nothing.
PhaseButtonTypes PhaseButton::offer() const {
  using enum PhaseButtonTypes;
  if (TurnPace::Get().IsRecap()) return Skip;
  const KavonSelectionResponder& responder = *Model();
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const PhaseButtonTypes named = !step                    ? Disabled
                                 : isWholeDaylight(*step) ? MoveToEvening
                                                          : GetCurrentPhaseState(*step);
  const PhaseButtonTypes leaving = SelectionPromptBehaviour::ShowsWayOut() ? Disabled : Cancel;
  if (named == Disabled) return Disabled;

  if (responder.MayAdvance() && responder.ValidateAdvance()) {
    // Going on hands in what is chosen, so it must not be called leaving.
    const auto* list = step->As<IEntityListSelection>();
    const bool handsIn = list && !list->PreviousSelections().empty();
    if ((named == None || named == Skip) && responder.AdvanceWouldEndTurn()) return EndTurn;
    if (handsIn && (named == Cancel || named == Skip)) return Dismiss;
    return named == Cancel ? leaving : named;
  }
  // A later step for which the rules name no button can be left by this one too, or only a key could.
  const bool cancels = named == Cancel || (named == None && !step->IsRoot());
  return cancels && responder.MayLeave() ? leaving : Disabled;
}

std::uint64_t PhaseButton::currentModelVersion() const {
  return 4 * ResponderView::currentModelVersion() + 2 * TurnPace::Get().IsRecap() +
         SelectionPromptBehaviour::ShowsWayOut();
}

void PhaseButton::dirtyUpdate() {
  const PhaseButtonTypes type = offer();
  OrThrow(Object().Find<Button>()).SetInteractable(type != PhaseButtonTypes::Disabled);
  OrThrow(Object().Find<HardwareBackEvents>()).SetEnabled(type == PhaseButtonTypes::Cancel);
  if (label) label->SetText(L::LT(fmt::format("hud.phasebutton.{}", EnumUtil::ToString(type))));
  if (filteredHint)
    filteredHint->SetActive(Model()->MayAdvance() && Model()->FiltersActive() && Model()->ValidateAdvance());
  showNextPlayer(type == PhaseButtonTypes::EndTurn);
  note(type);
}

void PhaseButton::note(PhaseButtonTypes type) {
  using enum PhaseButtonTypes;
  const double now = Clock::Main().UnscaledTime();
  if (type != Disabled && std::exchange(shown, type) != type) shownSince = now;
  if (type != MoveToDaylight && type != MoveToEvening && type != EndTurn) return;
  const PhaseButtonTypes before = std::exchange(nextPhase, type);
  if (before == type) return;
  const bool beganByItself = (before == MoveToDaylight || before == MoveToEvening) && !wasPressed;
  beganAt = beganByItself ? now : -1;
  wasPressed = false;
  mouse = Platform::Main().Input().mouse;
}

// Going back does no harm.
bool PhaseButton::hasJustChanged() const {
  const bool isNew = Clock::Main().UnscaledTime() - shownSince < secondsToRead;
  return shown != PhaseButtonTypes::Cancel && (isNew || hasBegunUnseen());
}

// Whoever has moved there since has seen it.
bool PhaseButton::hasBegunUnseen() const {
  if (beganAt < 0 || Clock::Main().UnscaledTime() - beganAt > secondsToNotice) return false;
  const auto* keys = BesideEventSystem<AxialSelectionNavigator>();
  const bool hasMoved = glm::distance(mouse, Platform::Main().Input().mouse) > EventSystem::Current()->dragThreshold;
  return !hasMoved && !(keys && keys->LastMove().at > beganAt);
}

void PhaseButton::showNextPlayer(bool endsTurn) {
  if (!nextPlayer) return;
  nextPlayer->Object().SetActive(endsTurn);
  if (!endsTurn) return;
  const std::vector<EntityComponent*> players = MatchEntities().AllPlayers();
  const auto self = std::ranges::find(players, MatchEntities().GetActiveLocalPlayer());
  const EntityComponent& next = *players[(self - players.begin() + 1) % players.size()];
  nextPlayer->SetShown(Content::Main().Load<Picture>(portraitOf(next)));
}

void PhaseButton::Event_NextPhase() {
  if (!Model() || offer() == PhaseButtonTypes::Disabled || !confirming.Ended() || hasJustChanged()) return;
  if (TurnPace::Get().IsRecap()) {
    shown = PhaseButtonTypes::Disabled;  // what comes next may have the same word
    return TurnPace::Get().SkipRecap();
  }
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  // In a later step that may be left empty, going on would lead to the next step instead of back.
  const bool goesBack = offer() == PhaseButtonTypes::Cancel && !Selection::Get().CurrentChoice()->IsRoot();
  wasPressed = shown == nextPhase;
  if (goesBack && Model()->MayLeave()) {
    Model()->AttemptCancel();
  } else if (const std::string question = doubt(player); !question.empty()) {
    confirming = Start(advanceIfConfirmed(question));
  } else {
    Model()->AttemptAdvance();
  }
}

std::string PhaseButton::doubt(const EntityComponent& player) const {
  if (Model()->FiltersActive()) return {};
  const auto faction = player.GetOne<FactionData>().Faction();
  const bool counts = faction == Factions::OstrelBryx || faction == Factions::FenlowAlliance;
  if (counts && Model()->AdvanceWouldEndTurn() && player.GetOne<PlayerActionData>().RemainingActions().value_or(0) > 0)
    return fmt::format("kavon.varne.actions.endTurnConfirmation.{}", EnumUtil::ToString(*faction));
  return {};
}

Steps<Wait> PhaseButton::advanceIfConfirmed(std::string question) {
  const std::uint64_t step = Model()->Version();
  const auto prompt = std::make_shared<ConfirmOrDenyPrompt>(std::move(question));
  prompt->WithFlavor("Loss");  // cards are drawn then, and nothing takes that back
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  // The yes is meant for that step, not for one that has come meanwhile.
  if (prompt->Result && Model() && Model()->Version() == step) Model()->AttemptAdvance();
}

std::string PhaseButton::GetLocalizedTooltip() {
  const PhaseButtonTypes type = Model() ? offer() : PhaseButtonTypes::Disabled;
  if (type == PhaseButtonTypes::Disabled) return {};
  if (TurnPace::Get().IsRecap()) return L::LT("tooltip.ui.phase.recap");
  if (type == PhaseButtonTypes::Dismiss || type == PhaseButtonTypes::None) return L::LT("tooltip.ui.advanceday");
  return L::LT(fmt::format("tooltip.ui.phase.{}", EnumUtil::ToString(type)));
}

DESCRIBE_RECORD(PhaseButton, void, MEMBER(label, "label"), MEMBER(filteredHint, "filteredHint"),
                MEMBER(nextPlayer, "nextPlayer"), OPERATION(Event_NextPhase, "Event_NextPhase"))

}  // namespace client::match
