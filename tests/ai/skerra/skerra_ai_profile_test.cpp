/*
 * Lets the AI profile of the Skerra seat answer single questions of a real match and checks what
 * becomes of the table. A test first fills the decree, the hand and the clearings, then goes on to
 * the question with JumpTo or ResolveDecree, and calls LetItAnswer with the prompt it expects
 * there. The fixture keeps the latest question from the messages, since the profile is given the
 * question itself. Answers follow one another in the same match, so their order matters.
 */
#include "ai/skerra/skerra_ai_profile.h"

#include "ai/register.h"
#include "engine/actions/message_action.h"
#include "foundation/messages/sequence_messages.h"
#include "game/factions/skerra/skerra_test.h"
#include "game/factions/wendrik/wendrik_properties.h"

namespace ai {
namespace {

using enum DecreeTypes;

// The seat stays a person's, so that the match stops at each question; the profile answers when the test says so.
class SkerraProfile : public SkerraTest {
 protected:
  SkerraProfile() { RegisterAI(); }
  // The factory is a static member and would outlast this fixture, so it is cleared for the tests
  // that follow.
  ~SkerraProfile() override { IAIProfile::make = nullptr; }

  void SetUp() override {
    Lead(archetypes::WreckerLeader);
    Seat().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
    DismissViziers();
  }
  // Questions arrive wrapped in a sequence. Other messages leave the last question in place, so it
  // is still there when the profile is called later.
  void afterMessage(const MessagePtr& message) override {
    const auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
    if (auto asked = sequence ? std::dynamic_pointer_cast<SelectionMessage>(sequence->msg) : nullptr) question = asked;
  }

  SkerraDynastiesAIProfile& Profile() { return dynamic_cast<SkerraDynastiesAIProfile&>(*Seat().aiProfile); }
  void LetItAnswer(std::string_view prompt) {
    // A failed assertion ends only this function, and the test itself goes on. The profile isn't
    // called then, so it can't answer the wrong question.
    ASSERT_TRUE(IsAt(prompt)) << Prompt();
    Profile().MakeChoice(CopyOf(question));
  }

