/*
 * Judges what a wanderer can do with its items and turns that into scores for taking, disabling,
 * refreshing and repairing them, and for crafting and paying with them. The first group of methods
 * answers yes-or-no questions about ruins, quests, hammers and the special ability. The second
 * group derives the scores from those answers, so a changed condition affects several scores at
 * once. Favor cards run through the whole: with one in hand and enough hammers, hammers gain value
 * and other crafting loses it.
 */
#include <algorithm>

#include "ai/wendrik/wendrik_ai_profile.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/ruins.h"

// What a wanderer could do with its items, and what each is therefore worth.
namespace ai {
namespace {

using enum ItemTypes;

constexpr int hammersForFavor = 3;
// A favor card that removes more pieces than this is crafted before any other card, except a card that wins the match.
constexpr int targetsOfGoodFavor = 4;
constexpr int scoreOfGoodFavor = 150;
// Most matches are over after a third of this.
constexpr int turnsOfALongMatch = 200;

bool isFavor(const Entity& card) { return CraftingType(card) == CraftingTypes::Favor; }

// Includes exhausted hammers. OnlyUsefulCard() subtracts the fresh ones from this number to find
// how many are exhausted.
int hammersOf(const WendrikPlayer& player) {
  return static_cast<int>(
      std::ranges::count(player.DamageableItems(), Hammer, [](const Entity* item) { return ItemType(*item); }));
}

// Counts every piece of another faction in the clearings of the suit. Pieces without a faction are
// left out.
int targetsForFavor(Suits suit, const KavonPlayerEntity& player) {
  int targets = 0;
  for (const KavonBoardNode* node : player.match.playmat->board->nodes) {
    if (Suit(*node) != suit) continue;
    for (const Entity* piece : node->Children()) {
      targets += Faction(*piece) != player.faction && Faction(*piece) != Factions::Invalid;
    }
  }
  return targets;
}

// Returns whether there would surely be room for another item if one of the sacks were exhausted.
bool canTapSack(const WendrikPlayer& player) {
  // There is room for 6 items and 2 more for each fresh sack, of which one is taken away here.
  // With 2 fresh sacks the limit is 8, so 7 items pass and 8 don't. Without any fresh sack, max()
  // keeps the limit at 6.
  return std::ssize(player.AllItems()) < 6 + 2 * std::max(0, player.FreshItems(Sack) - 1);
}

}  // namespace

// Looks the clearing up on each call, so the result follows the pawn when it moves.
KavonBoardNode& WendrikAIProfile::Here() const { return ClearingOf(*player.Wendrik()); }

// ---- What it could do

bool WendrikAIProfile::HasItem(ItemTypes type) const {
  return std::ranges::any_of(player.AllItems(), [&](const Entity* item) { return ItemType(*item) == type; });
}

bool WendrikAIProfile::HasRuinWithPotentialItems(const Entity& location) const {
  const Entity* ruin = RuinIn(location);
  if (!ruin) return false;
  const Pieces items = ItemsToFind(*ruin);
  // During the setup, an empty ruin counts as well, because the wanderer chooses its forest before the ruins are
  // filled.
  if (items.empty() && kavonPlaymat.GetAttributeValue(KavonAttributes::Phase) != Phases::Setup) return false;
  // A ruin that the player hasn't looked into counts without a closer check. Once it has been
  // seen, at least one of its items must be one that the player may take.
  return !std::ranges::count(ruin->GetAttributeValue(KavonAttributes::ContentsSeenByPlayers, {}), player.entityID) ||
         std::ranges::any_of(items, [&](const Entity* item) { return MayTakeFromRuin(player, *item); });
}

bool WendrikAIProfile::CanExploreRuin(const Entity& location) const {
  return HasRuinWithPotentialItems(location) && HasAvailableItem(Torch);
}

// Doesn't ask for a torch, since the answer is used to rate the torch. A neighboring ruin counts
// only if there are enough fresh boots to get there, which is two for a hostile clearing.
bool WendrikAIProfile::Explorable() const {
  return HasRuinWithPotentialItems(Here()) || std::ranges::any_of(Here().Neighbors(), [&](const KavonBoardNode* next) {
           return HasRuinWithPotentialItems(*next) &&
                  player.FreshItems(Boot) >= (player.IsHostileClearing(*next) ? 2 : 1);
         });
}

bool WendrikAIProfile::QuestIsCompletable(const Entity& location) const {
  return !player.GetAvailableQuestsToComplete(&location).empty();
}

// `extraHammers` allows the question of what could be crafted if more hammers were ready, as
// itemSpecificRefreshAmount() asks with 1.
bool WendrikAIProfile::CanCraft(const Entity& location, int extraHammers) const {
  return std::ranges::any_of(player.hand->Children(), [&](const Entity* card) {
    return player.CanCardBeCrafted(*card, &location, extraHammers);
  });
}

// An archetype without a case here gets false. Only the last case checks the torch itself, so a
// true result for the others doesn't mean that one is available.
bool WendrikAIProfile::CanUseSpecial() const {
  if (is(archetypes::SalvagerArchetype)) return !player.GetCardsForSalvage().empty();
  if (is(archetypes::PilfererArchetype)) return CanStealInPawnLocation(player);
  if (is(archetypes::MenderArchetype)) return player.GetAllDamagedItems().size() > 1;
  return is(archetypes::AgitatorArchetype) && HasAvailableItem(Torch) && Here().IsClearing() &&
         !player.GetPlayersToAid().empty();
}

// A mender with a torch and at most 3 damaged items can do without the forest.
bool WendrikAIProfile::ShouldUseForestToRepairItems() const {
  return !is(archetypes::MenderArchetype) || player.GetAllDamagedItems().size() > 3 || !HasAvailableItem(Torch);
}

bool WendrikAIProfile::EnoughHammersForFavorCard() const { return hammersOf(player) >= hammersForFavor; }

bool WendrikAIProfile::IsLongMatch() const { return kavonPlaymat.OnTurn() >= turnsOfALongMatch; }

// Checks the cards against every clearing, as if all exhausted hammers were refreshed. Returns
// null both if no card is useful and if several are.
const Entity* WendrikAIProfile::OnlyUsefulCard() const {
  const int exhausted = hammersOf(player) - player.FreshItems(Hammer);
  Pieces cards = player.hand->Children();
  std::erase_if(cards, [&](const Entity* card) {
    return std::ranges::none_of(kavonPlaymat.board->nodes, [&](const KavonBoardNode* clearing) {
      return player.CanCardBeCrafted(*card, clearing, exhausted);
    });
  });
  return cards.size() == 1 ? cards.front() : nullptr;
}

// Without a suit, any favor card fits. The answer is no for every pile as long as the hammers are
// too few.
bool WendrikAIProfile::UsableFavorCardIn(const Entity& pile, std::optional<Suits> suit) const {
  const auto fits = [&](const Entity* card) { return isFavor(*card) && (!suit || Suit(*card) == suit); };
  return EnoughHammersForFavorCard() && std::ranges::any_of(pile.Children(), fits);
}

// ---- What items are worth

int WendrikAIProfile::ScoreToTakeItem(ItemTypes type) const {
  // Must come before the check for room, because a sack is wanted most when there is little. With
  // fewer than 2 open slots, it beats all other items.
  if (type == Sack) return player.OpenItemSlots() < 2 ? 100 : 50;
  if (!CanAddItem()) return 0;
  switch (type) {
    case Hammer:
      return is(archetypes::SalvagerArchetype) ? 92 : 70;
    case TeaPot:
      return 91;
    case Crossbow:
      return 90;
    case Sword:
      return 80;
    default:
      return 1;
  }
}

int WendrikAIProfile::ScoreToDisableItem(ItemTypes type) {
  // With more than two fresh items of a type, losing one hardly matters. Sacks and hammers are
  // excepted, because their number decides the room for items and what can be crafted.
  if (type != Sack && type != Hammer && player.FreshItems(type) > 2) return 0;
  const auto isEnemy = [&](const Entity* piece) { return player.IsHostileWith(Faction(*piece)); };
  switch (type) {
    case Sack:
      return canTapSack(player) ? 1 : 4;
    case Hammer:
      // Being unable to craft here is checked first, so a favor card raises the score to 5 only if
      // some card can be crafted.
      return !CanCraft(Here()) ? 3 : UsableFavorCardIn(*player.hand) ? 5 : 4;
    case Sword:
      return std::ranges::any_of(Here().Children(), isEnemy) ? 1 : 0;
    case Torch:
      return Explorable() ? 3 : CanUseSpecial() ? 2 : 1;
    case GoldStack:
      return 0;
    default:
      return 1;
  }
}

// Each step can only raise the amount. A sword starts at 1, a quest that asks for it makes it 2,
// and for a mender it becomes 3.
int WendrikAIProfile::GetRefreshAmount(ItemTypes type) const {
  int amount = itemSpecificRefreshAmount(type);
  const auto asksForIt = [&](const Entity* quest) { return std::ranges::count(ItemList(*quest), type) > 0; };
  if (std::ranges::any_of(kavonPlaymat.availableQuests->Children(), asksForIt)) {
    amount = std::max(amount, is(archetypes::SalvagerArchetype) ? 4 : 2);
  }
  const bool isWeapon = type == Sword || type == Crossbow;
  return std::max(amount, isWeapon && is(archetypes::MenderArchetype) ? 3 : 1);
}

int WendrikAIProfile::itemSpecificRefreshAmount(ItemTypes type) const {
  switch (type) {
    case Sack:
      // The fewer slots are open, the more a sack is worth: 3 with none open, 2 with two, and 1
      // from three on.
      return std::clamp(4 - player.OpenItemSlots(), 1, 3);
    case Hammer:
      if (UsableFavorCardIn(*player.hand)) return 5;
      // One more hammer that makes a card craftable here is worth 3. Otherwise it depends on how
      // many items are damaged.
      return CanCraft(Here(), 1) ? 3 : player.GetAllDamagedItems().size() < 2 ? 1 : 2;
    case TeaPot:
      // Half of the exhausted or damaged items, rounded up: 5 items give 3.
      return static_cast<int>(player.GetAllExhaustedOrDamagedItems().size() + 1) / 2;
    case Torch:
      return Explorable() ? 4 : CanUseSpecial() ? 2 : 1;
    case GoldStack:
      return player.hand->Children().size() < 2 ? 2 : 1;
    default:
      return 1;
  }
}

// If the player has a favor card and enough hammers for it, all cards except good favor cards score less than usual, to
// save hammers.
int WendrikAIProfile::GetCraftScore(const Entity& card) {
  if (IsLongMatch() && isFavor(card) && targetsForFavor(Suit(card), player) == 0) return 0;
  const int usual = AIProfile::GetCraftScore(card);
  if (!UsableFavorCardIn(*player.hand)) return usual;
  // Favor cards with few targets are reduced as well. A usual score of 10 becomes 20 / 3, which is
  // cut to 6.
  return isFavor(card) && targetsForFavor(Suit(card), player) > targetsOfGoodFavor ? scoreOfGoodFavor : 2 * usual / 3;
}

// Good relationships count as progress. A hostile faction counts as much as a friendly one, because battles against it
// bring as many points.
int WendrikAIProfile::FactionSpecificProgressTowardsVictory() {
  int zones = 0;
  for (const KavonPlayerEntity* other : kavonMatch.players) {
    const int zone = player.GetCurrentRelationshipZone(other->faction);
    zones += zone == WendrikPlayer::HostileZone ? 2 : zone;
  }
  // An average over the number of players, rounded down: a sum of 7 among 4 players gives 1.
  const int relationships = zones / static_cast<int>(kavonMatch.players.size());
  // Two items beyond the first four count as one point, so 9 items give 2.
  const int items = (static_cast<int>(player.AllItems().size()) - 4) / 2;
  // Only the suit with the most completed quests counts, not the total.
  const int quests = std::max({player.CompletedQuests(Suits::Fox), player.CompletedQuests(Suits::Mouse),
                               player.CompletedQuests(Suits::Rabbit)});
  return relationships + items + quests - 1;
}

AIProfile::ServiceCurrency WendrikAIProfile::EbblingServiceCurrencyInfo() {
  struct Payment {
    // The position in the list of unexhausted items, taken before the sorting below changes the
    // order.
    int number;
    int score;
  };
  std::vector<Payment> payments;
  for (const Entity* item : player.GetAllUnexhaustedItems()) {
    payments.push_back({static_cast<int>(payments.size()), ScoreToDisableItem(ItemType(*item))});
  }
  // The items that are missed least are paid first. Items with equal scores keep their order.
  std::ranges::stable_sort(payments, {}, &Payment::score);

  const int slack = player.GetRefreshAmount() - static_cast<int>(player.GetRefreshOptions().size());
  // The captures must be copies, because the function is returned and outlives these local
  // variables.
  const auto costOf = [payments, slack](int price) {
    int cost = 0;
    for (int paid = 0; paid < price && paid < std::ssize(payments); ++paid) {
      // Each item costs 4, and its score is added only if its number exceeds the price minus the
      // slack. With a price of 2 and no slack, item 3 with score 1 costs 5, and item 1 costs 4.
      cost += 4 + (price - slack < payments[paid].number ? payments[paid].score : 0);
    }
    return cost;
  };
  return {static_cast<int>(payments.size()), costOf};
}

// ---- For the abilities

int WendrikAIProfile::ExploreRank(const Entity& clearing) { return HasRuinWithPotentialItems(clearing) ? 20 : -1; }

// Of two items of the same type, the exhausted one ranks one lower.
int WendrikAIProfile::RepairRank(const Entity& item) { return GetRefreshAmount(ItemType(item)) - IsExhausted(item); }

int WendrikAIProfile::SalvageRank(const Entity& card) {
  const int value = CardValue(card);
  if (!UsableFavorCardIn(*kavonPlaymat.discard)) return value;
  // With a favor card in the discard pile and enough hammers to use it, other cards hardly count:
  // a value of 30 drops to 3, while a favor card gains 50.
  return isFavor(card) ? value + 50 : value / 10;
}

}  // namespace ai
