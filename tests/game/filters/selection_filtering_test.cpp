/*
 * Checks the filters and conditions made by KavonPlayerSelectionFiltering against questions built
 * by hand, so no match has to be played up to a prompt. Table starts a match and ties lesson to
 * it, and Offer builds a question from entities on that board. A filter first says whether it
 * applies to the question, then returns attributes that name the choices left open. Conditions are
 * callables that look at the match when called, which is why tests change the board between two
 * calls of the same object.
 */
#include "game/filters/selection_filtering.h"

#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/played_match_test.h"

namespace game {
namespace {

using enum Factions;
using namespace archetypes;
using namespace CoreAttributes;
using Steer = KavonPlayerSelectionFiltering::Steer;
constexpr int anyTurn = KavonSelectionFilter::AnyTurn;

// Real seats around an empty board; the first is the current player.
class Filters : public PlayedMatchTest {
 protected:
  // FenlowAlliance and SkerraDynasties are only opponents here. Tests that need another current
  // player call Table again with that faction first.
  Filters() { Table({OstrelBryx, SkerraDynasties, FenlowAlliance}); }

  // Begin replaces the match, so lesson must be made anew from it. Entities, filters and
  // conditions from an earlier table belong to the old match and must not be used afterwards.
  void Table(const std::vector<Factions>& factions) {
    Begin(Settings(factions));
    match->activeAccountID = match->players.front()->accountID;
    lesson.emplace(*match);
  }

  static SelectionWithTargetsRequired Offer(std::string_view prompt, const std::vector<Entity*>& offered = {},
                                            const std::vector<Entity*>& targets = {}) {
    SelectionWithTargetsRequired question;
    question.prompt = Make<LocalizableTextVariables>(prompt);
    // All offered entities share this one step and so have the same targets. Targets keep the
    // order in which they are passed, which matters to filters that take the first one that fits.
    const auto step = Make<EntityListTargetInformation>();
    for (const Entity* target : targets) step->validTargets.push_back(target->entityID);
    for (const Entity* entity : offered) question.targetMap[entity->entityID] = {step};
    return question;
  }

  // Returns the entities that a filter leaves open in both steps. The filter must be valid.
  std::vector<Entity*> Steps(const FilterPtr& filter, const SelectionMessage& question) {
    EXPECT_TRUE(filter->IsValid(question));
    // A filter may fill only one of the two steps. The unfilled one adds no entity, so the result
    // can be shorter than two.
    const MutableAttributes steps = filter->GetAttributes(question);
    return AsEntities(
        {steps.GetAttributeValue(FilterSelectionStepOne), steps.GetAttributeValue(FilterSelectionStepTwo)}, *match);
  }

  Entity& AbilityOf(Factions faction, const AbilityID& id) {
    const auto isIt = SelectAbility(id);
    // The faction must have the ability, since the search result is dereferenced at once.
    return **std::ranges::find_if(Player(faction).abilities->Children(),
                                  [&](Entity* ability) { return isIt(*ability); });
  }
  Entity& Warrior(Factions faction, int node) { return Place(faction, PieceTypes::Warrior, Node(node)); }
  void Disable(Factions faction, std::string step) {
    // The list is replaced, not extended: after disabling "Step" and then "Other", only "Other" is
    // disabled. The table of conditions further down relies on this.
    Player(faction).SetAttribute(KavonAttributes::TutorialDisabledActions, {std::move(step)});
  }

