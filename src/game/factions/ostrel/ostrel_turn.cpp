#include "game/factions/ostrel/ostrel_turn.h"

#include "engine/actions/events.h"
#include "engine/entities/ability.h"
#include "engine/undo/undo_node.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/content/ability_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/ostrel/wood.h"
#include "game/factions/seat_action.h"
#include "game/rules/ability_triggers.h"
#include "game/turn/ability_loops.h"
#include "game/turn/checkpoints.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

using namespace OstrelCheckpoints;

class Birdsong : public SeatAction<OstrelBryxPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override {
    if (isAt(Checkpoints::Birdsong)) {
      co_yield ChangeAttribute(player, KavonAttributes::PlacedWoodThisTurnAtSawmills, std::vector<EntityID>());
      co_yield player.SetCurrentTurnLocation(Wood);
    }
    if (isAt(Wood)) {
      const auto production = Make<ProduceBirdsongWood>(player);
      co_yield production;
      if (player.GetAttributeValue(KavonAttributes::HasRecruited, false)) {
        co_yield ChangeAttribute(player, KavonAttributes::HasRecruited, false);
      }
      co_yield player.TransitionCurrentTurnLocation(Wood, Activations, production->playerChose);
    }
    if (isAt(WoodDoneInOldSaves)) co_yield player.SetCurrentTurnLocation(Activations);
    if (isAt(Activations)) {
      co_yield Make<BirdsongActivations>(player);
      co_yield player.TransitionCurrentTurnLocation(Activations, Checkpoints::BirdsongDone);
    }
  }
};

class Daylight : public SeatAction<OstrelBryxPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override {
    if (isAt(Checkpoints::Daylight) && player.NotDisabled("Craft")) co_yield Make<DaylightActivations>(player);
    if (isAt(Checkpoints::Daylight)) {
      co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, OstrelBryxPlayer::ActionsPerTurn);
      co_yield player.SetCurrentTurnLocation(Actions);
    }
    if (isAt(Actions)) {
      co_yield FireEvent("PreDaylightMainActions", match);
      co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
      co_yield Each(chooseActions());
      co_yield player.TransitionCurrentTurnLocation(Actions, ActionsDone);
    }
    if (isAt(ActionsDone)) {
      co_yield Each(letActionsLapse());
      co_yield ChangeAttribute(player, KavonAttributes::HaveMarched, false);
      co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone);
    }
  }

  // Counts nothing: each ability uses up its action by itself, and without actions only bird cards are on offer.
  Steps<ActionPtr> chooseActions() {
    for (bool passed = false;;) {
      // First the hospital: it may take the last bird card, and bring back warriors who can march.
      co_yield Each(settle());
      AbilityList abilities = offer();
      if (passed || !HasMoreThanUndo(abilities)) co_return;
      const bool onlyBird = abilities.size() == 1 && abilities[0]->GetAbilityID() == abilities::SpendBirdForAction;
      co_yield FireEvent(onlyBird ? "EndOfTurnWithBirdCard" : "OstrelEndOfTurn", match);
      co_yield FireEvent("OstrelChoice", match);

      abilities = offer();  // a lesson may have changed anything
      if (!HasMoreThanUndo(abilities)) co_return;
      const auto choice = Make<AbilityChoice>(player, ask(abilities), AbilityChoice::Pass::IsAStepAmongOthers);
      co_yield choice;
      player.SaveGame({.clearDisplayActions = true});
      passed = choice->passed;
    }
  }

  // Taking back the last step leads back to the actions. One that cost none hasn't noted down how many there were.
  Steps<ActionPtr> letActionsLapse() {
    UndoNode* latest = GetLatestUndoNode(match);
    if (latest && latest->GetAttributeValue(KavonAttributes::PlayerTurnLocation) == Actions &&
        !latest->HasAttribute(KavonAttributes::RemainingActions)) {
      co_yield latest->ChangeAttribute(KavonAttributes::RemainingActions, player.RemainingActions());
    }
    co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, 0);
  }

  // What the last action has left open: the player's own losses, and the reactions of others.
  Steps<ActionPtr> settle() {
    while (isAt(Actions)) {
      co_yield Each(player.DeferredFieldHospital());
      if (!isAt(Actions)) co_return;
      const UndoNode* latest = GetLatestUndoNode(match);
      co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.skipOstrelKeepFieldHospital = true});
      // In place of paying for an outrage, the player may take back a step of the hospital. Both are due again then.
      const bool isOutrageDue = static_cast<bool>(player.GetAttributeValue(KavonAttributes::OutrageLocation));
      if (!isOutrageDue || GetLatestUndoNode(match) == latest) co_return;
    }
  }

  // Nothing once the turn has left its actions.
  AbilityList offer() {
    if (!isAt(Actions)) return {};
    return DaylightAbilitiesWith(player.GetChoiceAbilities(*context), player, *context);
  }

  std::shared_ptr<AbilityPicker> ask(const AbilityList& abilities) {
    const auto pick = OfferAbilities(abilities, player, OstrelPrompts::Daylight);
    pick->kind = "BasicEntityList";
    pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
    pick->Has(KavonAttributes::CanActivateDominance, true);
    pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::MoveToEvening);
    return pick;
  }
};

class Evening : public SeatAction<OstrelBryxPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override {
    if (isAt(Checkpoints::Evening) && !match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
      co_yield Each(confirm());
    }
    if (isAt(Checkpoints::Evening) && player.NotDisabled("Draw")) {
      co_yield DrawThenDiscard(player, 1 + player.AdditionalDraws());
    }
    co_yield player.TransitionCurrentTurnLocation(Checkpoints::Evening, EveningDone);
  }

  Steps<ActionPtr> confirm() {
    const auto pick = ConfirmEndOfTurn(player);
    if (!pick) co_return;
    co_yield pick;
    if (!isAt(Checkpoints::Evening)) player.SaveGame({.clearDisplayActions = true});
  }
};

}  // namespace

ActionPtr OstrelBryxBirdsongAction(OstrelBryxPlayer& player) { return Make<Birdsong>(player); }
ActionPtr OstrelBryxDaylightAction(OstrelBryxPlayer& player) { return Make<Daylight>(player); }
ActionPtr OstrelBryxEveningAction(OstrelBryxPlayer& player) { return Make<Evening>(player); }

}  // namespace game
