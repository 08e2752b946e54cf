#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "game/enums.h"

// What the playmat knows of an activity that takes several questions: a battle, a move, an aid, a purchase, a quest.
// The rules keep the record in an attribute of the playmat, so it is saved, sent and undone like any other. It names
// players and entities by their identifiers; the look-ups, which take the match, find the things themselves.
namespace engine {
class Entity;
class Match;
}  // namespace engine

namespace game {

class KavonBoardNode;

// The entity of that identifier, or none.
Entity* FindEntity(const Match& match, const EntityID& id);

// A reason why a side deals more or fewer hits, for display.
struct DamageModification {
  std::string flavor;  // names the reason, such as "CappedDamageRoll"
  int amount = 0;
  bool affectsOpponent = false;

  RECORD(DamageModification);
};

// A battle; see battle/battle.h.
struct CombatInfo {
  AccountID attacker;
  AccountID defender;
  AccountID alliedAttacker;  // whose pieces fight on the attacker's side
  AccountID alliedDefender;  // who protects the defender
  AccountID combatInstigator;
  EntityID pieceAttacked;  // when the battle is about a single piece
  EntityID nodeToBattleIn;
  bool isPaid = false;
  std::vector<EntityID> combatants;  // the pieces and items that it began with
  EntityID defenderAmbushCard;
  EntityID attackerAmbushCard;

  // The dice, and how they fell to the sides. A side deals no more hits by dice than its maximum.
  int roll1 = 0;
  int roll2 = 0;
  int attackerRoll = 0;
  int defenderRoll = 0;
  AccountID hasDieAdvantage;  // who takes the higher die; the attacker, when there is nobody
  int minAttackerHits = 0;
  int minDefenderHits = 0;
  int maxAttackerHits = 0;
  int maxDefenderHits = 0;

  int attackerExtraHits = 0;
  int defenderExtraHits = 0;
  int defenselessHit = 0;  // 1 when the defender has no warriors in the battle
  std::vector<DamageModification> attackerDamageMods;
  std::vector<DamageModification> defenderDamageMods;

  int phase = 0;        // as clients show it
  int serverPhase = 0;  // where the rules go on

  // All that a side deals.
  int AttackersHits() const { return attackerRoll + attackerExtraHits + defenselessHit; }
  int DefendersHits() const { return defenderRoll + defenderExtraHits; }

  // None where the record names nobody.
  auto* GetAttacker(auto& match) const { return match.GetPlayerEntity(attacker); }
  auto* GetAlliedAttacker(auto& match) const { return match.GetPlayerEntity(alliedAttacker); }
  auto* GetDefender(auto& match) const { return match.GetPlayerEntity(defender); }
  auto* GetInstigator(auto& match) const { return match.GetPlayerEntity(combatInstigator); }
  // These must be named, and be in the match.
  Entity& GetBattleNode(const Match& match) const;
  Entity& GetAttackerAmbushCard(const Match& match) const;
  Entity& GetDefenderAmbushCard(const Match& match) const;

  std::string ToString() const;
  RECORD(CombatInfo);
};

struct MoveInfo {
  AccountID alliedPlayer;  // whose pieces move along
  int numberToMove = 1;
  EntityID nodeToMoveFrom;
  EntityID nodeToMoveTo;

  // None where the record names nothing, or something else than a clearing or forest.
  template <class Node = KavonBoardNode>
  Node* GetNode(const Match& match) const {
    return dynamic_cast<Node*>(FindEntity(match, nodeToMoveFrom));
  }
  template <class Node = KavonBoardNode>
  Node* GetDestination(const Match& match) const {
    return dynamic_cast<Node*>(FindEntity(match, nodeToMoveTo));
  }
  auto* GetAlliedPlayer(auto& match) const { return match.GetPlayerEntity(alliedPlayer); }

  RECORD(MoveInfo);
};

// The wanderer gives cards to another player, and may take items for them.
struct AidInfo {
  std::vector<EntityID> cardsToGive;
  AccountID playerToAid;
  std::vector<EntityID> itemsToTake;
  EntityID itemToExhaust;

  auto* GetPlayerToAid(auto& match) const { return match.GetPlayerEntity(playerToAid); }

  RECORD(AidInfo);
};

// A player buys a service of the trading faction.
struct ServiceInfo {
  EbblingService serviceToBuy = EbblingService::HandCard;
  std::vector<EntityID> warriorsToSpend;
  std::vector<EntityID> itemsToExhaust;
  AccountID playerBuyingService;
  EntityID chosenHandCard;  // when that is the service

  auto* GetBuyer(auto& match) const { return match.GetPlayerEntity(playerBuyingService); }
  std::vector<Entity*> GetWarriorsToSpend(const Match& match) const;
  std::vector<Entity*> GetItemsToExhaust(const Match& match) const;
  std::vector<ItemTypes> GetItemTypesToExhaust(const Match& match) const;
  // None where no card is named, or one that the match doesn't have.
  Entity* GetChosenHandCard(const Match& match) const;

  RECORD(ServiceInfo);
};

struct QuestInfo {
  EntityID questToComplete;

  RECORD(QuestInfo);
};

}  // namespace game
