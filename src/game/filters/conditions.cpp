/*
 * Builds the yes-or-no tests that decide whether a filter applies at a given moment. The functions
 * return closures that look at pieces, cards or items again on each call, so a condition follows
 * the match without being rebuilt. The closures refer to the match, a player, a pile or the
 * filtering object itself, so these have to outlive the condition. A missing player is handled in
 * two ways: `ofOstrel` and the tests of the human or AI player answer false, while `seatOf` throws
 * as soon as the condition is built.
 */
#include <algorithm>
#include <stdexcept>
#include <utility>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/selection_filtering.h"
#include "game/match/kavon_match.h"

// The conditions that determine when a filter applies. A filter restricts or makes the player's choice.
namespace game {
namespace {

using Filtering = KavonPlayerSelectionFiltering;

int count(const std::vector<Entity*>& entities, const EntityFilter& counts) {
  return static_cast<int>(std::ranges::count_if(entities, [&](const Entity* entity) { return counts(*entity); }));
}

// Looks only at the direct children of each node, so a piece that lies inside another piece isn't
// counted.
int countOnBoard(const KavonMatch& match, const EntityFilter& counts) {
  int sum = 0;
  for (const KavonBoardNode* node : match.playmat->board->nodes) sum += count(node->Children(), counts);
  return sum;
}

// Keeps a reference to the area but owns the filter, because the closure outlives this call.
Condition holds(const Entity& area, EntityFilter wanted) {
  return [&area, wanted = std::move(wanted)] { return count(area.Children(), wanted) > 0; };
}

// Runs while a condition is being built, so a faction that isn't seated, or is seated with another
// player class, fails there and not in the middle of a question.
template <class Seat>
Seat& seatOf(const KavonMatch& match, Factions faction) {
  if (auto* seat = dynamic_cast<Seat*>(match.GetPlayerForFaction(faction))) return *seat;
  throw std::logic_error("A filter asks for " + EnumUtil::ToString(faction) + ", which doesn't play");
}

// Looks the player up on each call. Without such a player the test isn't run and the answer is
// false.
Condition ofOstrel(const KavonMatch& match, std::function<bool(OstrelBryxPlayer&)> test) {
  return [&match, test = std::move(test)] {
    auto* player = match.GetPlayerOfType<OstrelBryxPlayer>();
    return player && test(*player);
  };
}

}  // namespace

// ---- The board

Condition Filtering::AtLeastRound(int turn) const {
  // Despite the name, this compares turns, which are numbered from 0 across all players: with 3 it
  // holds from the fourth turn on.
  return [this, turn] { return match.playmat->OnTurn() >= turn; };
}

// The count must be exact and includes every faction. For an amount of 3, two warriors of one
// faction and one of another are enough, but a fourth warrior ends it.
Condition Filtering::WarriorsAt(int amount, int zone) const {
  return [this, amount, zone] {
    return countOnBoard(match, And(SelectWarriorAtZone(zone), SelectPiece(PieceTypes::Warrior))) == amount;
  };
}

// Compares for equality, not for a minimum. With a count of 1, two such buildings give false, or
// true if inverted.
Condition Filtering::BuildingExists(BuildingTypes type, bool invert, int count) const {
  const auto isOne = [type](const Entity& piece) { return BuildingType(piece) == type; };
  return [this, isOne, invert, count] { return (countOnBoard(match, isOne) == count) != invert; };
}

Condition Filtering::TokenExists(TokenTypes type, bool invert, int count) const {
  const auto isOne = [type](const Entity& piece) { return TokenType(piece) == type; };
  return [this, isOne, invert, count] { return (countOnBoard(match, isOne) == count) != invert; };
}

// ---- Any player

Condition Filtering::CardInHand(const ArchetypeID& card, const KavonPlayerEntity& player) {
  // The hand is looked up once, here, and its cards on each call. CardsInHandCount looks up both
  // on each call.
  return holds(*player.hand, SelectArchetype(card));
}

Condition Filtering::CardsInHandCount(EntityFilter counts, std::function<bool(int)> test,
                                      const KavonPlayerEntity& player) {
  return [counts = std::move(counts), test = std::move(test), &player] {
    return test(count(player.hand->Children(), counts));
  };
}

Condition Filtering::HasService(EbblingService service, const KavonPlayerEntity& player) {
  return [service, &player] { return std::ranges::count(BoughtEbblingServices(player), service) > 0; };
}

// Asks only the first AI player in the order of `players`. Without one, the condition is false.
Condition Filtering::OpponentHasRestriction(std::string step) const {
  return [this, step = std::move(step)] {
    const auto opponent = std::ranges::find_if(match.players, &KavonPlayerEntity::IsAI);
    return opponent != match.players.end() && !(*opponent)->NotDisabled(step);
  };
}

Condition Filtering::PlayerHasRestriction(std::string step, bool invert) const {
  return [this, step = std::move(step), invert] {
    const KavonPlayerEntity* person = match.GetHumanPlayer();
    // Not inverted, this holds while the step is disabled; inverted, while it is enabled. Without
    // a human player it is false either way.
    return person && person->NotDisabled(step) == invert;
  };
}

// The target need not be a warrior itself: it is enough that a warrior of another faction than the
// attacker's stands beside it under the same parent.
Entity* Filtering::firstTargetAmongWarriors(KavonPlayerEntity& attacker) {
  const auto isEnemyWarrior = And(SelectPiece(PieceTypes::Warrior), std::not_fn(SelectFaction(attacker.faction)));
  for (Entity* target : attacker.GetTargetsToBattle()) {
    if (count(target->Parent()->Children(), isEnemyWarrior) > 0) return target;
  }
  return nullptr;
}

// Also makes sure that there is a human player, which BattleAgainstWarrior relies on if it is
// given no attacker.
Condition Filtering::CanBattleAgainstWarrior() const {
  return [this] {
    KavonPlayerEntity* person = match.GetHumanPlayer();
    return person && firstTargetAmongWarriors(*person);
  };
}

// ---- The industrial faction

Condition Filtering::HasMoreThanActions(int amount) const {
  return ofOstrel(match, [amount](OstrelBryxPlayer& player) { return player.RemainingActions() > amount; });
}

Condition Filtering::HasRemainingActions(int amount) const {
  return ofOstrel(match, [amount](OstrelBryxPlayer& player) { return player.RemainingActions() == amount; });
}

// Also holds if there is no Ostrel player, since the inner condition is false then.
Condition Filtering::NoMoreActions() const { return Not(HasMoreThanActions(0)); }

Condition Filtering::CanBuild(BuildingTypes type) const {
  return ofOstrel(match, [type](OstrelBryxPlayer& player) { return !player.ValidBuildLocationsForType(type).empty(); });
}

Condition Filtering::CanRecruit() const {
  return ofOstrel(
      match, [](OstrelBryxPlayer& player) { return !player.GetAttributeValue(KavonAttributes::HasRecruited, false); });
}

// ---- The other factions

Condition Filtering::SkerraCardNotExhausted(const ArchetypeID& card, DecreeTypes column,
                                            const SkerraDynastiesPlayer& player) {
  // The pile is chosen once, when the condition is built. A column without a pile of its own falls
  // back to the recruit pile.
  const KavonPlayArea* pile = player.DecreePileForDecreeType(column);
  return holds(pile ? *pile : *player.recruitDecree, And(SelectArchetype(card), std::not_fn(IsExhausted)));
}

Condition Filtering::CardInSupporters(const ArchetypeID& card, const FenlowAlliancePlayer& alliance) {
  return holds(*alliance.supporters, SelectArchetype(card));
}

Condition Filtering::AcolyteCount(std::function<bool(int)> test, const VessaCultPlayer& cult) {
  return [test = std::move(test), &cult] { return test(static_cast<int>(cult.acolytes->Children().size())); };
}

Condition Filtering::CanExhaustItem(ItemTypes type) const {
  auto& wanderer = seatOf<WendrikPlayer>(match, Factions::Wendrik);
  return [&wanderer, type] { return wanderer.FreshItems(type) > 0; };
}

// Counts what could be refreshed, so it also holds if the wanderer has no item of this type.
Condition Filtering::NoExhaustedItem(ItemTypes type, Factions faction) const {
  auto& wanderer = seatOf<WendrikPlayer>(match, faction);
  return [&wanderer, type] { return count(wanderer.GetRefreshOptions(), SelectItem(type)) == 0; };
}

Condition Filtering::EbblingHasFunds(int amount) const {
  auto& trader = seatOf<EbblingCompanyPlayer>(match, Factions::EbblingCompany);
  // `std::ssize` gives a signed size, which compares with the int without a sign mismatch.
  return [&trader, amount] { return std::ssize(trader.funds->Children()) == amount; };
}

}  // namespace game
