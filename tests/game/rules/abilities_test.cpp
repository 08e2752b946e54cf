/*
 * Tests how abilities are run from a card, what follows when pieces are removed, and how chosen
 * pieces are placed. A test begins a match with the factions it needs, arranges pieces and
 * attributes, runs an action and then looks at the traces: the notes of the abilities, the
 * reactions of the seats, the parents of the entities and the undo node. The undo node matters
 * throughout, because an action may add one, use one up, or make the earlier steps final.
 */
#include "engine/actions/cost_action.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_answers.h"
#include "game/match/presentation_names.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/place_pieces.h"
#include "game/rules/rules_test.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

using enum Factions;

// Notes down what it was run on.
class NotingAbility : public AbilityDefinition {
 public:
  // The list belongs to the fixture and is shared by reference, so the notes of several abilities
  // stand in the order in which they were made.
  NotingAbility(KavonMatch& match, std::string name, std::vector<std::string>& notes)
      : AbilityDefinition(match, std::move(name), nullptr), notes(notes) {}

  AbilityID GetAbilityID() const override { return {}; }
  // The note is made when the cost is asked for, not when the returned action runs. That action
  // stands for a cost that is met.
  std::shared_ptr<CostAction> Cost(const Context& context) override {
    notes.push_back(name + " is paid for " + context.Target().name);
    return Make<BoolAction>(true, match);
  }
  Steps<ActionPtr> Action(Context context) override {
    notes.push_back(name + " runs on " + context.target.TypeName());
    co_return;
  }

 private:
  std::vector<std::string>& notes;
};

class AbilitiesTest : public RulesTest {
 protected:
  // The card must already have its child for abilities, so take it from CardWithAbilities(). The
  // order of the calls matters, because of several abilities that fit, the one added first runs.
  NotingAbility& AddAbility(Entity& card, std::string name) {
    NotingAbility& ability = Create<NotingAbility>(*match, std::move(name), notes);
    ability.MoveTo(card.GetChild(EntityNames::Abilities));
    return ability;
  }
  Entity& CardWithAbilities() {
    Entity& card = Place(Invalid, PieceTypes::Card, *match->playmat->deck);
    Create<Entity>(*match, EntityNames::Abilities).MoveTo(card);
    return card;
  }
  UndoNode& BeginStep(Factions faction) {
    const auto [undo, add] = match->CreateNewUndoEntry(Seat(faction));
    Run(add);
    return undo;
  }

  std::vector<std::string> notes;
};

TEST_F(AbilitiesTest, TheFirstThatFitsRuns) {
  Begin({OstrelBryx, SkerraDynasties});
  Entity& card = CardWithAbilities();
  AddAbility(card, "Other");
  for (const char* name : {"First", "Second"}) {
    NotingAbility& ability = AddAbility(card, name);
    ability.SetAttribute(KavonAttributes::AbilityType, AbilityTypes::DaylightActivated);
    ability.SetAttribute(KavonAttributes::CardTraits, {CardTrait::DefenderInterrupt});
  }

  BeginStep(OstrelBryx);
  // No ability on the card has this type. The step opened above has to survive, which shows that a
  // search without a result doesn't make anything final.
  Run(Targeting(Make<RunAbilityWithType>(AbilityTypes::PlayAbility, TargetResponseQueue({}), *match), card));
  EXPECT_TRUE(GetLatestUndoNode(*match)) << "nothing ran";
  Run(Targeting(Make<RunAbilityWithType>(AbilityTypes::DaylightActivated, TargetResponseQueue({}), *match), card));
  EXPECT_FALSE(GetLatestUndoNode(*match)) << "it can't be taken back, nor what came before";

  EXPECT_THAT(Run(Targeting(Make<RunAbilityWithTrait>(CardTrait::DefenderInterrupt, *match), card)),
              ElementsAre("PlayBattleInterrupt {", "}"));
  // Two runs leave four notes, the cost before the steps in both. Second fits as well but is
  // absent. The run by type hands the responses to the steps as their target, while the run by
  // trait hands them an entity.
  EXPECT_THAT(notes, ElementsAre("First is paid for Warrior", testing::HasSubstr("TargetResponseQueue"),
                                 "First is paid for Warrior", testing::HasSubstr("KavonEntity")));
}

