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

  // Lets the player use abilities. Each ability that costs an action uses it up by itself, so the actions aren't
  // counted here. When none is left, the player can still spend a bird card for another action.
  Steps<ActionPtr> chooseActions() {
    for (bool passed = false;;) {
      // The player is asked about the field hospital first, because it may cost the last bird card, and bring back
      // warriors that can march.
      co_yield Each(settle());
      AbilityList abilities = offer();
      if (passed || !HasMoreThanUndo(abilities)) co_return;
      const bool onlyBird = abilities.size() == 1 && abilities[0]->GetAbilityID() == abilities::SpendBirdForAction;
      co_yield FireEvent(onlyBird ? "EndOfTurnWithBirdCard" : "OstrelEndOfTurn", match);
      co_yield FireEvent("OstrelChoice", match);

      abilities = offer();  // a lesson may have changed what is possible
      if (!HasMoreThanUndo(abilities)) co_return;
      const auto choice = Make<AbilityChoice>(player, ask(abilities), AbilityChoice::Pass::IsAStepAmongOthers);
      co_yield choice;
      player.SaveGame({.clearDisplayActions = true});
      passed = choice->passed;
    }
  }

  // Sets the remaining actions to 0. If the player undoes the latest step, the actions must be restored. So their
  // number is recorded on the undo node of that step, unless the node already has it.
  Steps<ActionPtr> letActionsLapse() {
    UndoNode* latest = GetLatestUndoNode(match);
    if (latest && latest->GetAttributeValue(KavonAttributes::PlayerTurnLocation) == Actions &&
        !latest->HasAttribute(KavonAttributes::RemainingActions)) {
      co_yield latest->ChangeAttribute(KavonAttributes::RemainingActions, player.RemainingActions());
    }
    co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, 0);
  }

  // Settles what the last action has caused: the player's own losses, and the reactions of other players.
  Steps<ActionPtr> settle() {
    while (isAt(Actions)) {
      co_yield Each(player.DeferredFieldHospital());
      if (!isAt(Actions)) co_return;
      const UndoNode* latest = GetLatestUndoNode(match);
      co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.skipOstrelKeepFieldHospital = true});
      // Instead of paying for an outrage, the player may undo a step of the field hospital. Then the player must be
      // asked about the field hospital and the outrage again.
      const bool isOutrageDue = static_cast<bool>(player.GetAttributeValue(KavonAttributes::OutrageLocation));
      if (!isOutrageDue || GetLatestUndoNode(match) == latest) co_return;
    }
  }

  // Returns the abilities that the player can choose from. The list is empty if the turn isn't at the checkpoint
  // `Actions` anymore, for example because the player has undone an earlier step.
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
