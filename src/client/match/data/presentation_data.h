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

// Data that commands and views leave for each other. The rules know nothing of it. Setters change the version even if
// the value stays the same, unless their comments say otherwise.

namespace client::match {

// What the open question, or a lesson, says about a clearing.
class HintIconData : public VersionedDataComponent {
 public:
  using NewStyleHints = OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>>;

  bool HasOldStyleHints() const { return strengths.has_value(); }
  std::vector<TargetStrength> GetOldStyleHints() const { return strengths.value_or(std::vector<TargetStrength>()); }
  void SetHints(std::vector<TargetStrength> hints) { strengths = std::move(hints), markDirty(); }
  void ClearHints() { strengths.reset(), markDirty(); }

  // Returns the hint for the clearing `entity`, or null if there is none. The ID is needed because the data of each
  // clearing contains the hints for all clearings of the question.
  std::shared_ptr<ReadOnlyAttributes> GetNewStyleHints(EntityID entity) const {
    return byEntity && byEntity->contains(entity) ? byEntity->at(entity) : nullptr;
  }
  // Returns whether the costs in the hints are possible, but not certain.
  bool AreOnlyRisks() const { return areOnlyRisks; }
  void SetNewStyleHints(std::shared_ptr<const NewStyleHints> hints, bool onlyRisks = false) {
    byEntity = std::move(hints), areOnlyRisks = onlyRisks, markDirty();
  }
  void ClearNewStyleHints() { SetNewStyleHints(nullptr); }

 private:
  std::optional<std::vector<TargetStrength>> strengths;
  std::shared_ptr<const NewStyleHints> byEntity;
  bool areOnlyRisks = false;
};

// How many hits the player deals in a battle, as far as the screen has shown them.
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

// Whether this player caused an outrage that revealed their hand, and nobody has looked at it yet.
class OutrageCauseData : public VersionedDataComponent {
 public:
  explicit OutrageCauseData(bool causedOutrage) : causedOutrage(causedOutrage) {}

  bool CausedOutrage() const { return causedOutrage; }
  // Increases Version() only if the value changes.
  void SetCausedOutrage(bool caused) {
    if (std::exchange(causedOutrage, caused) != caused) markDirty();
  }

  std::string Prompt;

 private:
  bool causedOutrage;
};

// Says whether an entity in a prompt has been picked, for example as a casualty.
class CasualtyStatusData : public VersionedDataComponent {
 public:
  explicit CasualtyStatusData(std::string flavor) : flavor(std::move(flavor)) {}

  // Returns an additional flavor by which the template of the piece's view is chosen.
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

// The number that answers the question when this option of a prompt is chosen.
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

// The factions that a seat may get by chance, while a match is set up.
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
