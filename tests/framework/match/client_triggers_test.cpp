/*
 * Checks which client events satisfy which triggers. A choice trigger compares key and number, a
 * question trigger asks the states of a check event, and the events for any, never and either
 * behave the same way for whichever trigger looks at them.
 */
#include "framework/match/guide/client_triggers.h"

#include <gtest/gtest.h>

#include "foundation/json/json.h"

namespace framework::match {
namespace {

struct Holds final : ConditionalState {
  explicit Holds(bool holds) : holds(holds) {}
  bool Satisfied() const override { return holds; }
  const bool holds;
};

// Makes an event with one fixed state for each value, so a test can write down the answers
// directly.
std::shared_ptr<ClientEvent> Checks(std::initializer_list<bool> states) {
  std::vector<std::shared_ptr<ConditionalState>> checks;
  for (const bool holds : states) checks.push_back(std::make_shared<Holds>(holds));
  return std::make_shared<StateCheckEvent>(std::move(checks));
}

TEST(ClientTriggers, MatchWhatTheRulesWaitFor) {
  const auto chosen = [](const char* key, int choice) { return std::make_shared<CustomChoiceSelected>(key, choice); };
  const auto either = [](std::vector<std::shared_ptr<ClientEvent>> events) {
    return std::make_shared<OrClientEvent>(std::move(events));
  };
  const auto any = std::make_shared<AnyClientEvent>();
  const auto never = std::make_shared<NeverClientEvent>();
  const CustomChoiceTrigger trigger("march", 1);

  EXPECT_TRUE(trigger.Matches(*any));
  EXPECT_FALSE(trigger.Matches(*never));
  EXPECT_TRUE(trigger.Matches(*chosen("march", 1)));
  // Key and number must both fit.
  EXPECT_FALSE(trigger.Matches(*chosen("march", 0)));
  EXPECT_FALSE(trigger.Matches(*chosen("battle", 1)));
  EXPECT_FALSE(trigger.Matches(PreDrawSelection()));
  EXPECT_TRUE(trigger.Matches(*either({never, chosen("march", 1)})));
  // An empty either offers nothing that could match.
  EXPECT_FALSE(trigger.Matches(*either({})));
  EXPECT_FALSE(trigger.Matches(*Checks({})));

  // With no states none can fail, so the question trigger matches; the choice trigger above
  // refuses the same event. One false state among several is enough to refuse.
  EXPECT_TRUE(QuestionTrigger().Matches(*Checks({})));
  EXPECT_TRUE(QuestionTrigger().Matches(*Checks({true, true})));
  EXPECT_FALSE(QuestionTrigger().Matches(*Checks({true, false})));
}

}  // namespace
}  // namespace framework::match