  std::shared_ptr<SelectionMessage> question;
};

TEST_F(SkerraProfile, FillsTheEmptyMoveColumnAndBuildsWhereTheMoveLeads) {
  Decree(Recruit, Bird);
  const auto cards = SetHand(Skerra, {Fox, Rabbit});
  JumpTo(Skerra);
  LetItAnswer("ChooseDecrees");
  EXPECT_THAT(Column(Move).Children(), ElementsAre(cards[1]));
  EXPECT_EQ(Profile().ExpectedEndOfTurnPointChange(), 0);

  // That move reaches a fox clearing.
  LetItAnswer("ChooseDecrees");
  EXPECT_THAT(Column(Build).Children(), ElementsAre(cards[0]));
  LetItAnswer("ChooseDecrees");
  EXPECT_GE(Seat().CurrentTurnLocation(), Checkpoints::Daylight);
}

TEST_F(SkerraProfile, ExpectsTurmoilWhenNoCardFitsAndPutsItOffToTheLastColumn) {
  Decree(Recruit, Bird);
  Decree(Battle, Bird);
  const auto cards = SetHand(Skerra, {Fox});
  JumpTo(Skerra);
  LetItAnswer("ChooseDecrees");
  EXPECT_EQ(Column(Build).Children(), cards);
  // The loss of two points matches the two birds in the decree.
  EXPECT_EQ(Profile().ExpectedEndOfTurnPointChange(), -2);
}

TEST_F(SkerraProfile, ACardThatOnlyASecondMoveCanServeJoinsTheMoves) {
  // The loop below empties the supply of roosts, so the build column can't serve the fox card
  // either.
  Decree(Move, Rabbit);
  while (!Seat().roosts->Children().empty()) Seat().roosts->Children().front()->MoveTo(*match->playmat->box);
  const auto cards = SetHand(Skerra, {Fox});
  JumpTo(Skerra);
  LetItAnswer("ChooseDecrees");
  EXPECT_THAT(Column(Move).Children(), Contains(cards[0])) << "in the first column it would bring turmoil at once";
}

TEST_F(SkerraProfile, RecruitsAtTheBorderAndKeepsTheBirdForLast) {
  PutRoost(11);
  PutWarriors(Skerra, 1, Node(11));
  Entity& bird = Decree(Recruit, Bird);
  Entity& rabbit = Decree(Recruit, Rabbit);
  ResolveDecree();
  LetItAnswer("_Recruit");
  EXPECT_EQ(Warriors(Skerra, Node(11)), 2);
  EXPECT_TRUE(IsExhausted(rabbit));
  EXPECT_FALSE(IsExhausted(bird));
}

TEST_F(SkerraProfile, MovesEnoughWarriorsToWinTheSiteThatTheDecreeLacks) {
  PutWarriors(Ostrel, 4, Node(7));
  Decree(Move, Rabbit);
  Decree(Build, Fox);
  ResolveDecree();
  for (const char* prompt : {"_Move", "SelectDestination", "NumberToMove", "_Build"}) LetItAnswer(prompt);
  // Four against four is enough: the roost can be built although Ostrel has lost nobody.
  EXPECT_EQ(Warriors(Skerra, Node(7)), 4);
  EXPECT_NE(RoostIn(Node(7)), nullptr);
}

TEST_F(SkerraProfile, MovesToABattleRatherThanToASite) {
  PutWarriors(Ostrel, 1, Node(9));
  Decree(Move, Rabbit);
  Decree(Battle, Mouse);
  Decree(Build, Fox);
  ResolveDecree();
  // The same rabbit move could lead to the site on 7, as in the test above. Clearing 9 is
  // preferred, because an enemy stands there for the mouse card of the battle column.
  for (const char* prompt : {"_Move", "SelectDestination", "NumberToMove"}) LetItAnswer(prompt);
  EXPECT_EQ(Warriors(Skerra, Node(9)), 3);
}

TEST_F(SkerraProfile, BattlesWhereThatMayWinASite) {
  PutWarriors(Ostrel, 1, Node(8));
  PutWarriors(Skerra, 1, Node(10));
  PutWarriors(Ostrel, 2, Node(10));
  Decree(Battle, Bird);
  Decree(Build, Fox);
  ResolveDecree();
  LetItAnswer("_Battle");
  // A bird allows a battle in any suit. Clearing 10 is chosen although two enemies stand there,
  // since winning it would give the fox card its site.
  EXPECT_THAT(Told(), Contains(testing::StartsWith("BattleClearing at BoardNode_10")));
}

// A random answer would mostly use the card that is on offer.
TEST_F(SkerraProfile, AcceptsTurmoilWhateverItsReason) {
  // With this card in play and a card in the hand of Ostrel, there is something on offer besides
  // turmoil. The assertion below makes sure of that, or accepting would prove nothing.
  PutCard(archetypes::HandPeekMouse, *Seat().persistentArea);
  SetHand(Ostrel, {Fox});
  const std::tuple<DecreeTypes, ArchetypeID, const char*> cases[] = {
      {Move, Fox, "Turmoil_Move"}, {Build, Fox, "noControl"}, {Build, Rabbit, "noBuildableSpots"}};
  for (const auto& [column, card, prompt] : cases) {
    // The leader chosen at the end of a case brings new viziers, which would add to the column
    // under test.
    DismissViziers();
    Decree(column, card);
    ResolveDecree();
    ASSERT_THAT(Offered(), Not(IsEmpty()));
    LetItAnswer(prompt);
    LetItAnswer("ChooseLeader");
  }
}

TEST_F(SkerraProfile, TakesNoLeaderWhoWouldFailToRecruit) {
  LeaveInSupply(0);
  Decree(Move, Fox);
  ResolveDecree();
  Decline();
  LetItAnswer("ChooseLeader");
  EXPECT_TRUE(Seat().UsingLeader(archetypes::VanguardLeader));
}

TEST_F(SkerraProfile, InATeamPreparesNoBattlesIfItCouldMostlyFightItsPartner) {
  const auto settings = Settings({Skerra, Ostrel, Factions::Wendbot});
  settings->GetPlayerInitData(Skerra)->skerraStartingLeader = archetypes::WreckerLeader;
  settings->SetCooperativeMode(true);
  Start(settings);
  FinishSetup();
  // Start has replaced the match that SetUp prepared, so the level and the viziers have to be set
  // again.
  Seat().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
  DismissViziers();

  SetHand(Skerra, {Rabbit});
  Decree(Move, Fox);
  ResolveDecree();
  Decline();
  LetItAnswer("ChooseLeader");
  EXPECT_TRUE(Seat().UsingLeader(archetypes::ArtificerLeader)) << "the others bring a battle card";

  DismissViziers();
  // Two cards in each of the other columns leave Battle as the empty one, which would otherwise
  // attract the next card. A rabbit still stays out of it, as it would mostly lead to fights with
  // the partner.
  for (DecreeTypes column : {Recruit, Move, Build}) {
    for (int cards = 0; cards < 2; ++cards) Decree(column, Rabbit);
  }
  dynamic_cast<IWendrikPlayerProperties&>(Player(Factions::Wendbot)).Wendrik()->MoveTo(Node(8));
  const auto battlesAfterAdding = [&](const auto& card) {
    SetHand(Skerra, {card});
    JumpTo(Skerra);
    LetItAnswer("ChooseDecrees");
    return Column(Battle).Children().size();
  };
  EXPECT_EQ(battlesAfterAdding(Rabbit), 0);
  EXPECT_EQ(battlesAfterAdding(Bird), 1) << "it can be used wherever the wanderer goes";
}

TEST_F(SkerraProfile, BirdsOfTheBuildColumnNeedWhatOtherCardsLeave) {
  Decree(Move, Rabbit);
  Decree(Build, Fox);
  JumpTo(Skerra);
  Entity& bird = PutCard(Bird, *Seat().hand);
  EXPECT_TRUE(HasMovesToSatisfyBuild(Seat()));  // by a move to clearing 7
  // The second argument names cards that must be served as well. The move to 7 yields one site and
  // the fox card takes it, so nothing is left for the bird. The warrior placed on 10 below
  // provides a second site.
  EXPECT_FALSE(HasMovesToSatisfyBuild(Seat(), {&bird}));
  PutWarriors(Skerra, 1, Node(10));
  AskAgain();
  EXPECT_TRUE(HasMovesToSatisfyBuild(Seat(), {&bird}));
}

}  // namespace
}  // namespace ai
