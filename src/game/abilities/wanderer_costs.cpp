/*
 * Checks and pays the costs of a wanderer's actions, which depend on fresh items or on what stands
 * with the pawn. The conditions are functions that receive the player as an argument, and those
 * about the pawn's location share standsWithPawn(). ExhaustItem is the cost here that changes the
 * match: it picks one fresh item and exhausts it.
 */
#include <algorithm>
#include <array>

#include "game/abilities/costs.h"
#include "game/board/kavon_board.h"
#include "game/cards/exhaust.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"
#include "runtime/log.h"

// The costs that need a wanderer.
namespace game {
namespace {

// Throws std::bad_cast for a player of another class, so the costs that use this must only be
// checked for a wanderer.
WendrikPlayer& asWanderer(KavonPlayerEntity& player) { return dynamic_cast<WendrikPlayer&>(player); }

// The piece has to belong to a faction as well: a building whose faction is Invalid doesn't count.
bool canBeAttacked(const Entity& piece) {
  constexpr std::array types = {PieceTypes::Warrior, PieceTypes::Building, PieceTypes::Token, PieceTypes::Pawn};
  return Faction(piece) != Factions::Invalid && std::ranges::count(types, PieceType(piece)) > 0;
}

// Whether the condition holds for something that stands with the pawn.
bool standsWithPawn(const IWendrikPlayerProperties& wanderer, const std::function<bool(const Entity&)>& condition) {
  // The pawn must exist and have a parent, since both are dereferenced. The pawn is among the
  // children of that parent and has to be skipped, or a lone pawn would satisfy canBeAttacked().
  const Entity* pawn = wanderer.Wendrik();
  return std::ranges::any_of(pawn->Parent()->Children(),
                             [&](const Entity* piece) { return piece != pawn && condition(*piece); });
}

}  // namespace

// Only checks for a fresh item and spends nothing.
CostPtr ItemExistsToExhaust(ItemTypes type, KavonMatch& match) {
  return PlayerCondition([type](KavonPlayerEntity& player) { return asWanderer(player).FreshItems(type) > 0; }, match);
}

ExhaustItem::ExhaustItem(ItemTypes type, KavonMatch& match) : CostAction(match), match(match), type(type) {}

bool ExhaustItem::CanBePaid(const Context&) const { return asWanderer(*match.CurrentPlayer()).FreshItems(type) > 0; }

Steps<ActionPtr> ExhaustItem::execute() {
  WendrikPlayer& wanderer = asWanderer(*match.CurrentPlayer());
  std::vector<Entity*> items = wanderer.GetAllUnexhaustedItems();
  std::erase_if(items, [&](const Entity* fresh) { return ItemType(*fresh) != type; });
  if (items.empty()) {
    // Nothing has been yielded at this point, so the match stays unchanged and `item` isn't set.
    LogError("No items of type {} exist for Wendrik to exhaust!", EnumUtil::ToString(type));
    co_return;
  }
  // Prefers an item in the satchel. If the first of two fresh boots lies elsewhere and the second
  // in the satchel, the second is taken; if neither is in the satchel, the first is.
  const auto inSatchel = std::ranges::find(items, wanderer.satchel, &Entity::Parent);
  item = inSatchel == items.end() ? items.front() : *inSatchel;

  co_yield Make<Exhaust>(*item);
  for (const ActionPtr& step : LeaveTrack(&wanderer, item)) co_yield step;
  co_yield wanderer.GetHUDItemVFXAction(*item, "ExhaustItem");
}

CostPtr WendrikPositionHasRuin(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    return standsWithPawn(asWanderer(player),
                          [](const Entity& piece) { return BuildingType(piece) == BuildingTypes::Ruin; });
  };
  return PlayerCondition(holds, match);
}

CostPtr OtherCombatantsInWendrikPawnLocation(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    const WendrikPlayer& wanderer = asWanderer(player);
    // The cast gives nullptr if the pawn's parent isn't a board node, and the condition then
    // fails.
    const auto* node = dynamic_cast<const KavonBoardNode*>(wanderer.Wendrik()->Parent());
    return node && node->IsClearing() && standsWithPawn(wanderer, canBeAttacked);
  };
  return PlayerCondition(holds, match);
}

CostPtr OtherPlayersInWendrikPawnLocation(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    // Unlike asWanderer(), this pointer cast lets the condition simply fail for other factions.
    auto* wanderer = dynamic_cast<IWendrikPlayerProperties*>(&player);
    return wanderer && CanStealInPawnLocation(*wanderer);
  };
  return PlayerCondition(holds, match);
}

// An automated opponent has no hand, and always counts.
bool CanStealInPawnLocation(IWendrikPlayerProperties& wanderer) {
  const KavonPlayerEntity& thief = wanderer.self();
  return standsWithPawn(wanderer, [&](const Entity& piece) {
    // A piece counts only if a player other than the thief owns it and has cards. With one owner
    // holding no cards and another holding three, the second is enough. The faction is tested
    // before the hand, so the hand of an automated opponent isn't read.
    const KavonPlayerEntity* owner = thief.match.GetPlayerForFaction(Faction(piece));
    return owner && piece.owningPlayer != &thief &&
           (FactionUtils::IsTickwellFaction(owner->faction) || !owner->hand->Children().empty());
  });
}

}  // namespace game
