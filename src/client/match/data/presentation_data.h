#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/attributes/attributes.h"
#include "foundation/messages/selection_targets.h"
#include "game/enums.h"

// What commands and views note for each other. The rules know nothing of it. Unless a setter says otherwise, it moves
// the version even when the value stays.

namespace client::match {

// Of a clearing: what the open question says about it.
class HintIconData : public VersionedDataComponent {
 public:
  using NewStyleHints = OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>>;

  bool HasOldStyleHints() const { return strengths.has_value(); }
  std::vector<TargetStrength> GetOldStyleHints() const { return strengths.value_or(std::vector<TargetStrength>()); }
  void SetHints(std::vector<TargetStrength> hints) { strengths = std::move(hints), markDirty(); }
  void ClearHints() { strengths.reset(), markDirty(); }

  // None for an entity without a hint. All clearings of a question share one map.
  std::shared_ptr<ReadOnlyAttributes> GetNewStyleHints(EntityID entity) const {
    return byEntity && byEntity->contains(entity) ? byEntity->at(entity) : nullptr;
  }
  void SetNewStyleHints(std::shared_ptr<const NewStyleHints> hints) { byEntity = std::move(hints), markDirty(); }
  void ClearNewStyleHints() { SetNewStyleHints(nullptr); }

 private:
  std::optional<std::vector<TargetStrength>> strengths;
  std::shared_ptr<const NewStyleHints> byEntity;
};

// Of a player: the hits that the battle on screen shows so far.
class PendingBattleDamageData : public VersionedDataComponent {
 public:
  int TotalDamage() const { return totalDamage; }
  void SetTotalDamage(int damage) { totalDamage = damage, markDirty(); }
  bool HasDieAdvantage() const { return hasDieAdvantage; }
  void SetHasDieAdvantage(bool has) { hasDieAdvantage = has, markDirty(); }

 private:
  int totalDamage = 0;
  bool hasDieAdvantage = false;
};

// Of a player: an outrage has made the hand known, and nobody has looked yet.
class OutrageCauseData : public VersionedDataComponent {
 public:
  explicit OutrageCauseData(bool causedOutrage) : causedOutrage(causedOutrage) {}

  bool CausedOutrage() const { return causedOutrage; }
  // Only a change moves the version.
  void SetCausedOutrage(bool caused) {
    if (std::exchange(causedOutrage, caused) != caused) markDirty();
  }

  std::string Prompt;

 private:
  bool causedOutrage;
};

// Of a figure in a battle.
class CasualtyStatusData : public VersionedDataComponent {
 public:
  explicit CasualtyStatusData(std::string flavor) : flavor(std::move(flavor)) {}

  // Joins the flavours by which its template is chosen.
  const std::string& Flavor() const { return flavor; }
  bool IsDead() const { return dead; }
  void SetDead(bool is) { dead = is, markDirty(); }
  bool IsInjured() const { return injured; }
  void SetInjured(bool is) { injured = is, markDirty(); }

 private:
  std::string flavor;
  bool dead = false;
  bool injured = false;
};

// How many pieces one view stands for.
class StackCountData : public VersionedDataComponent {
 public:
  explicit StackCountData(int count) : count(count) {}

  int Count() const { return count; }
  void SetCount(int newCount) { count = newCount, markDirty(); }

 private:
  int count;
};

// The number by which an option of a prompt is answered.
struct EntityIndexData : VersionedDataComponent {
  explicit EntityIndexData(int index) : Index(index) {}

  const int Index;
};

// One player's row of the results.
struct MatchResultsScoreData : DataComponent {
  int Score = 0;
  bool DidWin = false;
  bool HideScore = false;
  Suits DominanceSuit = Suits::Invalid;
  Factions CoalitionFaction = Factions::Invalid;
};

// Of a seat that is being set up: the factions that chance may give it.
class AllowedRandomFactionsData : public VersionedDataComponent {
 public:
  explicit AllowedRandomFactionsData(std::vector<Factions> factions = {}) { SetAllowedFactions(std::move(factions)); }

  const std::vector<Factions>& AllowedFactions() const { return allowed; }
  void SetAllowedFactions(std::vector<Factions> factions) {
    allowed = std::move(factions);
    std::erase(allowed, Factions::Invalid);
    markDirty();
  }

 private:
  std::vector<Factions> allowed;
};

}  // namespace client::match
