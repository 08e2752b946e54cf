#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/match/battle/hit_reasons.h"
#include "client/match/model/entity_kinds.h"
#include "game/enums.h"

namespace client::match {

class CombatInfoData;

// Something that fights, or that can be lost.
struct Combatant {
  EntityID piece;
  KavonEntityFlags kind = KavonEntityFlags::None;
  bool fallen = false;
  // Others of its side were lost in this battle, but this one has survived.
  bool injured = false;
  // Whether it is an ally's warrior or a mercenary.
  bool allied = false;

  bool Fights() const { return kind == KavonEntityFlags::Warrior || kind == KavonEntityFlags::Pawn; }
};

struct BattleSide {
  EntityID player;
  Factions faction = Factions::Invalid;
  // In this order: pawns, warriors, buildings and the keep, other tokens, undamaged items. Allies and mercenaries are
  // included.
  std::vector<Combatant> combatants;
  // Empty until the side has played one.
  EntityID ambushCard;
  std::optional<int> die;
  std::vector<HitReason> reasons;
  // The faction whose warriors help this side as allies or mercenaries, or Invalid.
  Factions ally = Factions::Invalid;

  int Hits() const;
  // Returns the name of the faction in the user's language.
  std::string Name() const;
};

// What has been shown of a battle so far. The battle scene and the quick battle both show this report, so either can
// take over from the other.
struct BattleReport {
  // Lines up the pieces and items that the battle began with. Throws if there is no battle.
  explicit BattleReport(const CombatInfoData& combat);

  // Adds the pawn of the player who protects the defender, unless it is there already. Returns whether it was added.
  bool MaybeAddWarden(const CombatInfoData& combat);
  // Marks as fallen the items that are damaged by now, and the pieces that have left the clearing or for which
  // `wasRemoved` returns true. Returns whether it has marked any.
  bool UpdateCasualtyStatus(const std::function<bool(EntityID)>& wasRemoved);
  // If a side has losses, marks its remaining warriors and pawns as injured. Only call this after the dice were rolled.
  void MarkInjured();
  // Who attacks whom, and where.
  std::string Opening() const;
  // What each side has rolled.
  std::string Dice() const;
  // Returns the whole battle in a few sentences. Call this when it is over.
  std::string Story() const;
  // What each side has lost, in sentences.
  std::string Losses() const;

  BattleSide& Side(bool isAttacker) { return isAttacker ? attacker : defender; }

  EntityID clearing;
  Suits suit = Suits::Invalid;
  BattleSide attacker;
  BattleSide defender;
  // What happened last.
  std::string caption;
};

}  // namespace client::match
