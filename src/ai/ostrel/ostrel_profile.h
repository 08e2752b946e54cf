#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "ai/ostrel/march_plan.h"
#include "ai/profile/ai_profile.h"
#include "game/factions/ostrel/march_judgement.h"

namespace game {
class OstrelBryxPlayer;
}

namespace ai {

namespace ostrel {
class Survey;
}

// The computer as the industrial faction: it builds whenever it can, and marches by a plan.
//
// This class answers the questions. Behind it, daylight_choice.h weighs the actions, planners.h says where to march,
// march_search.h how to get there, and survey.h measures the board for all of them.
class OstrelBryxAIProfile : public AIProfile, public IOstrelMarchJudgement {
 public:
  // Throws std::bad_cast for the seat of another faction.
  explicit OstrelBryxAIProfile(KavonPlayerEntity& player);

  OstrelBryxPlayer& player;
  // Made when an action is chosen, and followed through the questions of the march. It isn't saved: a resumed match
  // plans anew.
  std::optional<ostrel::MarchAndAttackPlan> cachedPlan;

  int FactionSpecificProgressTowardsVictory() override;
  float AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) override;
  float EbblingServiceValue(EbblingService service) override;
  // To be asked about the battle that the plan leads to ends the plan.
  std::vector<BattleScoreModifier> AdditionalBattleScoreModifiers(Entity& target,
                                                                  const BattlePredictions& expected) override;

  std::optional<PlannedMarch> CurrentMarchPlan() override;
  float ValueOfBestMove(KavonBoardNode& origin) override;

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  void answerIsPredetermined() override { cachedPlan.reset(); }
  std::string_view logColor() const override { return "<color=orange>"; }

 private:
  bool chooseTargets(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void placeSawmill(const SelectionWithTargetsRequired& question);
  void placeWorkshop(const SelectionWithTargetsRequired& question);
  void takeAction(const KavonAIChoiceContext& context);
  void chooseOrigin(const SelectionWithTargetsRequired& question);
  void chooseDestination(const SelectionWithTargetsRequired& question);
  int warriorsToMove(int offered);
  int plannedWarriors(const KavonBoardNode& origin, const KavonBoardNode& destination);
  int unplannedWarriors(KavonBoardNode& origin, KavonBoardNode& destination, int offered);
  int buildingToPlace(const ArchetypeCustomChoiceRequired& question) const;
  void payFieldHospital(const SelectionWithTargetsRequired& question);

  bool hasMovesToMake() const;
  // The board as it is now. As long as the player's own question is open, that is always the same survey.
  std::shared_ptr<ostrel::Survey> survey();

  std::optional<int> questionCounter;
  std::shared_ptr<ostrel::Survey> surveyOfQuestion;
};

}  // namespace ai
