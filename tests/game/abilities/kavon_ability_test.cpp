/*
 * Tests what abilities share: how they offer targets, how an answer is read back, and how a
 * computer player rates them. Survey has no opinion of its own, so it shows how the base class
 * rates an ability; Crafter gives cards scores that a test can set. Evaluate() joins the two sides
 * by wrapping one ability and its targets in a question and returning the rated answer.
 */
#include "game/abilities/kavon_ability.h"

#include "engine/pickers/target_response_queue.h"
#include "game/abilities/costs.h"
#include "game/cards/cards_test.h"
#include "game/indifferent_profile.h"

namespace game {
namespace {

using namespace archetypes;

// Asks for two clearings, and has no Evaluate() of its own.
class Survey : public KavonAbilityDefinition {
 public:
  explicit Survey(KavonMatch& match) : KavonAbilityDefinition(match, AbilityID::New(), "Survey") {}

  CostPtr Cost(const Context&) override { return BoolCost(true, match); }
  Steps<ActionPtr> Action(Context) override { co_return; }
  TargetInformations Targets(Context&) override {
    const std::vector<KavonBoardNode*>& nodes = match.playmat->board->nodes;
    // The order 5, 1, 3 is neither rising nor falling, so a test can see that it is kept.
    return BuildEntityListTI(std::vector{nodes[5], nodes[1], nodes[3]}, "", {.max = 2, .kind = "Survey"});
  }
  using KavonAbilityDefinition::GetAbilityEntityTargets;
};

// Likes to craft a card as much as its CardValue says.
class Crafter : public IndifferentProfile {
 public:
  int GetCraftScore(const Entity& card) override { return card.GetAttributeValue(KavonAttributes::CardValue, 0); }
};

class Abilities : public CardsTest {
 protected:
  // What the ability answers to a question that offers it alone.
  std::shared_ptr<AIChoiceSelectionWithTargets> Evaluate(AbilityDefinition& ability) {
    const auto offer = Make<SelectionWithTargetsRequired>();
    Context context(Current());
    offer->targetMap[ability.entityID] = ability.Targets(context);
    return std::dynamic_pointer_cast<AIChoiceSelectionWithTargets>(
        dynamic_cast<KavonAbilityDefinition&>(ability).Evaluate({Current(), offer}));
  }

  Survey& survey = Create<Survey>(*match);
};

TEST_F(Abilities, AskTheCurrentPlayerForTheirTargetsInOrder) {
  // Survey was made before the turn changed, so the account has to be looked up when the targets
  // are asked for.
  GiveTurnTo(Factions::SkerraDynasties);
  Context context(Current());
  const TargetInformations steps = survey.Targets(context);
  const auto& step = dynamic_cast<EntityListTargetInformation&>(*steps.at(0));
  EXPECT_EQ(step.accountID, Current().accountID);
  EXPECT_THAT(step.validTargets, ElementsAre(Node(5).entityID, Node(1).entityID, Node(3).entityID));
  EXPECT_EQ(std::tuple(step.minimumToSelect, step.numberToSelect, step.GetKind()), std::tuple(1, 2, "Survey"));
  EXPECT_EQ(step.targetPrompt, nullptr);
}

TEST_F(Abilities, ReadingAnAnswerUsesItUpWhateverItIs) {
  const std::vector<EntityID> mixed = {EntityID::New(), Current().entityID, Node(3).entityID};
  const Context context(&Current(),
                        TargetResponseQueue({Make<IntTargetResponse>(2), Make<EntityListTargetResponse>(mixed)}));
  // The first read meets a number and gives nothing, but takes it off the queue. The second keeps
  // the one id of three that belongs to a board node, and the third finds the queue empty.
  EXPECT_THAT(survey.GetAbilityEntityTargets<KavonBoardNode>(context), IsEmpty());
  EXPECT_THAT(survey.GetAbilityEntityTargets<KavonBoardNode>(context), ElementsAre(&Node(3)));
  EXPECT_THAT(survey.GetAbilityEntityTargets<KavonBoardNode>(context), IsEmpty());
}

TEST_F(Abilities, WithoutAnOpinionAnyAnswerWillDo) {
  const auto choice = Evaluate(survey);
  EXPECT_EQ(choice->rank, 1);
  // Two targets are picked, the maximum that Survey allows.
  EXPECT_EQ(dynamic_cast<EntityListTargetResponse&>(*choice->response.at(0)).entityList.size(), 2u);
  EXPECT_EQ(survey.Evaluate({Current(), Make<CustomChoiceRequired>()})->rank, 1);
  EXPECT_EQ(survey.Evaluate({Current(), Make<IntChoiceRequired>()}), nullptr);
}

TEST_F(Abilities, TheComputerCraftsTheFirstOfTheBestCardsAndShunsDominance) {
  Current().aiProfile = std::make_unique<Crafter>();
  Workshop(Suits::Fox);
  const std::vector<Entity*> cards = {&Give(HitWardBird), &Give(ForgeHammerFox), &Give(CrossbowMouse)};
  AbilityDefinition& craft = AbilityOf(Current(), abilities::CraftAbility);
  const auto choose = [&](std::vector<int> scores) {
    for (std::size_t at = 0; at < cards.size(); ++at) cards[at]->SetAttribute(KavonAttributes::CardValue, scores[at]);
    const auto choice = Evaluate(craft);
    return std::pair(choice->FirstResponse(), choice->rank);
  };
  EXPECT_EQ(choose({0, 7, 7}), std::pair(cards[1]->entityID, 7));
  // No score is above 0, so the result is the first card with rank 0, not with its own -9.
  EXPECT_EQ(choose({-9, -2, 0}), std::pair(cards[0]->entityID, 0));
  // The values of the last call still stand. The card's own ability passes on its score of -2 and
  // doesn't stop at 0.
  EXPECT_EQ(Evaluate(AbilityOf(*cards[1], abilities::CardCraftAbility))->rank, -2);

  // Both ranks lie below the 1 that an ability without an opinion gets.
  EXPECT_EQ(Evaluate(AbilityOf(Current(), abilities::ClaimDominanceAbility))->rank, -1);
  EXPECT_EQ(Evaluate(AbilityOf(Give(DominanceFox), abilities::ActivateDominanceAbility))->rank, -1);
}

}  // namespace
}  // namespace game
