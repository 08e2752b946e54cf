/*
 * Turns a number of hits into pieces removed from one clearing. TakeHits() creates a Damage, whose
 * constructor sorts the pieces there into warriors and others. Take() removes everything at once
 * if nothing is left to decide. Otherwise it removes the warriors and passes the remaining hits to
 * takeWithOthers(), which goes by order or asks a player. Both lists are snapshots, and later
 * steps work from them without looking at the clearing again.
 */
#include "game/factions/take_hits.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "engine/pickers/entity_pickers.h"
#include "foundation/util/sequences.h"
#include "game/content/archetype_ids.h"
#include "game/factions/pieces.h"
#include "game/match/prompts.h"
#include "game/match/save_game_action.h"

namespace game {
namespace {

// The hits that one side takes in a clearing.
class Damage {
 public:
  Damage(KavonPlayerEntity& player, KavonPlayerEntity& attacker, const Entity& clearing, Casualties casualties);

  Steps<ActionPtr> Take(int hits);

 private:
  Steps<ActionPtr> takeWithOthers(int hits);
  std::shared_ptr<EntityPicker> askForOthers(int hits, KavonPlayerEntity& chooser) const;
  bool choiceMatters(int hits) const;
  Pieces firstThatFall(const Pieces& pieces, int hits) const;
  int weight(const Entity& piece) const { return PieceType(piece) == PieceTypes::Building ? buildingWeight : 1; }
  ActionPtr remove(Pieces pieces) { return player.RemoveThesePieces(std::move(pieces), attacker, true, true, nullptr); }

