/*
 * Sets, changes and restores the outcast, which is a suit and a type stored on the outcast marker.
 * The first outcast comes from a button the player presses, and later ones from the suits of the
 * cards in lostSouls. Both ways note the old values with noteOutcast() before setOutcast()
 * replaces them, and the undo functions read those notes through restoreOutcast().
 * SetConspiracyCosts() has to follow setOutcast(), because the prices depend on the type.
 */
#include "game/factions/vessa/outcast.h"

#include <algorithm>
#include <optional>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/extremes.h"
#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/player_setup_action.h"
#include "game/factions/pieces.h"
#include "game/factions/vessa/conspiracy.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

constexpr int restlessSouls = 7;

Steps<ActionPtr> setOutcast(VessaCultPlayer* cult, Suits suit, OutcastTypes type) {
  co_yield ChangeAttribute(*cult->OutcastMarker(), KavonAttributes::Suit, suit);
  co_yield ChangeAttribute(*cult->OutcastMarker(), KavonAttributes::OutcastType, type);
}

// Reads the outcast as it is now, so it must run before setOutcast().
Steps<ActionPtr> noteOutcast(VessaCultPlayer* cult, ActionUndoID id, UndoNode* undo) {
  co_yield undo->ChangeAttribute(TCAttributes::ActionUndoID, id);
  co_yield undo->ChangeAttribute(KavonAttributes::Suit, cult->OutcastSuit());
  co_yield undo->ChangeAttribute(KavonAttributes::OutcastType, cult->OutcastType());
}

Steps<ActionPtr> restoreOutcast(UndoNode* node) {
  return setOutcast(&CultOf(*node), Suit(*node),
                    node->GetAttributeValue(KavonAttributes::OutcastType, OutcastTypes::Outcast));
}

// Moves the outcast marker to where it already is, which makes the client show the outcast.
Steps<ActionPtr> fakeOutcastMove(VessaCultPlayer* cult) {
  Entity& marker = *cult->OutcastMarker();
  const int position = FirstIndexOf(marker.Parent()->Children(), [&](const Entity* one) { return one == &marker; });
  SequenceHelper sequence("SetOutcast", cult->match);
  // The tags describe the current outcast, so the new values must already be set when this runs.
  sequence.Has(KavonAttributes::VFXTags,
               {EnumUtil::ToString(cult->OutcastType()), EnumUtil::ToString(cult->OutcastSuit())});
  co_yield sequence.Start();
  co_yield Make<Move>(marker, *marker.Parent(), cult->match, position);
  co_yield sequence.Stop();
}

std::optional<Suits> leadingSuit(const Entity& lostSouls) {
  const auto cardsOf = [&](Suits suit) {
    return std::ranges::count(lostSouls.Children(), suit, [](const Entity* card) { return Suit(*card); });
  };
  // Counts of 1, 3 and 2 give the second suit. Counts of 2, 2 and 0 have no single leader, and
  // neither has an empty lostSouls, so the result is empty. Cards of a suit outside ClearingSuits
  // count for nobody.
  return SingleMaxBy(VessaCultPlayer::ClearingSuits, OrderingOn(cardsOf));
}

}  // namespace

// ---- The first outcast

Steps<ActionPtr> SetInitialOutcast::execute() {
  const int button = context->GetTarget<int>();
  // The buttons are numbered like the suits, with one more for undo. With three suits, 0 to 2
  // choose a suit, 3 runs the undo ability, and any other number does nothing.
  const int suits = std::ssize(VessaCultPlayer::ClearingSuits);
  succeeded = button >= 0 && button < suits;
  if (button == suits) co_yield RunUndoAbility(*match.playmat->undo, *context);
  if (!succeeded) co_return;

  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield Each(noteOutcast(&player, ActionUndoIDs::VessaCultChooseOutcast, &undo));
  // Kept because UndoSetInitialOutcast() has to put the turn marker back as well as the outcast.
  co_yield undo.ChangeAttribute(KavonAttributes::PlayerTurnLocation,
                                match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation));

  const Suits suit = VessaCultPlayer::ClearingSuits[button];
  co_yield Each(setOutcast(&player, suit, OutcastTypes::Outcast));
  co_yield AddGameLog(KavonGameLog("log.cult.outcast").WithSuit(suit), match, &undo);
  if (showFakeMove) {
    co_yield Each(fakeOutcastMove(&player));
  }
  co_yield Each(SetConspiracyCosts(&player));
  co_yield FireEvent("PostSetInitialOutcast", match);
}

