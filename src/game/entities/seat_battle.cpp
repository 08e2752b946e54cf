/*
 * Works out which pieces a seat may attack and how many warriors it can count on in a clearing.
 * GetTargetsToBattle gathers the board nodes where the seat has fighting warriors, adds the
 * caller's extra nodes, and has GetBattleTargetsInClearing pick one piece per attackable faction
 * in each of them. Hired warriors take part through the Mercenaries service: they add strength
 * against other factions, but not against EbblingCompany itself.
 */
#include <algorithm>

#include "engine/actions/decorators.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/battle_targets.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

// Whom a seat may attack, and how many warriors fight for it.
namespace game {
namespace {

bool isWarrior(const Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; }

}  // namespace

// The digits after the last underscore are read as a Factions value, so "CannotAttack_2" spares
// FenlowAlliance. Entries without the marker, or whose ending isn't a number, are skipped.
std::vector<Factions> SparedFactions(const KavonPlayerEntity& attacker) {
  constexpr std::string_view step = "CannotAttack_";
  std::vector<Factions> factions;
  for (const std::string& disabled : attacker.GetAttributeValue(KavonAttributes::TutorialDisabledActions, {})) {
    if (disabled.find(step) == std::string::npos) continue;
    const auto number = TryParseNumber<int>(std::string_view(disabled).substr(disabled.rfind('_') + 1));
    if (number) factions.push_back(static_cast<Factions>(*number));
  }
  return factions;
}

std::vector<Entity*> OnePieceOfEachFaction(const Entity& node, const std::vector<Factions>& excluded) {
  OrderedMap<Factions, Entity*> targets;
  for (Entity* piece : node.Children()) {
    if (std::ranges::count(excluded, Faction(*piece))) continue;
    // The reference points into the map, so the assignment below updates the faction's entry. A
    // warrior replaces a piece of another type, but not an earlier warrior: a building followed by
    // two warriors leaves the first warrior.
    Entity*& target = targets[Faction(*piece)];
    if (!target || (isWarrior(piece) && !isWarrior(target))) target = piece;
  }
  std::vector<Entity*> representatives;
  for (const auto& [faction, target] : targets) representatives.push_back(target);
  return representatives;
}

std::vector<Entity*> KavonPlayerEntity::GetTargetsToBattle(const std::vector<Entity*>& extraNodes) {
  std::vector<Entity*> nodes;
  // Invalid stands for "no particular opponent". It differs from EbblingCompany, so hired warriors
  // count, and a clearing that holds only them is kept. GetBattleTargetsInClearing then leaves out
  // EbblingCompany there.
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(nodes),
                       [&](const KavonBoardNode* node) { return BattleWarriorCount(*node, Factions::Invalid) > 0; });
  // These nodes skip the warrior test and are added as they are.
  std::ranges::copy(extraNodes, std::back_inserter(nodes));

  std::vector<Entity*> targets;
  for (const Entity* node : nodes) std::ranges::copy(GetBattleTargetsInClearing(*node), std::back_inserter(targets));
  return targets;
}

std::vector<Entity*> KavonPlayerEntity::GetBattleTargetsInClearing(const Entity& clearing) {
  std::vector<Factions> excluded = SparedFactions(*this);
  excluded.push_back(faction);
  // Without this, pieces that belong to no faction would form a group of their own and be offered
  // as a target.
  excluded.push_back(Factions::Invalid);
  // Hired warriors don't fight against the trading faction, which they belong to. So a player who only has hired
  // warriors in the clearing can't attack that faction.
  const bool hasOwnCombatants = std::ranges::any_of(clearing.Children(), [&](const Entity* piece) {
    // A pawn is enough here, although BattleWarriorCount counts only warriors.
    return Faction(*piece) == faction && (isWarrior(piece) || PieceType(*piece) == PieceTypes::Pawn);
  });
  if (!hasOwnCombatants && std::ranges::count(BoughtEbblingServices(*this), EbblingService::Mercenaries)) {
    excluded.push_back(Factions::EbblingCompany);
  }
  return OnePieceOfEachFaction(clearing, excluded);
}

ActionPtr KavonPlayerEntity::BattleCosts() { return Make<NoopAction>(match); }

int KavonPlayerEntity::BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) {
  const bool hasMercenaries = HasMercenaries(againstFaction);
  // With 2 own and 3 EbblingCompany warriors in the clearing, a seat that has bought Mercenaries
  // counts 5 against Wendrik, but 2 against EbblingCompany.
  return static_cast<int>(std::ranges::count_if(nodeToBattleIn.Children(), [&](const Entity* piece) {
    const Factions fightsFor = Faction(*piece);
    return isWarrior(piece) && (fightsFor == faction || (hasMercenaries && fightsFor == Factions::EbblingCompany));
  }));
}

bool KavonPlayerEntity::HasMercenaries(Factions againstFaction) {
  return againstFaction != Factions::EbblingCompany &&
         std::ranges::count(BoughtEbblingServices(*this), EbblingService::Mercenaries) > 0;
}

bool KavonPlayerEntity::ShouldRemoveMercenaryWarriors() {
  if (!std::ranges::count(BoughtEbblingServices(*this), EbblingService::Mercenaries)) return false;
  const auto battle = match.GetCombatDetails();
  const KavonPlayerEntity* defender = battle ? battle->GetDefender(match) : nullptr;
  // Without a battle or a defender the answer is true as well, so only a battle in which
  // EbblingCompany defends spares the hired warriors.
  return !defender || defender->faction != Factions::EbblingCompany;
}

}  // namespace game
