#include "game/factions/ostrel/field_hospital.h"

#include <algorithm>
#include <optional>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/pieces.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"
#include "runtime/log.h"

namespace game {
namespace {

constexpr const char* keepEffect = "FieldHospitalKeep";

// ---- Waiting batches

struct Batch {
  EntityID clearing;
  int warriors;
};

OrderedMap<EntityID, std::vector<int>> waiting(const OstrelBryxPlayer& player) {
  return player.GetAttributeValue(KavonAttributes::FieldHospitalLocations, {});
}

// Returns the largest batch of lost warriors; of several equal ones, the first.
std::optional<Batch> largestBatch(const OstrelBryxPlayer& player) {
  std::optional<Batch> largest;
  for (const auto& [clearing, losses] : waiting(player)) {
    for (int warriors : losses) {
      if (!largest || warriors > largest->warriors) largest = {clearing, warriors};
    }
  }
  return largest;
}

ActionPtr removeBatch(OstrelBryxPlayer& player, const Batch& batch) {
  auto batches = waiting(player);
  std::vector<int>& losses = batches[batch.clearing];
  losses = Without(losses, std::array{batch.warriors});
  if (losses.empty()) batches.erase(batch.clearing);
  return ChangeAttribute(player, KavonAttributes::FieldHospitalLocations, std::move(batches));
}

// ---- Payment

bool isFree(const KavonMatch& match) { return match.matchInitData->options.contains("FreeFieldHospital"); }

// Returns the cards that can pay for bringing back a batch of warriors. Empty if the supply doesn't have enough
// warriors for all of the batch.
std::vector<Entity*> cardsThatPay(const OstrelBryxPlayer& player, const Batch& batch) {
  if (std::ssize(player.warriorArea->Children()) < batch.warriors) return {};
  return CardsThatFit(*player.hand, Suit(*FindEntity(player.match, batch.clearing)));
}

std::shared_ptr<SelectedFrom> askForCard(OstrelBryxPlayer& player, const std::vector<Entity*>& choices,
                                         const Batch& batch) {
  const auto& place = dynamic_cast<KavonBoardNode&>(*FindEntity(player.match, batch.clearing));
  auto pick = Make<SelectedFrom>(choices, player.match);
  pick->Ask(
      player, place.IsForest() ? OstrelPrompts::FieldHospitalInForest : OstrelPrompts::FieldHospital,
      TextVariables().WithObject("[count]", batch.warriors).WithObject("[suit icon]", LogBuilder::GetSuit(place)));
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
  return pick;
}

// ---- The return of the warriors

Steps<ActionPtr> showKeep(OstrelBryxPlayer* player, const char* sequenceName) {
  co_yield MoveCameraTo(*player->ClearingWithKeep());
  co_yield AsSequence(PlayFXAt(keepEffect, *player->Keep()), sequenceName);
}

// Places a batch of lost warriors in the clearing with the keep, and discards the card that pays for them. Without a
// card this is free, and can't be undone.
class FieldHospitalResolution : public KavonAction {
 public:
  FieldHospitalResolution(OstrelBryxPlayer& player, Batch batch, Entity* card)
      : KavonAction(player.match), player(player), batch(std::move(batch)), card(card) {}

 private:
  Steps<ActionPtr> execute() override {
    co_yield Each(showKeep(&player, SequenceNames::FieldHospital));
    for (int returned = 0; returned < batch.warriors; ++returned) {
      co_yield Each(returnWarrior(returned == 0 ? card : nullptr));
    }

    UndoNode* undoNode = nullptr;
    if (card) {
      const auto [undo, add] = match.CreateNewUndoEntry(player);
      undoNode = &undo;
      co_yield add;
      co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::OstrelFieldHospital);
      co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
      co_yield undo.ChangeAttribute(KavonAttributes::Cost, batch.warriors);
      // Records all waiting batches of lost warriors, including this one. Some of the others may now be dropped,
      // because the player has no other card that pays for them. Undoing the payment restores all batches.
      co_yield undo.ChangeAttribute(KavonAttributes::FieldHospitalLocations, waiting(player));
    }
    co_yield Make<AssignNodeRulingFactions>(std::vector{player.ClearingWithKeep()}, match);
    KavonGameLog line = batch.warriors == 1 ? KavonGameLog("Log.Field.Hospitals.one")
                                            : KavonGameLog("Log.Field.Hospitals").WithAmt(batch.warriors);
    co_yield AddGameLog(line.WithFaction(player), match, undoNode);
  }

  Steps<ActionPtr> returnWarrior(Entity* payment) {
    if (player.warriorArea->Children().empty()) {
      LogError("No warriors to return in Field Hospital Resolution!");
      co_return;
    }
    Entity& warrior = *player.warriorArea->Children().front();
    SequenceHelper sequence(SequenceNames::FieldHospital, match);
    sequence.Has(KavonAttributes::AnimationSourceOverrides, {{warrior.entityID, player.Keep()->entityID}});
    co_yield sequence.Start();
    co_yield Make<Move>(warrior, *player.ClearingWithKeep(), match);
    if (payment) co_yield Make<Discard>(*payment);
    co_yield sequence.Stop();
    co_yield player.MightyArmyAchievement();
  }

