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

// What there is to show of the match as a whole. These stand on the playmat.

namespace client::match {

class KavonEntities;

class TurnPhaseData : public Following<> {
 public:
  explicit TurnPhaseData(const EntityComponent& playmat);

  std::optional<Phases> Phase() const;
  bool IsEscalatedDaylight() const { return escalated.ValueOr(false); }
  // The next turn begins, so it is birdsong. The rules say so only a little later: until then, they leave it at the
  // last turn's evening.
  void BeginTurn();

 private:
  const Attribute<std::optional<Phases>>& phase;
  const Attribute<std::optional<bool>>& escalated;
  // The version of the phase that is out of date.
  std::uint64_t lastTurns = 0;
};

struct OpponentActivityData : SharedData<LocalizableTextVariables> {
  using AttributeData::AttributeData;
  // What is shown while somebody else chooses, or none.
  const std::shared_ptr<LocalizableTextVariables>& ActivityText() const { return value(); }
};

struct FishData : SharedData<OrderedMap<PathSegment, Suits>> {
  using AttributeData::AttributeData;
  const OrderedMap<PathSegment, Suits>& Fish() const { return OrEmpty(value()); }
};

// Whose turn it is, who is being asked, and whom this client shows and plays. The entities are none for an account
// without a seat.
class ActivePlayerData : public Following<> {
 public:
  ActivePlayerData(const EntityComponent& playmat, const KavonEntities& entities);

  AccountID CurrentTurnPlayerID() const { return turnPlayer.Value(); }
  EntityComponent* CurrentTurnPlayer() const;

  AccountID ActiveLocalPlayerID() const { return activeLocalPlayer; }
  EntityComponent* ActiveLocalPlayer() const;
  void SetActiveLocalPlayerID(AccountID account);

  // Who is being asked. It stays the last one afterwards.
  EntityComponent* SelectionPlayer() const;
  bool LocalPlayerSelection() const { return activeLocalPlayer == selectionPlayer.Value(); }

 private:
  const KavonEntities& entities;
  const Attribute<AccountID>& turnPlayer;
  const Attribute<AccountID>& selectionPlayer;
  AccountID activeLocalPlayer;
};

// The battle in progress. The entities are none where the record names nobody.
class CombatInfoData : public SharedData<CombatInfo> {
 public:
  CombatInfoData(const EntityComponent& playmat, const KavonEntities& entities);

  // Accounts, rolls, hits and phases: `Record().attackerRoll`. All zero while there is no battle.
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

  // The first of a side's modifications with that flavour.
  std::optional<DamageModification> GetDamageModification(bool isAttacker, std::string_view damageFlavor) const;
  // Who only protects the defender is not in the battle.
  bool IsPlayerInBattle(AccountID account) const;

 private:
  EntityComponent* player(AccountID account) const;
  EntityComponent* entity(EntityID id) const;

  const KavonEntities& entities;
};

}  // namespace client::match
