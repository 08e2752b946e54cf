/*
 * Answers which cards and plays the decree allows, mostly as target maps, whose key is the entity
 * to select and whose value is the steps that follow. In birdsong, hand cards are offered to the
 * columns, cards assigned this turn can be taken back, and cards that nothing would fit are
 * singled out. In daylight, GetNextAvailableDecree() finds the column to resolve, and
 * GetDecreeSelections() pairs its plays with cards that aren't exhausted, by suit. SuitOfPlay()
 * lets clearings and pieces be compared with cards in the same way.
 */
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/actions/cost_action.h"
#include "engine/undo/undo_ability.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/match/kavon_match.h"
#include "game/pickers/game_pickers.h"
#include "game/turn/ability_loops.h"

// Finds out what the player may do with the cards of the decree. Nothing in this file changes the match.
namespace game {
namespace {

TargetMap::mapped_type chooseOne(const std::vector<Entity*>& targets, std::string kind, bool forced) {
  const auto step = ChooseExactly(1, targets, std::move(kind));
  step->forced = forced;
  return {step};
}

// Returns what a card that was just added to `column` could act on when it is resolved. For a move this includes the
// roosts, because warriors may have been recruited there by then.
std::vector<Entity*> prospects(SkerraDynastiesPlayer& player, DecreeTypes column) {
  const std::vector<Entity*> roosts = player.GetActiveBuildings(BuildingTypes::Roost);
  if (column == DecreeTypes::Recruit) return roosts;
  std::vector<Entity*> plays = player.GetAvailablePlaysForDecree(column);
  // A roost may share its clearing with another play. That does no harm, because the caller only
  // asks whether any of them fits.
  if (column == DecreeTypes::Move) std::ranges::copy(roosts, std::back_inserter(plays));
  return plays;
}

}  // namespace

// Only the first entry of the area's list counts. An area without a list, or with an empty one,
// gives Invalid.
DecreeTypes ColumnOf(const Entity& area) {
  const auto columns = area.GetAttributeValue(KavonAttributes::DecreeList);
  return columns && !columns->empty() ? columns->front() : DecreeTypes::Invalid;
}

// Plays can be clearings, as for recruiting, or pieces, as for moving. A piece takes the suit of
// the clearing it is in, and anything else is asked for its own suit.
Suits SuitOfPlay(const Entity& play) { return Suit(PieceType(play) == PieceTypes::Invalid ? play : *play.Parent()); }

std::string FancySuitStr(Suits suit) {
  return suit == Suits::Invalid ? "" : fmt::format("<sprite name=\"Clearing{}\">", EnumUtil::ToString(suit));
}

// Returns nullptr for a value that isn't a column. GetAvailableCardsFromDecree() turns that into
// an exception.
KavonPlayArea* SkerraDynastiesPlayer::DecreePileForDecreeType(DecreeTypes column) const {
  switch (column) {
    case DecreeTypes::Recruit:
      return recruitDecree;
    case DecreeTypes::Move:
      return moveDecree;
    case DecreeTypes::Battle:
      return battleDecree;
    case DecreeTypes::Build:
      return buildDecree;
    default:
      return nullptr;
  }
}

std::vector<Entity*> SkerraDynastiesPlayer::DecreeCards() {
  std::vector<Entity*> cards;
  for (DecreeTypes column : Columns) {
    // The pile isn't checked for nullptr, so `Columns` may only hold the four types that have one.
    std::ranges::copy(DecreePileForDecreeType(column)->Children(), std::back_inserter(cards));
  }
  return cards;
}

// ---- Birdsong

std::vector<Entity*> SkerraDynastiesPlayer::AssignedThisTurn() const {
  return AsEntities(GetAttributeValue(KavonAttributes::DecreesAssignedThisTurn, {}), match);
}

bool SkerraDynastiesPlayer::HasAssignedDecreeBirdCard() const {
  return std::ranges::any_of(AssignedThisTurn(), [](Entity* card) { return Suit(*card) == Suits::Bird; });
}

TargetMap SkerraDynastiesPlayer::GetDecreeAssignments(bool forced) const {
  const auto column =
      chooseOne({moveDecree, recruitDecree, battleDecree, buildDecree}, SkerraPrompts::AddToColumnKind, forced);
  // Only one bird card can be assigned each turn. After that, a hand with nothing but bird cards
  // gives an empty offer.
  const bool mayAddBird = !HasAssignedDecreeBirdCard();
  TargetMap offer;
  for (const Entity* card : hand->Children()) {
    if (mayAddBird || Suit(*card) != Suits::Bird) offer[card->entityID] = column;
  }
  return offer;
}

TargetMap SkerraDynastiesPlayer::GetDecreeCancellations() const {
  OrderedMap<const Entity*, const Entity*> lastOfColumn;
  // Later cards overwrite earlier ones, so only the last card of each column can be taken back. If
  // A and B were added to one column and then C to another, B and C are offered.
  for (const Entity* card : AssignedThisTurn()) lastOfColumn[card->Parent()] = card;

  const auto backToHand = chooseOne({hand}, "SkerraDecreeUndo", /*forced=*/false);
  TargetMap offer;
  for (const auto& [column, card] : lastOfColumn) offer[card->entityID] = backToHand;
  return offer;
}

// The result has at most one entry, the last assigned card under its column. Earlier cards of this
// turn aren't included.
SkerraDynastiesPlayer::CardsByColumn SkerraDynastiesPlayer::GroupedAssignedThisTurn() const {
  const std::vector<Entity*> assigned = AssignedThisTurn();
  if (assigned.empty()) return {};
  return {{ColumnOf(*assigned.back()->Parent()), {assigned.back()}}};
}

SkerraDynastiesPlayer::CardsByColumn SkerraDynastiesPlayer::GetBadDecreeAssignments(const CardsByColumn& assignments) {
  CardsByColumn bad;
  for (const auto& [column, cards] : assignments) {
    const std::vector<Entity*> plays = prospects(*this, column);
    // bad[column] creates an entry even if all cards fit. So callers must look at the lists and
    // not just check whether the map is empty. If a column has no plays at all, all of its cards
    // are bad.
    std::ranges::copy_if(cards, std::back_inserter(bad[column]), [&](Entity* card) {
      return std::ranges::none_of(plays, [&](Entity* play) { return FitsSuit(Suit(*card), SuitOfPlay(*play)); });
    });
  }
  return bad;
}

// ---- Daylight

DecreeTypes SkerraDynastiesPlayer::GetNextAvailableDecree() const {
  // The order of `Columns` decides. A column is passed over once it is empty or all its cards are
  // exhausted.
  for (DecreeTypes column : Columns) {
    if (!GetAvailableCardsFromDecree(column).empty()) return column;
  }
  return DecreeTypes::Invalid;
}

std::vector<Entity*> SkerraDynastiesPlayer::GetAvailableCardsFromDecree(DecreeTypes column) const {
  const KavonPlayArea* pile = DecreePileForDecreeType(column);
  if (!pile) throw std::invalid_argument("The decree has no column " + EnumUtil::ToString(column));
  // Works on a copy, so the pile keeps its exhausted cards.
  std::vector<Entity*> cards = pile->Children();
  std::erase_if(cards, [](Entity* card) { return IsExhausted(*card); });
  return cards;
}

std::vector<Entity*> SkerraDynastiesPlayer::GetCardsFromDecreeValidForSuit(DecreeTypes column, Suits suit) const {
  std::vector<Entity*> cards = GetAvailableCardsFromDecree(column);
  std::erase_if(cards, [&](Entity* card) { return !FitsSuit(Suit(*card), suit); });
  return cards;
}

// The kind of entity depends on the column, for example warriors for a move but clearings for
// building. Callers that need the suit should use SuitOfPlay().
std::vector<Entity*> SkerraDynastiesPlayer::GetAvailablePlaysForDecree(DecreeTypes column) {
  switch (column) {
    case DecreeTypes::Recruit:
      return GetPossibleRecruitNodes();
    case DecreeTypes::Move: {
      std::vector<Entity*> warriors = GetNodeToMoveFromWarriors();
      // Leaves out warriors that have nowhere to go, so that no card is offered for a move that
      // can't be made.
      std::erase_if(warriors, [this](const Entity* warrior) {
        return GetNodesToMoveTo(dynamic_cast<KavonBoardNode&>(*warrior->Parent()), /*bonusBoots=*/0).empty();
      });
      return warriors;
    }
    case DecreeTypes::Battle:
      return GetTargetsToBattle();
    case DecreeTypes::Build:
      return GetPossibleBuildNodes();
    default:
      return {};
  }
}

TargetMap SkerraDynastiesPlayer::GetDecreeSelections(DecreeTypes column) {
  TargetMap offer;
  for (const Entity* play : GetAvailablePlaysForDecree(column)) {
    const std::vector<Entity*> cards = GetCardsFromDecreeValidForSuit(column, SuitOfPlay(*play));
    // A play without a fitting card is left out. If the map is empty, nothing in this column can
    // be resolved now, even if cards are left in it.
    if (!cards.empty()) offer[play->entityID] = chooseOne(cards, "SkerraExhaustDecreeCard", /*forced=*/true);
  }
  return offer;
}

TargetMap SkerraDynastiesPlayer::GetDaylightAbilities(Context& context) {
  TargetMap offer;
  // To use an ability of a card, the player selects the card itself.
  const auto offerCards = [&](const Entity& area, AbilityTypes type) {
    for (AbilityDefinition* ability : CardAbilities(*this, area, type, context)) {
      // The card is two levels above its ability. try_emplace() doesn't replace an existing entry,
      // so a second ability of the same card is noticed instead of hiding the first.
      if (!offer.try_emplace(ability->Parent()->Parent()->entityID, ability->Targets(context)).second) {
        throw std::logic_error("A card has two daylight abilities: " + ability->ToString());
      }
    }
  };
  offerCards(*hand, AbilityTypes::DaylightHandActivated);
  offerCards(*persistentArea, AbilityTypes::DaylightActivated);

  for (Entity* child : abilities->Children()) {
    auto* ability = dynamic_cast<KavonAbilityDefinition*>(child);
    if (!ability || !ability->Cost(context)->CanBePaid(context)) continue;
    // These abilities don't belong to a card and are offered under their own ID. One that can be
    // paid for but has no steps is left out.
    if (auto steps = ability->Targets(context); !steps.empty()) offer[ability->entityID] = std::move(steps);
  }
  match.playmat->undo->AddUndoToSelection(offer, this);
  return offer;
}

}  // namespace game