// ---- Reactions to removed pieces

TEST_F(AbilitiesTest, WithoutLossesNothingFollows) {
  Begin({OstrelBryx, SkerraDynasties});
  EXPECT_THAT(Run(AbilityTriggerUtils::PostRemoveAbilityTriggers(Seat(OstrelBryx))),
              ElementsAre("PostResolveAbility {", "}"));
}

TEST_F(AbilitiesTest, OthersSettleWhatTheyLost) {
  Begin({SkerraDynasties, OstrelBryx, VessaCult, EbblingCompany});
  RulesSeat& ostrel = Seat(OstrelBryx);
  RulesSeat& ebbling = Seat(EbblingCompany);
  Create<KavonPlayArea>(*match, EntityNames::Funds, &ebbling);
  const auto trigger = [&](Factions acting, AbilityTriggerUtils::TriggerOptions options = {}) {
    // Emptied before each run, so that the sizes below count the reactions to one trigger and not
    // the sum of them.
    for (KavonPlayerEntity* player : match->players) dynamic_cast<RulesSeat&>(*player).reactions.clear();
    Run(AbilityTriggerUtils::PostRemoveAbilityTriggers(Seat(acting), options));
  };

  trigger(SkerraDynasties);
  EXPECT_EQ(Seat(VessaCult).reactions.size(), 1u) << "it looks for itself whether there is a reason";
  EXPECT_THAT(ostrel.reactions, IsEmpty());
  EXPECT_THAT(ebbling.reactions, IsEmpty());

  // Each of these gives one more seat a reason: the hospital is marked on the playmat, the lost
  // trade posts on the seat that lost them.
  match->playmat->SetAttribute(KavonAttributes::FieldHospitalAtKeep, true);
  ebbling.SetAttribute(KavonAttributes::EbblingLostTradePosts, {EntityID::New()});
  trigger(SkerraDynasties);
  EXPECT_EQ(ostrel.reactions.size(), 1u);
  EXPECT_EQ(ebbling.reactions.size(), 1u);
  trigger(SkerraDynasties, {.skipOstrelKeepFieldHospital = true});
  EXPECT_THAT(ostrel.reactions, IsEmpty());
  trigger(OstrelBryx);
  EXPECT_THAT(ostrel.reactions, IsEmpty());

  // Only who has a choice gets the device.
  EXPECT_FALSE(match->playmat->GetAttributeValue(KavonAttributes::PassedToPlayerID));
  // With the funds empty, the reaction to the same lost trade post passed the device to nobody.
  // Warriors of two factions there leave something to choose.
  Place(OstrelBryx, PieceTypes::Warrior, *ebbling.GetChild(EntityNames::Funds));
  Place(SkerraDynasties, PieceTypes::Warrior, *ebbling.GetChild(EntityNames::Funds));
  trigger(SkerraDynasties);
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::PassedToPlayerID), match->activeAccountID);
}

TEST_F(AbilitiesTest, PendingReactionsMakeAStepFinal) {
  Begin({SkerraDynasties, OstrelBryx, FenlowAlliance, VessaCult});
  const auto canUndo = [&](Factions faction) { return AbilityTriggerUtils::RemoveAbilityCanUndo(Seat(faction)); };
  Seat(OstrelBryx).SetAttribute(KavonAttributes::OutrageLocation, Node(1).entityID);
  EXPECT_TRUE(canUndo(SkerraDynasties));
  EXPECT_FALSE(canUndo(OstrelBryx));
  EXPECT_FALSE(canUndo(FenlowAlliance));
  // This stands on the seat of the cult, yet it turns the answer for the Skerra from true to
  // false, so the check has to look beyond the acting seat.
  Seat(VessaCult).SetAttribute(KavonAttributes::ZealwakeLocations, {Node(1).entityID});
  EXPECT_FALSE(canUndo(SkerraDynasties));
}

// ---- Placing what was chosen