  OstrelBryxPlayer& player;
  Batch batch;
  Entity* card;
};

// Settles one batch, which is a group of warriors that were lost together. This function is for the player's own turn.
// The player may spend a card to bring the warriors back, or decline. Declining is a step that can be undone. Instead
// of answering, the player may also undo the previous step.
Steps<ActionPtr> settleInOwnTurn(OstrelBryxPlayer* player, Batch batch) {
  KavonMatch& match = player->match;
  UndoAbility& undoAbility = *match.playmat->undo;
  std::vector<Entity*> choices = cardsThatPay(*player, batch);
  if (player->ClearingWithKeep() && isFree(match)) {
    co_yield Make<FieldHospitalResolution>(*player, batch, nullptr);
  } else if (player->ClearingWithKeep() && !choices.empty()) {
    undoAbility.AddUndoToSelection(choices, player);
    const auto pick = askForCard(*player, choices, batch);
    co_yield pick;
    if (!pick->succeeded) {
      const auto [undo, add] = match.CreateNewUndoEntry(*player);
      co_yield add;
      co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::OstrelFieldHospital);
      co_yield undo.ChangeAttribute(KavonAttributes::FieldHospitalLocations, waiting(*player));
    } else if (pick->targets.front() == &undoAbility) {
      co_yield RunUndoAbility(undoAbility, Context(*player));
      co_return;
    } else {
      co_yield Make<FieldHospitalResolution>(*player, batch, pick->targets.front());
    }
  }
  co_yield removeBatch(*player, batch);
}

}  // namespace

Steps<ActionPtr> DeferredFieldHospitalChoice(OstrelBryxPlayer* player) {
  while (player->NotDisabled("FieldHospital")) {
    const std::optional<Batch> batch = largestBatch(*player);
    if (!batch) break;
    co_yield Each(settleInOwnTurn(player, *batch));
    player->SaveGame({.clearDisplayActions = true});
  }
}

bool KeepFieldHospitalIsPossible(OstrelBryxPlayer& player, const Entity& removed) {
  return PieceType(removed) == PieceTypes::Warrior && removed.Parent() == player.ClearingWithKeep() &&
         (isFree(player.match) || !player.hand->Children().empty());
}

Steps<ActionPtr> KeepFieldHospitalAction(OstrelBryxPlayer* player, Entity* removed) {
  // Losses in the player's own turn are settled by DeferredFieldHospitalChoice().
  if (player != player->match.CurrentPlayer() && KeepFieldHospitalIsPossible(*player, *removed) &&
      (isFree(player->match) || !CardsThatFit(*player->hand, Suit(*removed->Parent())).empty())) {
    co_yield ChangeAttribute(*player->match.playmat, KavonAttributes::FieldHospitalAtKeep, true);
  }
}

Steps<ActionPtr> FieldHospitalAtKeepChoice(OstrelBryxPlayer* player) {
  KavonMatch& match = player->match;
  KavonPlayerEntity& current = *match.CurrentPlayer();
  const KavonBoardNode* clearing = player->ClearingWithKeep();
  const std::vector<int> losses = clearing ? waiting(*player)[clearing->entityID] : std::vector<int>();
  if (losses.empty()) co_return;

  const Batch batch = {clearing->entityID, losses.front()};
  if (isFree(match)) {
    co_yield Make<FieldHospitalResolution>(*player, batch, nullptr);
  } else if (const std::vector<Entity*> cards = cardsThatPay(*player, batch); !cards.empty()) {
    const auto pick = askForCard(*player, cards, batch);
    // Usually, the match isn't saved during a computer player's turn. But if it is left at this question, it must be
    // resumed here, and not at the start of that turn.
    current.SaveGame({.force = true});
    co_yield match.PassToPlayerAction(*player);
    co_yield pick;
    if (pick->succeeded) co_yield Make<FieldHospitalResolution>(*player, batch, pick->targets.front());
    co_yield match.PassToPlayerAction(current);
  }
  co_yield removeBatch(*player, batch);
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::FieldHospitalAtKeep, false);
  current.SaveGame({.clearDisplayActions = true, .force = true});
}

Steps<ActionPtr> OstrelFieldHospitalUndo(UndoNode* node) {
  OstrelBryxPlayer& player = OstrelOf(*node);
  co_yield Each(KavonUndoActions::UndoChildNodes(node));
  Entity* card = Noted(*node, KavonAttributes::ChosenEntity);
  co_yield ChangeAttribute(player, KavonAttributes::FieldHospitalLocations,
                           node->GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}));
  if (!card) co_return;

  const int warriors = node->GetAttributeValue(KavonAttributes::Cost, 0);
  co_yield Each(showKeep(&player, "UndoFieldHospital"));
  co_yield Each(TakeBackDiscard(card, player.hand));
  co_yield RecallWarriors(player, *player.ClearingWithKeep(), warriors);
}

}  // namespace game