  // Optional because it can only be built once a match exists.
  std::optional<KavonPlayerSelectionFiltering> lesson;
};

TEST_F(Filters, HoldInTheirTurnForTheirPromptWhileTheirConditionDoes) {
  EXPECT_TRUE(lesson->ClearChoices(0, "prompt")->IsValid(Offer("prompt")));
  EXPECT_TRUE(lesson->ClearChoices(anyTurn, "prompt")->IsValid(Offer("prompt")));
  // The match stands at turn 0, so a filter for turn 0 or for any turn holds and one for turn 2
  // does not. Prompts are compared by case, and a question without a prompt fits none.
  EXPECT_FALSE(lesson->ClearChoices(2, "prompt")->IsValid(Offer("prompt")));
  EXPECT_FALSE(lesson->ClearChoices(0, "prompt")->IsValid(Offer("Prompt")));
  EXPECT_FALSE(lesson->ClearChoices(0, "prompt")->IsValid(SelectionWithTargetsRequired()));

  const FilterPtr filter = lesson->FinishTurn(0, "prompt", lesson->WarriorsAt(2, 9));
  // The count must be exactly two, whoever owns the warriors. Node 9 holds 1, 2 and then 3 of
  // them, so the same filter is invalid, valid and invalid again.
  for (const auto& [faction, isValid] : {std::pair(OstrelBryx, false), {FenlowAlliance, true}, {OstrelBryx, false}}) {
    Warrior(faction, 9);
    EXPECT_EQ(filter->IsValid(Offer("prompt")), isValid);
  }
}

TEST_F(Filters, MayKeepTheCameraStill) {
  const MutableAttributes attributes =
      WithCameraBlock(lesson->ClearChoices(0, "prompt"))->GetAttributes(Offer("prompt"));
  // ClearChoices sets no attribute of its own, so the camera block is the only one.
  EXPECT_EQ(attributes.size(), 1);
  EXPECT_EQ(attributes.GetAttributeValue(KavonAttributes::ForceBlockCameraMove), true);
}

TEST_F(Filters, NameAnAbilityAndTheFirstTargetThatFits) {
  Entity& march = AbilityOf(OstrelBryx, abilities::MarchAbility);
  Entity& battle = AbilityOf(OstrelBryx, abilities::BattleAbility);
  // The order matters: the first piece stands on the wrong node for the searches at 8, and the
  // second has the wrong owner for the battle.
  const std::vector<Entity*> pieces = {&Warrior(OstrelBryx, 3), &Warrior(OstrelBryx, 8), &Warrior(SkerraDynasties, 8)};
  const auto question = Offer("prompt", {&battle, &march}, pieces);
  EXPECT_THAT(Steps(lesson->MarchChoice(0, 8, "prompt"), question), ElementsAre(&march, pieces[1]));
  // No piece stands on node 5. The filter stays valid and still names the ability, leaving the
  // target open.
  EXPECT_THAT(Steps(lesson->MarchChoice(0, 5, "prompt"), question), ElementsAre(&march));
  EXPECT_THAT(Steps(lesson->MoveSourceChoice(0, 8, "prompt"), question), ElementsAre(pieces[1]));
  EXPECT_THAT(Steps(lesson->SelectAbilityWithFactionPieceAtZoneChoice(0, abilities::BattleAbility, 8, SkerraDynasties,
                                                                      "prompt"),
                    question),
              ElementsAre(&battle, pieces[2]));

  // The token is listed before the warrior, so a filter that simply took the first enemy piece
  // would choose wrongly.
  Entity& sympathy = PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(3));
  EXPECT_THAT(
      Steps(lesson->BattleAgainstWarrior(0, "prompt"), Offer("prompt", {&march, &battle}, {&sympathy, pieces[2]})),
      ElementsAre(&battle, pieces[2]));
  // On node 0 the Skerra warrior stands apart from every Ostrel Bryx piece. The question still
  // lists it as a target, but that is not enough for the filter to hold.
  pieces[2]->MoveTo(Node(0));
  EXPECT_FALSE(lesson->BattleAgainstWarrior(0, "prompt")->IsValid(question));
}

TEST_F(Filters, PressTheButtonThatIsMeantUnlessItIsDisabled) {
  ArchetypeCustomChoiceRequired offer;
  // The position in the list is the number that a filter must return, so the order of the calls to
  // add decides the expected values.
  const auto add = [&](const auto& attribute, auto value, bool isDisabled) {
    auto button = std::make_shared<MutableAttributes>();
    button->SetAttribute(attribute, value);
    button->SetAttribute(KavonAttributes::Disabled, isDisabled);
    offer.buttons.push_back(button);
  };
  const auto chosen = [&](const FilterPtr& filter) {
    return filter->GetAttributes(offer).GetAttributeValue(ForceIntChoice);
  };

  add(KavonAttributes::BuildingType, BuildingTypes::Workshop, true);
  add(KavonAttributes::BuildingType, BuildingTypes::Sawmill, false);
  EXPECT_EQ(chosen(lesson->SelectBuilding(0, BuildingTypes::Sawmill, Steer::Force)), 1);
  // Workshop is button 0 but disabled, and Recruiter has no button. Both give -1, so a missing
  // button and a disabled one look the same to the caller.
  EXPECT_EQ(chosen(lesson->SelectBuilding(0, BuildingTypes::Workshop, Steer::Force)), -1);
  EXPECT_EQ(chosen(lesson->SelectBuilding(0, BuildingTypes::Recruiter, Steer::Force)), -1);

  // Emptying the list makes the indices start at 0 again, so Riverboats is button 1.
  offer.buttons.clear();
  add(KavonAttributes::EbblingService, EbblingService::HandCard, true);
  add(KavonAttributes::EbblingService, EbblingService::Riverboats, false);
  EXPECT_EQ(chosen(lesson->RequireBuyEbblingService(0, EbblingService::Riverboats, Steer::Force)), 1);
  EXPECT_EQ(chosen(lesson->RequireBuyEbblingService(0, EbblingService::HandCard, Steer::Force)), -1);
}

TEST_F(Filters, ResolveTheDecreeByClearingOrByPiece) {
  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  const std::vector<Entity*> cards = {&PutCard(AmbushBird, *skerra.moveDecree),
                                      &PutCard(AmbushFox, *skerra.moveDecree)};
  const std::vector<Entity*> places = {&Warrior(SkerraDynasties, 5), &Node(5)};
  const auto resolve = [&](DecreeTypes column, const ArchetypeID& card) {
    return Steps(lesson->SkerraAction(0, 5, card, column), Offer(SkerraPrompts::Resolve(column), places, cards));
  };
  // The column decides what the first step names: Move takes the warrior on node 5, Build takes
  // the node itself. The fox is the second card, so it must be found by its archetype and not by
  // its position.
  EXPECT_THAT(resolve(DecreeTypes::Move, AmbushFox), ElementsAre(places[0], cards[1]));
  EXPECT_THAT(resolve(DecreeTypes::Build, {}), ElementsAre(places[1]));

  const Condition isFresh = lesson->SkerraCardNotExhausted(AmbushFox, DecreeTypes::Move, skerra);
  EXPECT_TRUE(isFresh());
  cards[1]->SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  EXPECT_FALSE(isFresh());
}

TEST_F(Filters, AvertTheSecondTurmoil) {
  Table({SkerraDynasties, OstrelBryx});
  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  PutCard(VanguardLeader, *skerra.activeLeader);
  Entity& card = PutCard(AmbushFox, *skerra.recruitDecree);
  // The card lies in the recruit column and is also noted as assigned this turn. The filter must
  // pick it rather than the hand card, which is offered first.
  skerra.SetAttribute(KavonAttributes::DecreesAssignedThisTurn, {card.entityID});
  const FilterPtr filter = lesson->PreventSkerraRecruitTurmoil();
  const auto question = Offer(SkerraPrompts::ChooseDecrees, {&PutCard(AmbushBird, *skerra.hand), &card});
  // The filter needs an earlier turmoil and a board without a roost. It fails here for want of the
  // first, holds once the attribute is set, and fails again when a roost stands on node 0.
  EXPECT_FALSE(filter->IsValid(question));
  skerra.SetAttribute(KavonAttributes::HasTurmoiledThisGame, true);
  EXPECT_THAT(Steps(filter, question), ElementsAre(&card));
  PutBuilding(SkerraDynasties, BuildingTypes::Roost, Node(0));
  EXPECT_FALSE(filter->IsValid(question));
}

TEST_F(Filters, ConditionsReadTheMatchEachTime) {
  const auto& alliance = *match->GetPlayerOfType<FenlowAlliancePlayer>();
  const auto set = [&](const auto& key, auto value) { Player(OstrelBryx).SetAttribute(key, value); };
  // The conditions are all made before the first change, so one that kept a value from its
  // creation would stay false. The changes are wrapped in functions because each condition must be
  // seen false beforehand.
  const std::pair<Condition, std::function<void()>> turnsTrue[] = {
      {lesson->TokenExists(TokenTypes::Keep, false, 1), [&] { PutToken(OstrelBryx, TokenTypes::Keep, Node(0)); }},
      {lesson->BuildingExists(BuildingTypes::Sawmill, true, 0),
       [&] { PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(1)); }},
      {lesson->CardInHand(AmbushFox, alliance), [&] { PutCard(AmbushFox, *alliance.hand); }},
      {lesson->CardInSupporters(AmbushFox, alliance), [&] { PutCard(AmbushFox, *alliance.supporters); }},
      {lesson->HasMoreThanActions(0), [&] { set(KavonAttributes::RemainingActions, 1); }},
      {lesson->HasRemainingActions(3), [&] { set(KavonAttributes::RemainingActions, 3); }},
      {lesson->NoMoreActions(), [&] { set(KavonAttributes::RemainingActions, 0); }},
      {lesson->Not(lesson->CanRecruit()), [&] { set(KavonAttributes::HasRecruited, true); }},
      {lesson->PlayerHasRestriction("Step", false), [&] { Disable(OstrelBryx, "Step"); }},
      {lesson->PlayerHasRestriction("Step", true), [&] { Disable(OstrelBryx, "Other"); }},
      {Or(lesson->OpponentHasRestriction("Other"), lesson->AtLeastRound(1)),
       [&] {
         Player(FenlowAlliance).SetAttribute(TCAttributes::IsAIPlayer, true);
         Disable(FenlowAlliance, "Other");
       }},
  };
  // The rows build on each other and can't be reordered freely. Remaining actions go 1, 3, 0, so
  // HasRemainingActions(3) starts at 1 and NoMoreActions at 3. In the last row "Other" is already
  // disabled for OstrelBryx, which shows that a player's own restriction doesn't count as an
  // opponent's.
  for (int row = 0; const auto& [condition, change] : turnsTrue) {
    EXPECT_FALSE(condition()) << row;
    change();
    EXPECT_TRUE(condition()) << row;
    ++row;
  }

  Table({SkerraDynasties, FenlowAlliance});
  // SkerraDynasties is now the current player, and no remaining actions have been set.
  // NoMoreActions holds while HasRemainingActions(0) doesn't, so the two can't stand in for each
  // other.
  EXPECT_TRUE(lesson->NoMoreActions()());
  EXPECT_FALSE(lesson->HasRemainingActions(0)());
}

}  // namespace
}  // namespace game
