#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/message_action.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/restore_roost.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/pickers/game_pickers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/turn/ability_loops.h"

namespace game {
namespace {

// The player must add one card to the decree, and may add a second.
constexpr int additionsPerTurn = 2;
constexpr std::size_t cardsOfGrandDecree = 12;

}  // namespace

Steps<ActionPtr> SkerraDynastiesBirdsongAction::execute() {
  if (isAt(Checkpoints::Birdsong)) {
    co_yield Each(begin());
    co_yield player.TransitionCurrentTurnLocation(Checkpoints::Birdsong, SkerraCheckpoints::DecreeAdditions);
  }
  if (isAt(SkerraCheckpoints::DecreeAdditions)) {
    co_yield Each(addToDecree());
  }
  if (isAt(SkerraCheckpoints::DecreeAdditions)) {
    co_yield Each(proclaimDecree());
    co_yield player.TransitionCurrentTurnLocation(SkerraCheckpoints::DecreeAdditions, SkerraCheckpoints::RestoreRoosts);
  }
  if (isAt(SkerraCheckpoints::RestoreRoosts)) {
    if (!player.HasRoostOnBoard()) co_yield Make<RestoreSkerra>(player);
    co_yield player.TransitionCurrentTurnLocation(SkerraCheckpoints::RestoreRoosts, Checkpoints::BirdsongDone);
  }
}

Steps<ActionPtr> SkerraDynastiesBirdsongAction::begin() {
  for (Entity* card : player.DecreeCards()) {
    co_yield ChangeAttribute(*card, KavonAttributes::StatusList, std::vector<Statuses>());
  }
  // Don't draw if no cards are left. The hand would stay empty, so this code would log another draw each time that an
  // undone step or a resumed match leads back here.
  const bool canDraw = !match.playmat->deck->Children().empty() || !match.playmat->discard->Children().empty();
  if (player.hand->Children().empty() && canDraw && player.NotDisabled("Draw")) {
    co_yield Make<Draw>(player);
    co_yield ClearUndoStack(match);  // the player has seen the card
    co_yield AddGameLog(KavonGameLog("Log.Special.Birdsong.Draw").WithFaction(player), match);
    player.SaveGame({.clearDisplayActions = true});  // else a resumed match might draw another card
  }
  co_yield Make<BirdsongActivations>(player);
  if (!isAt(Checkpoints::Birdsong)) co_return;  // The player has undone an earlier step.

  co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, additionsPerTurn);
  co_yield ChangeAttribute(player, KavonAttributes::DecreesAssignedThisTurn, std::vector<EntityID>());
  co_yield ChangeAttribute(player, KavonAttributes::ConfirmedDecreeSelection, false);
}

Steps<ActionPtr> SkerraDynastiesBirdsongAction::addToDecree() {
  co_yield MoveCameraTo(*match.playmat->board, {.sendToOnePlayer = &player});
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::SelectionPhase, 1);
  co_yield FireEvent("PreDecreeAssign", match);

  while (!player.GetAttributeValue(KavonAttributes::ConfirmedDecreeSelection, false) && !match.forceGameOver) {
    bool passed = true;
    if (const auto pick = decreeQuestion(player.GetAttributeValue(KavonAttributes::RemainingActions, 0))) {
      co_yield pick;
      int change = 0;
      if (pick->succeeded) {
        const Context answer = pick->context->WithTarget(pick->targets.front());
        Entity* card = answer.GetFirstSelection(match);
        if (auto* undo = dynamic_cast<UndoAbility*>(card)) {
          co_yield RunUndoAbility(*undo, answer);
          co_return;
        }
        if (Entity* destination = answer.GetTargetEntity(match); card && destination) {
          co_yield Each(placeCard(card, destination, answer));
          change = destination == player.hand ? +1 : -1;
        }
      }
      co_yield FireEvent("PostDecreeAssign", match);
      co_yield Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, change);
      passed = change == 0 && !pick->forced;
    }
    co_yield ChangeAttribute(player, KavonAttributes::ConfirmedDecreeSelection, passed);
    player.SaveGame({.clearDisplayActions = true});
  }
}

