/*
 * Works out what a wanderer may do from the place of its pawn and the items it holds: which
 * abilities it can use, what they can target, what it can craft, where it can move and whom it can
 * fight. Most answers start from `place()`, the clearing or forest under the pawn, and then filter
 * cards, pieces or quests by suit, faction or fresh items. Movement goes through two helpers, one
 * that lists the neighboring clearings and one that prices each of them in boots, so that the
 * offered destinations and their highlights agree. In battle, swords take the part of warriors,
 * and an ally can add its own.
 */
#include <algorithm>

#include "engine/undo/undo_ability.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/content/archetype_ids.h"
#include "game/entities/battle_targets.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/records/hint_strength.h"
#include "game/records/hints.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

// What a wanderer can do where its pawn stands.
namespace game {

// ---- Abilities

std::vector<AbilityDefinition*> WendrikPlayer::daylightAbilities() const {
  // Without a character card, only the abilities common to all wanderers are found.
  const Entity* character = CharacterCard();
  std::vector<AbilityDefinition*> all;
  for (const Entity* holder : {abilities, character ? character->GetChild(EntityNames::Abilities) : nullptr}) {
    if (!holder) continue;
    for (Entity* child : holder->Children()) {
      if (auto* ability = dynamic_cast<AbilityDefinition*>(child)) all.push_back(ability);
    }
  }
  return all;
}

std::vector<EntityID> WendrikPlayer::GetPossibleDaylightAbilities() const {
  // An empty list means that nothing is restricted, so that every daylight ability is possible.
  // Costs aren't looked at here, unlike in GetChoiceAbilities.
  const auto named = GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {});
  std::vector<EntityID> possible;
  for (const AbilityDefinition* ability : daylightAbilities()) {
    if (named.empty() || std::ranges::count(named, ability->GetAbilityID())) possible.push_back(ability->entityID);
  }
  // Undo isn't a daylight ability, so the loop above can't find it. It has to be added by hand
  // when the selection is restricted.
  if (!named.empty()) possible.push_back(match.playmat->undo->entityID);
  return possible;
}

std::vector<AbilityDefinition*> WendrikPlayer::GetChoiceAbilities(const Context& context) const {
  std::vector<AbilityDefinition*> choices = daylightAbilities();
  // The list from `daylightAbilities` is a fresh one, so erasing from it doesn't take the ability
  // away from the player.
  std::erase_if(choices, [&](AbilityDefinition* ability) { return !ability->Cost(context)->CanBePaid(context); });
  return choices;
}

std::vector<Entity*> WendrikPlayer::GetCardsForAiding() const { return CardsThatFit(*hand, Suit(place())); }

std::vector<Entity*> WendrikPlayer::GetCardsForSalvage() const {
  return CardsThatFit(*match.playmat->discard, Suit(place()));
}

std::vector<Entity*> WendrikPlayer::GetPlayersToAid() const {
  return OnePieceOfEachFaction(place(), {faction, Factions::Invalid});
}

std::vector<Entity*> WendrikPlayer::GetOpponentPiecesForStrike() const {
  const std::vector<Factions> spared = SparedFactions(*this);
  std::vector<Entity*> targets;
  for (Factions enemy : EnumUtil::Values<Factions>()) {
    // Skips any faction of the wanderer kind, the player's own included.
    const bool hasPieces = enemy != Factions::Invalid && FactionUtils::KindOf(enemy) != Factions::Wendrik;
    if (!hasPieces || std::ranges::count(spared, enemy)) continue;
    std::vector<Entity*> warriors;
    std::vector<Entity*> others;
    for (Entity* piece : place().Children()) {
      if (Faction(*piece) == enemy) (PieceType(*piece) == PieceTypes::Warrior ? warriors : others).push_back(piece);
    }
    // The warriors of an enemy shield its other pieces. If an enemy has two warriors and a
    // building here, the two warriors are offered, and the building becomes a target once both are
    // gone. Each enemy is judged by itself, so one enemy's warriors don't shield another's
    // buildings.
    std::ranges::copy(warriors.empty() ? others : warriors, std::back_inserter(targets));
  }
  return targets;
}