TEST_F(AbilitiesTest, ASetupThatWasPlacedCanBeTakenBack) {
  struct Case {
    Factions faction;
    Phases phase;
    ActionUndoID undo;
  };
  // An empty identifier means that no undo step is expected. The last two cases show that it takes
  // both the right faction and the setup phase.
  for (const Case& test : std::vector<Case>{{OstrelBryx, Phases::Setup, ActionUndoIDs::SetupBuildingUndo},
                                            {EbblingCompany, Phases::Setup, ActionUndoIDs::EbblingSetupWarriors},
                                            {SkerraDynasties, Phases::Setup, {}},
                                            {OstrelBryx, Phases::Daylight, {}}}) {
    Begin({OstrelBryx, SkerraDynasties, EbblingCompany});
    match->playmat->SetAttribute(KavonAttributes::Phase, test.phase);
    match->playmat->SetAttribute(KavonAttributes::PlayerTurnLocation, 7);
    Entity& piece = Place(test.faction, PieceTypes::Warrior, *Seat(test.faction).warriorArea);
    const auto place = Make<PlacePieceAtTarget>(piece, *match);
    const auto told = Run(Targeting(place, Node(3)));
    EXPECT_EQ(piece.Parent(), &Node(3));
    EXPECT_EQ(place->returnClearing, &Node(3));
    // This has to end the test on a mismatch, because the node is dereferenced below.
    ASSERT_EQ(place->returnUndoNode != nullptr, static_cast<bool>(test.undo));
    if (!test.undo) continue;

    const bool isBuilding = test.faction == OstrelBryx;
    const UndoNode& undo = *place->returnUndoNode;
    EXPECT_EQ(undo.GetAttributeValue(TCAttributes::ActionUndoID), test.undo);
    // The step remembers the piece for a building but the clearing for the Ebbling warriors. The
    // same flag serves as a count below: one log line for the building, none for the warriors.
    EXPECT_EQ(undo.GetAttributeValue(KavonAttributes::ChosenEntity), isBuilding ? piece.entityID : Node(3).entityID);
    EXPECT_EQ(undo.GetAttributeValue(KavonAttributes::PlayerTurnLocation), 7);
    EXPECT_EQ(std::ranges::count(told, "Log.SetupBuilding.Choice"), isBuilding);
  }
}

TEST_F(AbilitiesTest, ThePlayerMayTakeBackAStepInsteadOfPlacing) {
  Begin({OstrelBryx, SkerraDynasties});
  const UndoNode& step = BeginStep(OstrelBryx);
  Entity& piece = Place(OstrelBryx, PieceTypes::Warrior, *Seat(OstrelBryx).warriorArea);
  // The undo entity takes the place of a clearing as the target. The open step then goes to the
  // box, and the piece stays where it was.
  Run(Targeting(Make<PlacePieceAtTarget>(piece, *match), *match->playmat->undo));
  EXPECT_EQ(step.Parent(), match->playmat->box);
  EXPECT_EQ(piece.Parent(), Seat(OstrelBryx).warriorArea);
}

TEST_F(AbilitiesTest, ChosenEntitiesMoveInTheOrderOfTheAnswer) {
  Begin({OstrelBryx, SkerraDynasties});
  const UndoNode& step = BeginStep(OstrelBryx);
  Entity& first = Place(OstrelBryx, PieceTypes::Item, Node(1));
  Entity& second = Place(OstrelBryx, PieceTypes::Item, Node(1));
  EntityIDTargetResponses answer;
  answer.entityID = Seat(OstrelBryx).entityID;
  // The reverse of the order in which the items were placed at the first node, so the result can't
  // come from the order on the board.
  answer.targetResponses = {Make<EntityListTargetResponse>(std::vector{second.entityID, first.entityID})};
  const auto place = Make<PlaceAllSelectedPiecesAtTarget>(Node(2), *match);
  Run(WithContext(place, Context(match->playmat, answer)));
  EXPECT_THAT(Node(2).Children(), ElementsAre(&second, &first));
  EXPECT_THAT(step.GetAttributeValue(KavonAttributes::ChosenTargets, {}), ElementsAre(second.entityID, first.entityID));
}

}  // namespace
}  // namespace game