// Returns the question in which the player adds a card to the decree or returns one to the hand, or nullptr if neither
// is possible. `remaining` is how many cards may still be added.
std::shared_ptr<SelectTargetsFrom> SkerraDynastiesBirdsongAction::decreeQuestion(int remaining) {
  const bool forced = remaining == additionsPerTurn;
  TargetMap offer = remaining > 0 ? player.GetDecreeAssignments(forced) : TargetMap();
  OrderedMap<EntityID, PhaseButtonTypes> buttons;
  for (const auto& [card, steps] : offer) buttons[card] = PhaseButtonTypes::Disabled;
  // Only persons can return cards from the decree to the hand. A computer player that answers at random never passes,
  // so it would add cards and return them forever.
  if (!player.IsAI()) {
    for (const auto& [card, steps] : player.GetDecreeCancellations()) offer.try_emplace(card, steps);
  }
  if (offer.empty()) return nullptr;
  if (forced) match.playmat->undo->AddUndoToSelection(offer, &player);

  auto pick = Make<SelectTargetsFrom>(std::move(offer), match);
  pick->Ask(player, SkerraPrompts::ChooseDecrees);
  pick->kind = "SkerraAddToDecree";
  pick->forced = forced;
  if (!forced) {
    using enum PhaseButtonTypes;
    pick->Has(KavonAttributes::GeneralPhaseButton, remaining > 0              ? Skip
                                                   : player.HasRoostOnBoard() ? MoveToDaylight
                                                                              : None);
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, std::move(buttons));
  }
  return pick;
}

// Moves a card from the hand to a column of the decree, or back.
Steps<ActionPtr> SkerraDynastiesBirdsongAction::placeCard(Entity* card, Entity* destination, Context answer) {
  const bool takesBack = destination == player.hand;
  co_yield Make<Move>(*card, *destination, match);
  std::vector<EntityID> assigned = player.GetAttributeValue(KavonAttributes::DecreesAssignedThisTurn, {});
  if (takesBack) {
    std::erase(assigned, card->entityID);
  } else {
    assigned.push_back(card->entityID);
  }
  co_yield ChangeAttribute(player, KavonAttributes::DecreesAssignedThisTurn, std::move(assigned));
  co_yield WithContext(FireEvent(takesBack ? "CanceledCardToDecree" : "AssignedCardToDecree", match), answer);
}

// Logs which cards were finally added to the decree, and makes all of them a single step to undo.
Steps<ActionPtr> SkerraDynastiesBirdsongAction::proclaimDecree() {
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::SkerraReturnToDecreeAssignment);
  co_yield undo.ChangeAttribute(KavonAttributes::DecreesAssignedThisTurn,
                                player.GetAttributeValue(KavonAttributes::DecreesAssignedThisTurn, {}));
  for (const Entity* card : player.AssignedThisTurn()) {
    const DecreeTypes column = ColumnOf(*card->Parent());
    if (column == DecreeTypes::Invalid) continue;
    KavonGameLog line("Log.Decree.Assignment");
    co_yield AddGameLog(line.WithFaction(player).WithSuit(*card).WithDecreeName("[name]", column), match, &undo);
  }
  co_yield Play(Make<DecreeAssignedTo>(), match);
  if (player.DecreeCards().size() >= cardsOfGrandDecree) {
    co_yield GeneralAchievementEvent(player.accountID, {"grand_decree"}, match);
  }
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingActions,
                                player.GetAttributeValue(KavonAttributes::RemainingActions, 0));
  co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, 0);
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::SelectionPhase, 0);
  // If the player had no card to add, no question was asked. Undoing this step would then lead straight back here, so
  // it is removed from the undo stack.
  if (player.AssignedThisTurn().empty()) co_yield Make<Move>(undo, *match.GetRedoEntity(), match);
}

}  // namespace game