std::vector<Entity*> WendrikPlayer::GetAvailableQuestsToComplete(const Entity* location) const {
  // A null location stands for the place of the pawn.
  const Suits suit = Suit(location ? *location : place());
  std::vector<ItemTypes> fresh;
  // Exhausted and damaged items are left out, so a quest can't be completed with them.
  for (const Entity* item : GetAllUnexhaustedItems()) fresh.push_back(ItemType(*item));

  std::vector<Entity*> quests;
  std::ranges::copy_if(match.playmat->availableQuests->Children(), std::back_inserter(quests),
                       [&](Entity* quest) { return Suit(*quest) == suit && Without(ItemList(*quest), fresh).empty(); });
  return quests;
}

int WendrikPlayer::CompletedQuests(Suits suit) const {
  return static_cast<int>(
      std::ranges::count(questDiscard->Children(), suit, [](const Entity* quest) { return Suit(*quest); }));
}

// ---- Crafting

bool WendrikPlayer::hasHammersFor(const Entity& card, const Entity& clearing, int extraHammers) const {
  const std::vector<Suits> cost = CraftCost(card);
  // Each suit in the cost must be the suit of the clearing, and takes one hammer. For example, a
  // cost of two matching suits with one fresh hammer and one extra passes, since 1 + 1 >= 2. If
  // one of the two suits differs, the count is 1 instead of 2, and the card fails however many
  // hammers there are. A card without a cost can't be crafted.
  return !cost.empty() && std::ranges::count(cost, Suit(clearing)) == std::ssize(cost) &&
         FreshItems(ItemTypes::Hammer) + extraHammers >= std::ssize(cost);
}

bool WendrikPlayer::CanCardBeCrafted(const Entity& card, const Entity* inLocation, int withCraftingPieceDiff) {
  return hasHammersFor(card, inLocation ? *inLocation : place(), withCraftingPieceDiff) &&
         CraftableItemsExistForCard(card) && !IsDuplicateOfCraftedPersistentCard(card);
}

bool WendrikPlayer::CanCraftExceptForItem() {
  // True if at least one card in hand has its hammers paid for but no item left to gain. Such a
  // card fails CanCardBeCrafted for the lack of the item.
  return std::ranges::any_of(hand->Children(), [&](const Entity* card) {
    return hasHammersFor(*card, place(), 0) && !CraftableItemsExistForCard(*card);
  });
}

// ---- Movement

std::vector<KavonBoardNode*> WendrikPlayer::clearingsNextTo(KavonBoardNode& node) {
  std::vector<KavonBoardNode*> clearings = GetConnectedNeighborsFrom(node);
  // Forests are dropped here, so the moves built on this list lead to clearings, even if the pawn
  // starts in a forest.
  std::erase_if(clearings, [](const KavonBoardNode* next) { return !next->IsClearing() || !next->CanMoveInto(); });
  return clearings;
}

int WendrikPlayer::bootsFor(const KavonBoardNode& destination, int bonusBoots) const {
  // A hostile clearing costs two boots and any other costs one. A bonus of 1 brings these down to
  // 1 and 0, and a bonus of 3 gives 0 for both, as the price can't fall below zero.
  return std::max(0, (IsHostileClearing(destination) ? 2 : 1) - bonusBoots);
}

// Leaves out hostile clearings for which the player has too few boots. Any other move needs one boot, which is checked
// where it is paid.
std::vector<EntityID> WendrikPlayer::GetNodesToMoveTo(KavonBoardNode& originEntity, int bonusBoots) {
  const int boots = FreshItems(ItemTypes::Boot);
  std::vector<EntityID> destinations;
  for (const KavonBoardNode* next : clearingsNextTo(originEntity)) {
    if (!IsHostileClearing(*next) || boots >= bootsFor(*next, bonusBoots)) destinations.push_back(next->entityID);
  }
  return destinations;
}

OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> WendrikPlayer::GetMoveTargetHighlights(
    const std::vector<KavonBoardNode*>& /*nodes*/, int bonusBoots) {
  // The nodes passed in are ignored. The highlights are for the clearings around the pawn, so they
  // don't follow an origin other than the pawn's place.
  return KavonPlayerEntity::GetMoveTargetHighlights(clearingsNextTo(dynamic_cast<KavonBoardNode&>(place())),
                                                    bonusBoots);
}

ReadOnlyAttributes WendrikPlayer::GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots) {
  MutableAttributes highlight;
  // The move only causes outrage if warriors of an ally come along with the pawn.
  const auto move = match.GetMoveInfo();
  if (move && move->alliedPlayer && node.HasSympathy()) highlight.SetAttribute(KavonAttributes::WillCauseOutrage, true);
  // The list holds one boot for each boot to pay: two for a hostile clearing without a bonus, and
  // none if the bonus covers the move.
  highlight.SetAttribute(KavonAttributes::ItemList, std::vector(bootsFor(node, bonusBoots), ItemTypes::Boot));
  return highlight;
}

HintTargetMap WendrikPlayer::GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& /*nodes*/, int bonusBoots) {
  std::vector<EntityID> boots;
  for (const KavonBoardNode* next : clearingsNextTo(dynamic_cast<KavonBoardNode&>(place()))) {
    // Repeats the ID of the clearing once for each boot, so the number of repeats is the price. A
    // hostile clearing without a bonus is listed twice, and a free one not at all.
    boots.insert(boots.end(), bootsFor(*next, bonusBoots), next->entityID);
  }
  return {{KavonHintStrength::Boot, boots}};
}

// ---- Battle

std::vector<Entity*> WendrikPlayer::GetTargetsToBattle(const std::vector<Entity*>& extraNodes) {
  std::vector<Entity*> targets;
  // Two wanderers may meet in a forest, but they can't fight there.
  if (place().GetAttributeValue(KavonAttributes::NodeType) == NodeTypes::Clearing) {
    targets = GetBattleTargetsInClearing(place());
  }
  for (const Entity* node : extraNodes) {
    // The targets in extra nodes are added to those at the pawn, whatever the type of the pawn's
    // place.
    std::ranges::copy(GetBattleTargetsInClearing(*node), std::back_inserter(targets));
  }
  return targets;
}

ActionPtr WendrikPlayer::BattleCosts() { return Make<ExhaustItem>(ItemTypes::Sword, match); }

int WendrikPlayer::BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) {
  // The swords are where the pawn is, so a battle anywhere else gets no strength from them, nor
  // from an ally.
  if (&nodeToBattleIn != &place()) return 0;
  KavonPlayerEntity* ally = GetAlliedPlayer();
  // With two undamaged swords and an ally that counts three warriors here, the result is 5.
  return UndamagedSwords() + (ally ? ally->BattleWarriorCount(nodeToBattleIn, againstFaction) : 0);
}

KavonPlayerEntity* WendrikPlayer::GetAlliedPlayer() const {
  const auto battle = match.GetCombatDetails();
  // An ally counts while this player is the attacker. Outside a battle, or when defending, the
  // result is null, and BattleWarriorCount comes down to the swords.
  return battle && battle->attacker == accountID ? battle->GetAlliedAttacker(match) : nullptr;
}

KavonPlayerEntity* WendrikPlayer::OverridePickingPlayerForPiecesToRemove(KavonPlayerEntity& /*target*/) {
  // Both conditions are needed: the character must be the agitator, and the attribute must be set
  // for a battle in progress. Otherwise null means that no other picker is named.
  const bool hasInstigated = WendrikArchetype() == archetypes::AgitatorArchetype &&
                             GetAttributeValue(KavonAttributes::MidInstigateBattle, false);
  return hasInstigated ? this : nullptr;
}

}  // namespace game
