#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "client/match/data/attribute_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/localization/localizable_text.h"
#include "game/board/path_segment.h"
#include "game/enums.h"
#include "game/records/playmat_records.h"

// Data components for the match as a whole. They belong to the playmat.

namespace client::match {

class KavonEntities;

class TurnPhaseData : public Following<> {
 public:
  explicit TurnPhaseData(const EntityComponent& playmat);

  std::optional<Phases> Phase() const;
  bool IsEscalatedDaylight() const { return escalated.ValueOr(false); }
  // Called when the next turn begins. The rules set the new phase only a little later. Until then, the attribute still
  // contains the last phase of the turn before, so Phase() returns birdsong instead.
  void BeginTurn();

 private:
  const Attribute<std::optional<Phases>>& phase;
  const Attribute<std::optional<bool>>& escalated;
  // What phase.Version() returned when the turn began. Until that changes, `phase` contains the last phase of the
  // previous turn.
  std::uint64_t lastTurns = 0;
};

struct OpponentActivityData : SharedData<LocalizableTextVariables> {
  using AttributeData::AttributeData;
  // Returns what is shown while another player chooses, or null.
  const std::shared_ptr<LocalizableTextVariables>& ActivityText() const { return value(); }
};

struct FishData : SharedData<OrderedMap<PathSegment, Suits>> {
  using AttributeData::AttributeData;
  const OrderedMap<PathSegment, Suits>& Fish() const { return OrEmpty(value()); }
};

// The player whose turn it is, the player who is being asked, and the player for whom this client shows the match. The
// functions that return an entity return null for an account without a seat.
class ActivePlayerData : public Following<> {
 public:
  ActivePlayerData(const EntityComponent& playmat, const KavonEntities& entities);

  AccountID CurrentTurnPlayerID() const { return turnPlayer.Value(); }
  EntityComponent* CurrentTurnPlayer() const;

  AccountID ActiveLocalPlayerID() const { return activeLocalPlayer; }
  EntityComponent* ActiveLocalPlayer() const;
  void SetActiveLocalPlayerID(AccountID account);

  // Returns the player who is being asked, or was asked last.
  EntityComponent* SelectionPlayer() const;
  bool LocalPlayerSelection() const { return activeLocalPlayer == selectionPlayer.Value(); }

 private:
  const KavonEntities& entities;
  const Attribute<AccountID>& turnPlayer;
  const Attribute<AccountID>& selectionPlayer;
  AccountID activeLocalPlayer;
};

// The battle in progress. Functions such as AlliedAttacker() return null if it has no such entity.
class CombatInfoData : public SharedData<CombatInfo> {
 public:
  CombatInfoData(const EntityComponent& playmat, const KavonEntities& entities);

  // The accounts, rolls, hits and phases of the battle, such as `Record().attackerRoll`. All are zero while there is no
  // battle.
  const CombatInfo& Record() const { return OrEmpty(value()); }
  bool InBattle() const { return Record().phase > 0; }

  EntityComponent* Attacker() const { return player(Record().attacker); }
  EntityComponent* Defender() const { return player(Record().defender); }
  EntityComponent* AlliedAttacker() const { return player(Record().alliedAttacker); }
  EntityComponent* AlliedDefender() const { return player(Record().alliedDefender); }
  EntityComponent* CombatInstigator() const { return player(Record().combatInstigator); }
  EntityComponent* HasDieAdvantage() const { return player(Record().hasDieAdvantage); }
  EntityComponent* BattleClearing() const { return entity(Record().nodeToBattleIn); }
  EntityComponent* AttackerAmbush() const { return entity(Record().attackerAmbushCard); }
  EntityComponent* DefenderAmbush() const { return entity(Record().defenderAmbushCard); }

  // Returns the attacker's or the defender's first damage modification with this flavor (its reason), or nullopt.
  std::optional<DamageModification> GetDamageModification(bool isAttacker, std::string_view damageFlavor) const;
  // A player who only protects the defender isn't in the battle.
  bool IsPlayerInBattle(AccountID account) const;

 private:
  EntityComponent* player(AccountID account) const;
  EntityComponent* entity(EntityID id) const;

  const KavonEntities& entities;
};

}  // namespace client::match