Steps<ActionPtr> UndoSetInitialOutcast(UndoNode* node) {
  VessaCultPlayer& cult = CultOf(*node);
  co_yield Each(restoreOutcast(node));
  co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(cult.match,
                                                    node->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0));
  cult.SaveGame({.clearDisplayActions = true});
}

// ---- The outcast in each birdsong

Steps<ActionPtr> AdjustOutcast::execute() {
  // There may be no step to undo. The marker then still moves and the cards are still discarded,
  // but no notes are made.
  UndoNode* step = GetLatestUndoNode(match);
  if (step) {
    co_yield Each(noteDownBeneath(step));
  }
  if (player.NotDisabled("SetOutcast")) {
    co_yield Each(moveMarker(step));
  }
  co_yield FireEvent("PostSetOutcast", match);
  // The discards come last because moveMarker() counts these very cards; with none left, no suit
  // could lead. The loop runs over a copy, since each discard takes a card out of the children.
  for (Entity* card : Pieces(player.lostSouls->Children())) co_yield Make<Discard>(*card);
}

Steps<ActionPtr> AdjustOutcast::noteDownBeneath(UndoNode* step) {
  // If the step belongs to an ability, undoing the step runs the ability's Undo(), but ignores the child nodes of the
  // step. This ActionUndoID makes sure that the child nodes are undone as well.
  if (!step->GetAttributeValue(TCAttributes::ActionUndoID)) {
    co_yield step->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::ReturnToPassedSelection);
  }
  // The notes go on a node of their own beneath the step, so they don't overwrite what the step
  // noted under the same attributes, such as ChosenTargets.
  UndoNode& undo = Create<UndoNode>(match, &player);
  co_yield undo.Add(step);
  co_yield Each(noteOutcast(&player, ActionUndoIDs::VessaCultAdjustOutcast, &undo));
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(player.lostSouls->Children()));
}

Steps<ActionPtr> AdjustOutcast::moveMarker(UndoNode* step) {
  // Example: the marker is on the first suit and the counts are 1, 3 and 2, so the second suit
  // becomes the outcast. If the next counts are 2, 2 and 0, nobody leads, so the second suit stays
  // and becomes hated. It remains hated until another suit leads alone.
  const Suits suit = leadingSuit(*player.lostSouls).value_or(player.OutcastSuit());
  const bool isNew = suit != player.OutcastSuit();
  // Chosen before setOutcast(), because it compares with the old type. Afterwards, an outcast that
  // has just become hated would look as if nothing had changed.
  const char* line = isNew                                         ? "log.cult.outcast"
                     : player.OutcastType() == OutcastTypes::Hated ? "log.cult.outcast.no.change"
                                                                   : "log.cult.outcast.hated";
  co_yield Each(setOutcast(&player, suit, isNew ? OutcastTypes::Outcast : OutcastTypes::Hated));
  co_yield AddGameLog(KavonGameLog(line).WithSuit(suit), match, step);
  co_yield Each(SetConspiracyCosts(&player));
  co_yield Each(fakeOutcastMove(&player));
}

Steps<ActionPtr> UndoAdjustOutcast(UndoNode* node) {
  VessaCultPlayer& cult = CultOf(*node);
  const KavonPlaymat& playmat = *cult.match.playmat;
  co_yield Each(restoreOutcast(node));
  // Follows the restored type, so that the prices shown match the old outcast again.
  co_yield Each(SetConspiracyCosts(&cult));
  for (Entity* card : Noted(*node, KavonAttributes::ChosenTargets)) {
    // `node` belongs to a step of the player that has just been undone. If that step had discarded this card, the card
    // is already back where it was before the step, and stays there.
    if (card->Parent() != playmat.discard && card->Parent() != playmat.dominanceArea) continue;
    // Reached only by cards that lie in the discard pile or the dominance area.
    co_yield Each(TakeBackDiscard(card, cult.lostSouls));
  }
}

// ---- A rule of some scenarios

Steps<ActionPtr> VessaCultPlayer::RestlessSoulsSwap() {
  // Taken before the hand is added, so that the player can't draw back the cards just given away.
  // With 9 souls and 5 cards in hand, the player ends up with 7 of the old souls, and lostSouls
  // holds the other 2 and the 5 from the hand.
  Pieces souls = lostSouls->Children();
  foundation::Shuffle(souls);
  // The hand must be emptied before it is refilled, or the new cards would go straight back.
  co_yield MoveAll(hand->Children(), *lostSouls);
  co_yield MoveAll(FirstOf(souls, restlessSouls), *hand);
}

}  // namespace game