  KavonMatch& match;
  KavonPlayerEntity& player;
  KavonPlayerEntity& attacker;
  const Casualties casualties;
  // With a weight of 2, a single remaining hit can't remove a building. Without the trait every
  // piece weighs 1.
  const int buildingWeight;
  Pieces warriors;  // in the order in which they fall
  Pieces others;
};

Damage::Damage(KavonPlayerEntity& player, KavonPlayerEntity& attacker, const Entity& clearing, Casualties casualties)
    : match(player.match),
      player(player),
      attacker(attacker),
      casualties(casualties),
      buildingWeight(player.HasTickwellTrait(archetypes::MechanicalOstrelSturdy) ? 2 : 1) {
  Pieces mercenaries;
  // Pieces of other factions are left out, apart from the mercenary warriors, which are kept aside
  // until it is clear whether they take hits.
  for (Entity* piece : clearing.Children()) {
    const bool isWarrior = PieceType(*piece) == PieceTypes::Warrior;
    if (Faction(*piece) == player.faction) {
      (isWarrior ? warriors : others).push_back(piece);
    } else if (isWarrior && Faction(*piece) == Factions::EbblingCompany) {
      mercenaries.push_back(piece);
    }
  }
  // From here on the mercenaries count as warriors, so they absorb hits that would otherwise reach
  // buildings and tokens.
  if (player.ShouldRemoveMercenaryWarriors()) warriors = Interleave(warriors, mercenaries);
}

Steps<ActionPtr> Damage::Take(int hits) {
  Pieces all = warriors;
  std::ranges::copy(others, std::back_inserter(all));
  Pieces fallen = firstThatFall(all, hits);
  // With 3 warriors and 2 ordinary buildings, 2 hits remove two warriors and 5 hits remove
  // everything, both in one step. With 4 hits, one is left over for the buildings, and only
  // InOrder settles that here.
  if (casualties == Casualties::InOrder || hits <= std::ssize(warriors) || fallen.size() == all.size()) {
    co_yield remove(std::move(fallen));
    co_return;
  }
  co_yield remove(warriors);
  // remove() received a copy, so `warriors` still has its full size for this subtraction.
  co_yield Each(takeWithOthers(hits - static_cast<int>(warriors.size())));
}

Steps<ActionPtr> Damage::takeWithOthers(int hits) {
  // Noted before the turn passes to the chooser, so that it can be handed back at the end.
  KavonPlayerEntity& current = *match.CurrentPlayer();
  const auto save = Make<SaveGameAction>(player, KavonPlayerEntity::SaveOptions{.nextPlayer = current.accountID});
  if (casualties == Casualties::TokensFirst) {
    // The partition is stable, so tokens keep their order among themselves, and so do the
    // buildings.
    std::ranges::stable_partition(others, [](Entity* piece) { return PieceType(*piece) == PieceTypes::Token; });
  }
  if (casualties == Casualties::TokensFirst || !choiceMatters(hits)) {
    co_yield remove(firstThatFall(others, hits));
    co_yield save;
    co_return;
  }

  KavonPlayerEntity* claimant = attacker.OverridePickingPlayerForPiecesToRemove(player);
  KavonPlayerEntity& chooser = claimant ? *claimant : player;
  co_yield match.PassToPlayerAction(chooser);
  const auto pick = askForOthers(hits, chooser);
  co_yield pick;
  co_yield remove(pick->targets);
  // Saved while the chooser still has the turn, which is why the save names the next player
  // explicitly.
  co_yield save;
  co_yield match.PassToPlayerAction(current);
}

std::shared_ptr<EntityPicker> Damage::askForOthers(int hits, KavonPlayerEntity& chooser) const {
  std::shared_ptr<EntityPicker> pick;
  if (casualties == Casualties::ChosenByWeight) {
    OrderedMap<Entity*, int> weights;
    for (Entity* piece : others) weights[piece] = weight(*piece);
    // With 3 hits and weights of 2, 2 and 1, the full use of the hits is one piece of 2 and the
    // piece of 1.
    pick = Make<KnapsackSelectedFrom>(weights, hits, KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan, match);
  } else {
    const auto some = Make<SelectedFrom>(others, match);
    // Exactly as many pieces as hits. If each piece weighs 1, there are more pieces than hits,
    // because Take() has already handled the case in which all fall.
    some->min = some->max = hits;
    pick = some;
  }
  pick->Ask(chooser, Prompts::Losses);
  pick->kind = "AssignBattleDamange";
  return pick;
}

// Returns whether it matters which pieces are removed. It doesn't matter if all pieces that can be removed with this
// many hits are of the same kind.
bool Damage::choiceMatters(int hits) const {
  std::set<std::tuple<PieceTypes, BuildingTypes, TokenTypes>> kinds;
  for (const Entity* piece : others) {
    // Pieces that are too heavy don't count as a choice. With 1 hit, a sturdy building and a token
    // leave one kind, so nobody is asked.
    if (weight(*piece) <= hits) kinds.emplace(PieceType(*piece), BuildingType(*piece), TokenType(*piece));
  }
  return kinds.size() > 1;
}

// Returns the pieces that are removed if they take the hits in this order. A piece that takes more hits than are left
// is skipped.
Pieces Damage::firstThatFall(const Pieces& pieces, int hits) const {
  Pieces fallen;
  for (Entity* piece : pieces) {
    // Goes on instead of stopping, so a lighter piece further back can still take the hit that a
    // sturdy building can't.
    if (weight(*piece) > hits) continue;
    hits -= weight(*piece);
    fallen.push_back(piece);
  }
  return fallen;
}

}  // namespace

Steps<ActionPtr> TakeHits(KavonPlayerEntity* player, int hits, Entity* source, Entity* clearing,
                          Casualties casualties) {
  if (hits < 1) co_return;
  // The source must have an owner, and the cast to a reference throws if that owner isn't a
  // KavonPlayerEntity.
  Damage damage(*player, dynamic_cast<KavonPlayerEntity&>(*source->owningPlayer), *clearing, casualties);
  // `damage` lives in the frame of this coroutine, so it outlasts the steps of Take() that refer
  // to it.
  co_yield Each(damage.Take(hits));
}

}  // namespace game
