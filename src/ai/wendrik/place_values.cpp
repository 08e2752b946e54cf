/*
 * Scores a place for the wanderer by adding up what it offers: ruins, a quest, trade, crafting,
 * fights and favor cards. ValueOfBeingIn passes one Value through these steps, and each adds to
 * `all` and, if the player could profit at once, to `now`. ValueOfMoveTo then compares the result
 * with `here`, the value of the pawn's own place. The distances and `here` are computed once in
 * the constructor, so they no longer fit after the pawn moves or its items change.
 */
#include "ai/wendrik/place_values.h"

#include <algorithm>

#include "foundation/util/decimal.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/cards/suits.h"
#include "game/entities/battle_targets.h"
#include "game/entities/kavon_playmat.h"

namespace ai {
namespace {

// Steps of -1 (no such place) and 0 both give 0, which also avoids a division by zero. The
// division rounds down: a weight of 10 at 3 steps gives 3.
int nearness(int weight, int steps) { return steps > 0 ? weight / steps : 0; }

bool holdsValuableItem(KavonPlayerEntity* trader) {
  return std::ranges::any_of(trader->itemArea->Children(), [](const Entity* item) {
    const ItemTypes type = ItemType(*item);
    return type == ItemTypes::Boot || type == ItemTypes::Sword || type == ItemTypes::TeaPot;
  });
}

}  // namespace

// The members are initialized in the order of their declaration. `here` must stay last, because
// its initializer calls ValueOfBeingIn, which already reads `player`, `tuning` and the three
// distances.
PlaceValues::PlaceValues(const WendrikAIProfile& profile)
    : profile(profile),
      stepsToQuest(ClosestLocationWith(profile.Here(), [&](Entity& node) { return profile.QuestIsCompletable(node); })),
      stepsToCraft(ClosestLocationWith(profile.Here(), [&](Entity& node) { return profile.CanCraft(node); })),
      stepsToFight(ClosestLocationWith(profile.Here(), [&](Entity& node) { return profile.WillingToFight(node); })) {}

PlaceValues::Value PlaceValues::ValueOfBeingIn(const KavonBoardNode& location) const {
  Nodes beyond = location.Neighbors();
  // The pawn's own place doesn't count as lying beyond, or a step away would be rewarded for what
  // the pawn could reach by staying.
  std::erase(beyond, &profile.Here());
  const bool canCraft = profile.CanCraft(location);

  Value value;
  addRuins(value, location, beyond);
  // The distance is counted from the pawn, so this term cancels out in ValueOfMoveTo if neither
  // place has a completable quest.
  value.Add(profile.QuestIsCompletable(location) ? tuning.WendrikMoveToQuest
                                                 : nearness(tuning.WendrikMoveCloserToQuest, stepsToQuest));
  addTrade(value, location, beyond);
  value.Add(canCraft ? tuning.WendrikMoveToCraft : nearness(tuning.WendrikMoveCloserToCraft, stepsToCraft));
  value.Add(valueOfFighting(location));
  addFavor(value, location, canCraft);
  value.Add(RoundToInt(profile.ValuableClearingToMoveToScalar(location) * tuning.MoveToValuableLocationBuff), false);
  return value;
}

int PlaceValues::ValueOfMoveTo(const KavonBoardNode& location) const {
  const Value there = ValueOfBeingIn(location);
  // The comparison is strict to leave room for one more spent item: with a refresh amount of 3,
  // two spent items and a boot for this move all come back. The result may be negative here.
  if (std::ssize(player.GetAllExhaustedOrDamagedItems()) < player.GetRefreshAmount()) return there.all - here.all;
  const int cost = tuning.WendrikCostToMove;
  // With a cost of 3, a rise of `now` by 4 and of `all` by 10 gives 7. If `now` rises by only 3,
  // the result is 0.
  return there.now - here.now > cost ? there.all - here.all - cost : 0;
}

// ---- Ruins

bool PlaceValues::hasRivalWithTorch(const KavonBoardNode& location) const {
  return std::ranges::any_of(location.Children(), [&](const Entity* piece) {
    if (PieceType(*piece) != PieceTypes::Pawn) return false;
    const auto* rival = dynamic_cast<const WendrikPlayer*>(piece->owningPlayer);
    return rival && rival != &player && rival->FreshItems(ItemTypes::Torch) > 0;
  });
}

void PlaceValues::addRuins(Value& value, const KavonBoardNode& location, const Nodes& beyond) const {
  if (!profile.CanAddItem() || !profile.HasItem(ItemTypes::Torch)) return;
  const bool torchIsFresh = profile.HasAvailableItem(ItemTypes::Torch);
  // A rival with a fresh torch rules out a ruin beyond entirely, but only halves the value of one
  // at the location itself.
  const auto ruinsBeyond = std::ranges::count_if(beyond, [&](const KavonBoardNode* node) {
    return profile.HasRuinWithPotentialItems(*node) && !hasRivalWithTorch(*node);
  });
  if (profile.HasRuinWithPotentialItems(location)) {
    value.Add(tuning.WendrikMoveToRuin / (torchIsFresh && !hasRivalWithTorch(location) ? 1 : 2), torchIsFresh);
    if (ruinsBeyond == 1) value.Add(1, false);
  } else if (ruinsBeyond > 0) {
    value.Add(tuning.WendrikMoveCloserToRuin / (torchIsFresh ? 1 : 2), torchIsFresh);
  }
}

// ---- Aid for items

// Returns the other players at the location who have crafted items.
std::vector<KavonPlayerEntity*> PlaceValues::tradersAt(const KavonBoardNode& location) const {
  std::vector<KavonPlayerEntity*> traders;
  for (const Entity* piece : OnePieceOfEachFaction(location, {player.faction, Factions::Invalid})) {
    auto* owner = dynamic_cast<KavonPlayerEntity*>(piece->owningPlayer);
    if (owner && !owner->itemArea->Children().empty()) traders.push_back(owner);
  }
  return traders;
}

void PlaceValues::addTrade(Value& value, const KavonBoardNode& location, const Nodes& beyond) const {
  if (!profile.CanAddItem()) return;
  const std::vector<KavonPlayerEntity*> traders = tradersAt(location);
  if (traders.empty()) {
    // Only the best neighbor counts, so several traders nearby don't add up. None of it goes into
    // `now`, because the trade needs another step.
    int best = 0;
    for (const KavonBoardNode* node : beyond) {
      if (tradersAt(*node).empty()) continue;
      best = std::max(best, tuning.WendrikMoveCloserToTrade / (HoldsSuit(*player.hand, Suit(*node)) ? 1 : 2));
    }
    value.Add(best, false);
    return;
  }

  int zone = 0;
  bool meetsFriend = false;
  for (const KavonPlayerEntity* trader : traders) {
    // The highest zone and the friend may belong to different traders. Starting from 0, a negative
    // zone can't lower the worth, which squaring would otherwise turn into a gain.
    zone = std::max(zone, player.GetCurrentRelationshipZone(trader->faction));
    meetsFriend |= !player.IsHostileWith(trader->faction);
  }
  const int worth = (meetsFriend ? tuning.WendrikMoveToFriendlyTrade : tuning.WendrikMoveToTrade) + zone * zone;
  const bool hasCard = HoldsSuit(*player.hand, Suit(location));
  // Without a card of the suit, half the worth remains, rounded up: 7 becomes 4, and only in
  // `all`.
  value.Add(hasCard ? worth : worth - worth / 2, hasCard);
  if (std::ranges::any_of(traders, holdsValuableItem)) value.Add(tuning.WendrikMoveTowardValuableItem, hasCard);
}

// ---- Harm

int PlaceValues::valueOfFighting(const KavonBoardNode& location) const {
  int infamy = 0;
  for (const Entity* piece : OnePieceOfEachFaction(location, {player.faction, Factions::Invalid})) {
    const Factions faction = Faction(*piece);
    if (PieceType(*piece) != PieceTypes::Warrior || !player.IsHostileWith(faction)) continue;
    // One hostile faction with too many warriors decides the result, whatever the others would
    // bring. Three warriors against two undamaged swords are avoided, two aren't.
    if (EnemyWarriors(location, faction) > player.UndamagedSwords()) return -tuning.WendrikMoveToAvoid;
    infamy = std::max(infamy, profile.ExpectedInfamy(faction, location));
  }
  if (profile.WillingToFight(location)) return infamy * tuning.WendrikMoveToFight;
  // The value falls with the square of the distance, faster than in nearness: a weight of 18 gives
  // 18 at one step, 4 at two and 2 at three.
  return stepsToFight > 0 ? tuning.WendrikMoveToFight / (stepsToFight * stepsToFight) : 0;
}

void PlaceValues::addFavor(Value& value, const KavonBoardNode& location, bool canCraft) const {
  // A card in the hand takes precedence over one in the discard pile, so the two bonuses never add
  // up.
  if (profile.UsableFavorCardIn(*player.hand, Suit(location))) {
    value.Add(tuning.WendrikMoveToUseFavorCard, canCraft);
  } else if (profile.UsableFavorCardIn(*profile.kavonPlaymat.discard, Suit(location))) {
    value.Add(tuning.WendrikMoveToGrabFavorCard, canCraft);
  }
}

}  // namespace ai
