/*
 * Answers questions about the match as a whole: the phase, whose turn it is and who fights in the
 * battle. The values come from attributes of the playmat, and account or entity IDs are looked up
 * in KavonEntities on each call. Two pieces of state are kept here instead, the start of the turn
 * and the local player, and their setters mark the data as changed.
 */
#include "client/match/data/playmat_data.h"

#include "client/match/model/kavon_entities.h"
#include "game/attributes.h"

namespace client::match {

TurnPhaseData::TurnPhaseData(const EntityComponent& playmat)
    : phase(follow(playmat.GetAttribute(KavonAttributes::Phase))),
      escalated(follow(playmat.GetAttribute(KavonAttributes::IsEscalatedDaylight))) {}

// If the version was 7 when the turn began, this returns birdsong until the attribute's version is
// no longer 7, whatever phase it contains.
std::optional<Phases> TurnPhaseData::Phase() const {
  return phase.Version() == lastTurns ? Phases::Birdsong : phase.Value();
}

// Phase() may now return something else although the attribute is the same, so the change has to
// be reported here.
void TurnPhaseData::BeginTurn() {
  lastTurns = phase.Version();
  markDirty();
}

ActivePlayerData::ActivePlayerData(const EntityComponent& playmat, const KavonEntities& entities)
    : entities(entities),
      turnPlayer(follow(playmat.GetAttribute(KavonAttributes::CurrentTurnPlayer))),
      selectionPlayer(follow(playmat.GetAttribute(KavonAttributes::CurrentSelectionPlayer))) {}

EntityComponent* ActivePlayerData::CurrentTurnPlayer() const { return entities.GetPlayerByAccount(turnPlayer.Value()); }

EntityComponent* ActivePlayerData::SelectionPlayer() const {
  return entities.GetPlayerByAccount(selectionPlayer.Value());
}

EntityComponent* ActivePlayerData::ActiveLocalPlayer() const { return entities.GetPlayerByAccount(activeLocalPlayer); }

void ActivePlayerData::SetActiveLocalPlayerID(AccountID account) {
  activeLocalPlayer = account;
  markDirty();
}

CombatInfoData::CombatInfoData(const EntityComponent& playmat, const KavonEntities& entities)
    : AttributeData(playmat.GetAttribute(KavonAttributes::CombatDetails)), entities(entities) {}

std::optional<DamageModification> CombatInfoData::GetDamageModification(bool isAttacker,
                                                                        std::string_view damageFlavor) const {
  // Without a battle, Record() is an empty record, so the loop finds nothing.
  for (const DamageModification& reason : isAttacker ? Record().attackerDamageMods : Record().defenderDamageMods) {
    if (reason.flavor == damageFlavor) return reason;
  }
  return std::nullopt;
}

bool CombatInfoData::IsPlayerInBattle(AccountID account) const {
  const CombatInfo& battle = Record();
  // The seat check matters for an empty account: it would equal the roles that nobody fills, and
  // without a battle these are all of them.
  return player(account) && (account == battle.attacker || account == battle.defender ||
                             account == battle.alliedAttacker || account == battle.combatInstigator);
}

EntityComponent* CombatInfoData::player(AccountID account) const { return entities.GetPlayerByAccount(account); }

EntityComponent* CombatInfoData::entity(EntityID id) const { return entities.Find(id); }

}  // namespace client::match
