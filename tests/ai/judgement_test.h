#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "ai/profile/ai_profile.h"
#include "game/abilities/kavon_ability.h"
#include "game/played_match_test.h"

namespace ai {

// An ability whose rank the test sets.
class RankedAbility : public KavonAbilityDefinition {
 public:
  RankedAbility(KavonMatch& match, const AbilityID& id, int rank)
      : KavonAbilityDefinition(match, id, "RankedAbility"), rank(rank) {}

  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return Make<NoCostAction>(match); }
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override {
    return std::make_shared<AIChoiceSelectionWithTargets>(this, context, rank);
  }
  int GetPossibleVPFromAbility(KavonPlayerEntity&) override { return rank; }

 private:
  int rank;
};

// Real seats around an empty board, each with the plain profile. Nothing is played: the test makes up questions for the
// first seat, and reads what it answers.
class JudgementTest : public PlayedMatchTest {
 protected:
  using TargetQuestion = std::shared_ptr<SelectionWithTargetsRequired>;

  JudgementTest();
  ~JudgementTest() override;

  void Table(const std::vector<Factions>& factions, int level = AIConstants::Hard);
  AIProfile& Me() { return AIProfile::Of(*match->players.front()); }

  // These place new pieces, whatever the supply holds.
  Entity& Add(Factions faction, int warriors, int node);
  Entity& Add(Factions faction, BuildingTypes type, int node);
  Entity& Add(Factions faction, TokenTypes type, int node);
  void SetPoints(Factions faction, int points) { Player(faction).SetAttribute(KavonAttributes::VictoryPoints, points); }
  RankedAbility& Ability(int rank, const AbilityID& id = abilities::MarchAbility) {
    return Create<RankedAbility>(*match, id, rank);
  }

  template <class T>
  static std::shared_ptr<T> Asking(std::string_view prompt) {
    auto question = Make<T>();
    question->prompt = Make<LocalizableTextVariables>(prompt);
    return question;
  }
  // Returns a question for `count` of the targets.
  TargetQuestion Among(std::string_view prompt, const std::vector<Entity*>& targets, int count = 1);
  // Returns a question for one of the offered entities, each with the same targets.
  static TargetQuestion OneOf(std::string_view prompt, const std::vector<Entity*>& offered,
                              const std::vector<Entity*>& targets = {});

  // These return the first seat's answer: the whole message; the button or number; the entity that was chosen first, or
  // nullptr; and the targets.
  Value Decide(const std::shared_ptr<SelectionMessage>& question);
  int Number(const std::shared_ptr<SelectionMessage>& question);
  Entity* Source(const TargetQuestion& question);
  std::vector<Entity*> Targets(const TargetQuestion& question);

  std::vector<Value> answers;
};

}  // namespace ai
