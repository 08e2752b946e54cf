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
  // It has survived hits that others of its side have fallen to.
  bool injured = false;

  bool Fights() const { return kind == KavonEntityFlags::Warrior || kind == KavonEntityFlags::Pawn; }
};

struct BattleSide {
  EntityID player;
  Factions faction = Factions::Invalid;
  // Pawns, warriors, buildings and the keep, other tokens, undamaged items. Allies and mercenaries are among them.
  std::vector<Combatant> combatants;
  // Once it has been played.
  EntityID ambushCard;
  std::optional<int> die;
  std::vector<HitReason> reasons;

  int Hits() const;
  // As a person reads it.
  std::string Name() const;
};

// What has been told of a battle so far. Both forms show this, so either can take over from the other.
struct BattleReport {
  // Lines up what the battle began with. There must be one.
  explicit BattleReport(const CombatInfoData& combat);

  // Adds the pawn of whoever protects the defender, once. Answers whether it did.
  bool MaybeAddWarden(const CombatInfoData& combat);
  // Marks as fallen the items that are damaged by now, and the pieces that have left the clearing or of which
  // `wasRemoved` says so. Answers whether there are new ones.
  bool UpdateCasualtyStatus(const std::function<bool(EntityID)>& wasRemoved);
  // After the dice: who fights on at a side with losses is injured.
  void MarkInjured();
  // Who attacks whom, and where.
  std::string Opening() const;
  // What each side has rolled.
  std::string Dice() const;
  // All of it in a few sentences, when it is over.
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
