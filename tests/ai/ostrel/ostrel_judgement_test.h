#pragma once

#include <fmt/format.h>

#include "ai/judgement_test.h"
#include "ai/ostrel/ostrel_profile.h"
#include "ai/ostrel/survey.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"

namespace ai::ostrel {

// The industrial faction at the hard level, around an empty autumn map. Ruins stand on 3, 5, 6 and 7.
//
//   0: 1 3 4     1: 0 2     2: 1 3 7     3: 0 2 5     4: 0 5 11     5: 3 4 6 9 11     11: 4 5 10
class OstrelJudgementTest : public JudgementTest {
 protected:
  using enum Factions;
  using enum BuildingTypes;
  static constexpr TokenTypes Wood = TokenTypes::Wood;
  static constexpr TokenTypes Keep = TokenTypes::Keep;
  static constexpr TokenTypes Sympathy = TokenTypes::Sympathy;

  OstrelJudgementTest() { Against(SkerraDynasties); }

  // Starts again with another opponent.
  void Against(Factions opponent) {
    Table({OstrelBryx, opponent});
    Player(OstrelBryx).aiProfile = std::make_unique<OstrelBryxAIProfile>(Player(OstrelBryx));
  }
  OstrelBryxAIProfile& Me() { return dynamic_cast<OstrelBryxAIProfile&>(JudgementTest::Me()); }

  // Surveys the board as it is now, and invalidates the previous survey.
  Survey& Board() { return survey.emplace(Me()); }
  Site& At(int node) { return Board()[Node(node)]; }

  // Adds the given number of warriors to each of these clearings.
  void Deploy(const std::vector<std::pair<int, int>>& warriorsByNode) {
    for (const auto& [node, warriors] : warriorsByNode) Add(OstrelBryx, warriors, node);
  }
  MarchOrders Orders(int origin, int destination, int finalAmount) {
    return {&Node(origin), &Node(destination), finalAmount};
  }

  // Returns a text like "0>1:3 4>5:2 SkerraDynasties@5". Each move ends with the warriors that its destination is to
  // hold.
  static std::string Short(const std::optional<MarchAndAttackPlan>& plan) {
    if (!plan) return "none";
    std::vector<std::string> steps;
    for (const MarchOrders& march : {plan->firstMarch, plan->secondMarch}) {
      if (!march.IsDefined()) continue;
      steps.push_back(fmt::format("{}>{}:{}", march.origin->Index(), march.destination->Index(), march.finalAmount));
    }
    if (const auto& attack = plan->attack) {
      steps.push_back(fmt::format("{}@{}", TextOf(attack->target), attack->clearing->Index()));
    }
    return JoinString(steps, " ");
  }

 private:
  std::optional<Survey> survey;
};

}  // namespace ai::ostrel
