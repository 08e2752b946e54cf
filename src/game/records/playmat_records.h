#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "game/enums.h"

// Records of activities that take several questions: a battle, a move, an aid, a purchase, a quest. The rules keep each
// record in an attribute of the playmat, so it is saved, sent and undone like any other attribute. A record only
// contains the identifiers of players and entities. To get the players and entities themselves, call functions such as
// GetAttacker(match).
namespace engine {
class Entity;
class Match;
}  // namespace engine

namespace game {

class KavonBoardNode;

// Returns the entity with this identifier, or nullptr.
Entity* FindEntity(const Match& match, const EntityID& id);

// Something that affects the hits of a battle, for display.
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
  EntityID pieceAttacked;  // the attacked piece; after the hit of a marksman, any piece of the defender
  EntityID nodeToBattleIn;
  bool isPaid = false;
  std::vector<EntityID> combatants;  // the pieces and items that were there when the battle began
  EntityID defenderAmbushCard;
  EntityID attackerAmbushCard;

  // The values of the two dice, and the roll that each side got. A side can't roll more hits than its maximum.
  int roll1 = 0;
  int roll2 = 0;
  int attackerRoll = 0;
  int defenderRoll = 0;
  AccountID hasDieAdvantage;  // who takes the higher die; if empty, the attacker does
  int minAttackerHits = 0;
  int minDefenderHits = 0;
  int maxAttackerHits = 0;
  int maxDefenderHits = 0;

  int attackerExtraHits = 0;
  int defenderExtraHits = 0;
  int defenselessHit = 0;  // 1 when the defender has nothing to fight with
  std::vector<DamageModification> attackerDamageMods;
  std::vector<DamageModification> defenderDamageMods;

  int phase = 0;        // one of DisplayPhases: what clients show
  int serverPhase = 0;  // one of ServerPhases: the next step of the battle

  // All hits that a side deals.
  int AttackersHits() const { return attackerRoll + attackerExtraHits + defenselessHit; }
  int DefendersHits() const { return defenderRoll + defenderExtraHits; }

  // These return nullptr if the battle has no such player.
  auto* GetAttacker(auto& match) const { return match.GetPlayerEntity(attacker); }
  auto* GetAlliedAttacker(auto& match) const { return match.GetPlayerEntity(alliedAttacker); }
  auto* GetDefender(auto& match) const { return match.GetPlayerEntity(defender); }
  auto* GetInstigator(auto& match) const { return match.GetPlayerEntity(combatInstigator); }
  // Only call these if the battle has such a clearing or card, and the match has it.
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

  // Return the nodes where the move begins and ends, or nullptr if the ID is empty or isn't that of a clearing or
  // forest.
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
  EntityID chosenHandCard;  // only for EbblingService::HandCard

  auto* GetBuyer(auto& match) const { return match.GetPlayerEntity(playerBuyingService); }
  std::vector<Entity*> GetWarriorsToSpend(const Match& match) const;
  std::vector<Entity*> GetItemsToExhaust(const Match& match) const;
  std::vector<ItemTypes> GetItemTypesToExhaust(const Match& match) const;
  // Returns nullptr if `chosenHandCard` is empty, or if the match doesn't have this card.
  Entity* GetChosenHandCard(const Match& match) const;

  RECORD(ServiceInfo);
};

struct QuestInfo {
  EntityID questToComplete;

  RECORD(QuestInfo);
};

}  // namespace game
