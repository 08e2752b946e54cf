/*
 * Maps the records of the playmat and the slots of a track to JSON, and finds the entities behind
 * the identifiers that the records hold. The lookups come in two kinds: those that return a
 * reference expect the entity to exist, while those built on FindEntity return nullptr if it
 * doesn't. The keys are separate from the member names, and some differ in more than case:
 * minAttackerHits is stored as "MinAttackerRoll" and victoryPoints as "vp". Keep the keys when you
 * rename members, or saved matches lose these values.
 */
#include "game/records/playmat_records.h"

#include <fmt/format.h>

#include "engine/entities/entity.h"
#include "engine/match/match.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "game/records/track_position_info.h"

namespace game {

// clang-format off
DESCRIBE_RECORD(DamageModification, void,
                MEMBER(flavor, "flavor"),
                MEMBER(amount, "amount"),
                MEMBER(affectsOpponent, "affectsOpponent"))
DESCRIBE_RECORD(CombatInfo, void,
                MEMBER(attacker, "Attacker"),
                MEMBER(defender, "Defender"),
                MEMBER(alliedAttacker, "AlliedAttacker"),
                MEMBER(alliedDefender, "AlliedDefender"),
                MEMBER(combatInstigator, "CombatInstigator"),
                MEMBER(pieceAttacked, "PieceAttacked"),
                MEMBER(nodeToBattleIn, "NodeToBattleIn"),
                MEMBER(isPaid, "IsPaid"),
                MEMBER(combatants, "Combatants"),
                MEMBER(defenderAmbushCard, "DefenderAmbushCard"),
                MEMBER(attackerAmbushCard, "AttackerAmbushCard"),
                MEMBER(roll1, "Roll1"),
                MEMBER(roll2, "Roll2"),
                MEMBER(attackerRoll, "AttackerRoll"),
                MEMBER(defenderRoll, "DefenderRoll"),
                MEMBER(attackerExtraHits, "AttackerExtraHits"),
                MEMBER(defenderExtraHits, "DefenderExtraHits"),
                MEMBER(attackerDamageMods, "AttackerDamageMods"),
                MEMBER(defenderDamageMods, "DefenderDamageMods"),
                MEMBER(defenselessHit, "DefenselessHit"),
                MEMBER(phase, "Phase"),
                MEMBER(serverPhase, "ServerPhase"),
                MEMBER(hasDieAdvantage, "HasDieAdvantage"),
                MEMBER(minAttackerHits, "MinAttackerRoll"),
                MEMBER(minDefenderHits, "MinDefenderRoll"),
                MEMBER(maxAttackerHits, "MaxAttackerRoll"),
                MEMBER(maxDefenderHits, "MaxDefenderRoll"))
DESCRIBE_RECORD(MoveInfo, void,
                MEMBER(alliedPlayer, "AlliedPlayer"),
                MEMBER(numberToMove, "NumberToMove"),
                MEMBER(nodeToMoveFrom, "NodeToMoveFrom"),
                MEMBER(nodeToMoveTo, "NodeToMoveTo"))
DESCRIBE_RECORD(AidInfo, void,
                MEMBER(cardsToGive, "CardsToGive"),
                MEMBER(playerToAid, "PlayerToAid"),
                MEMBER(itemsToTake, "ItemsToTake"),
                MEMBER(itemToExhaust, "ItemToExhaust"))
DESCRIBE_RECORD(ServiceInfo, void,
                MEMBER(serviceToBuy, "ServiceToBuy"),
                MEMBER(warriorsToSpend, "WarriorsToSpend"),
                MEMBER(itemsToExhaust, "ItemsToExhaust"),
                MEMBER(playerBuyingService, "PlayerBuyingService"),
                MEMBER(chosenHandCard, "ChosenHandCard"))
DESCRIBE_RECORD(QuestInfo, void,
                MEMBER(questToComplete, "QuestToComplete"))
DESCRIBE_RECORD(TrackPositionInfo, void,
                MEMBER(cost, "cost"),
                MEMBER(victoryPoints, "vp"),
                MEMBER(drawRate, "drawRate"))
// clang-format on

Entity* FindEntity(const Match& match, const EntityID& id) { return match.entities.GetOrElse(id, nullptr); }

// A reference can't report that an entity is missing, so the caller has to know that the
// identifier is set. For one that may be empty, use FindEntity.
Entity& CombatInfo::GetBattleNode(const Match& match) const { return *match.entities.at(nodeToBattleIn); }
Entity& CombatInfo::GetAttackerAmbushCard(const Match& match) const { return *match.entities.at(attackerAmbushCard); }
Entity& CombatInfo::GetDefenderAmbushCard(const Match& match) const { return *match.entities.at(defenderAmbushCard); }

// Prints the identifiers of the two main sides, not their names, because finding the players would
// take a match. Allies are left out.
std::string CombatInfo::ToString() const {
  return fmt::format("CombatInfo(Attacker:{},Defender:{})", attacker.ToString(), defender.ToString());
}

// The record keeps only identifiers, so the entities are looked up anew at each call. The vector
// holds plain pointers and doesn't own the entities.
std::vector<Entity*> ServiceInfo::GetWarriorsToSpend(const Match& match) const {
  return AsEntities(warriorsToSpend, match);
}
std::vector<Entity*> ServiceInfo::GetItemsToExhaust(const Match& match) const {
  return AsEntities(itemsToExhaust, match);
}
// Finds the items first and then reads the type of each. The order is kept and repeated types
// aren't merged: two items of one type and one of another give three elements.
std::vector<ItemTypes> ServiceInfo::GetItemTypesToExhaust(const Match& match) const {
  std::vector<ItemTypes> types;
  for (const Entity* item : GetItemsToExhaust(match)) {
    // An item without the attribute adds ItemTypes::Invalid instead of being skipped, so element i
    // of the result still belongs to element i of GetItemsToExhaust.
    types.push_back(item->GetAttributeValue(KavonAttributes::ItemType, ItemTypes::Invalid));
  }
  return types;
}
// An empty identifier is normal here, since only the service HandCard involves a card. That is why
// this uses FindEntity and not `at`.
Entity* ServiceInfo::GetChosenHandCard(const Match& match) const { return FindEntity(match, chosenHandCard); }

}  // namespace game
