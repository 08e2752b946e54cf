#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "ai/ostrel/march_plan.h"
#include "ai/profile/questions.h"
#include "game/content/ability_ids.h"

namespace engine {
class AIChoice;
}
namespace game {
class OstrelBryxPlayer;
struct KavonAIChoiceContext;
}  // namespace game
namespace ai {
class AIProfile;
struct AIConstantsRef;
}  // namespace ai

namespace ai::ostrel {

class Survey;

// What the industrial faction does with its next action: each ability on offer gets a weight, and the heaviest is used.
class DaylightChoice {
 public:
  // `plan` is the march plan that the player's profile keeps. It is renewed here if necessary, and reset when any
  // action is chosen but a march or a bird card for an extra action.
  DaylightChoice(Survey& survey, std::optional<MarchAndAttackPlan>& plan, const KavonAIChoiceContext& context);

  // Returns the abilities that may be chosen, with their weights, in the order in which they are offered.
  WeightMap Weigh();
  // Returns the answer without sending it, or nullptr to end the daylight.
  std::shared_ptr<AIChoice> Decide();

 private:
  void refreshPlan();
  void weighForces();
  int recruitWeightScore(int weightOfFighting);
  bool marchesFromRecruiter();
  int battleWeightScore(int rank, int attackWeight);
  std::optional<int> weightOf(KavonAbilityDefinition& ability);
  int buildWeight();
  int marchWeight(KavonAbilityDefinition& march);
  std::optional<int> birdWeight(KavonAbilityDefinition& spendBird);
  int idealRemainingActionsInTurn();
  int affordableBuilds();

  KavonAbilityDefinition* find(const AbilityID& id) const;
  std::shared_ptr<AIChoice> evaluate(KavonAbilityDefinition& ability);
  int rankOf(KavonAbilityDefinition* ability);
  Entity& targetOf(KavonAbilityDefinition& ability);
  bool wantsToMarch() const;
  int overworkWeight() const;
  Decimal expansionPressure();
  void logSkippedDaylight(const WeightMap& weights);

  Survey& survey;
  std::optional<MarchAndAttackPlan>& plan;
  const KavonAIChoiceContext& context;
  const SelectionWithTargetsRequired& question;
  AIProfile& profile;
  OstrelBryxPlayer& player;
  const AIConstantsRef& constants;
  const std::vector<KavonAbilityDefinition*> offered;  // the abilities on offer, but only the first of each kind
  const bool haveMarched;
  const int woodInSupply;

  OrderedMap<KavonAbilityDefinition*, std::shared_ptr<AIChoice>> evaluated;
  int recruitWeight = 0;
  int battleWeight = 0;
};

}  // namespace ai::ostrel
