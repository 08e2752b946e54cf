/*
 * Follows the cult through its setup and whole turns: choosing a corner and an outcast, the change
 * of outcast at the start of a turn, and crafting and drawing in the evening. The setup tests play
 * forward from a normal start, while the turn tests take a bare board, fill the lost souls or the
 * hand and jump to the turn. What matters is often the order of the steps, as the cards that one
 * step moves are counted by the next.
 */
#include "engine/tc_attributes.h"
#include "game/factions/vessa/cult_test.h"
#include "game/match/prompts.h"

namespace game {
namespace {

using testing::SizeIs;
using CultSetup = CultTest;

TEST_F(CultSetup, BesideOneHomeItStartsOppositeUnaskedAndOnlyTheOutcastCanBeTakenBack) {
  Start({Them, Us});
  PlayUntil([&] { return Asked() == Us; });
  EXPECT_EQ(Prompt(), Prompts::Outcast);
  EXPECT_EQ(ButtonCount(), 3);
  // The keep is in 0, so the cult begins in 8, with four warriors there and one in each of 6, 7
  // and 9.
  EXPECT_THAT(Gardens(), ElementsAre(8));
  EXPECT_THAT(Clearings(Cult().GetActivePieces(PieceTypes::Warrior, Us)), ElementsAre(6, 7, 8, 8, 8, 8, 9));

  // An answer that names nothing is turned down, and the same question stays open.
  Answer(Make<GameCustomChoice>(match->gameID, -1, Question().counter));
  EXPECT_EQ(Prompt(), Prompts::Outcast) << "there is no going on without one";
  ChooseButton(1);
  EXPECT_EQ(Cult().OutcastSuit(), Fox);
  EXPECT_EQ(Cult().OutcastType(), Outcast);
  EXPECT_EQ(LogKeys().back(), "log.cult.outcast");
  EXPECT_THAT(ConspiracyCosts(), ElementsAre(2, 2, 2, 3));

  Reload();
  ASSERT_EQ(Prompt(), VessaPrompts::SetupUndo);
  Undo();
  EXPECT_EQ(Prompt(), Prompts::Outcast);
  EXPECT_EQ(Cult().OutcastSuit(), Invalid);
  ChooseButton(2);
  // After the undo the choice is made anew; declining to take it back passes the game on to the
  // next player.
  Decline();
  EXPECT_EQ(Asked(), Them);
  EXPECT_EQ(Cult().OutcastSuit(), Mouse);
}

TEST_F(CultSetup, ItChoosesAmongTheCornersThatAreLeftAndMayChooseAgain) {
  // The corners are 0, 2, 8 and 11. The first two factions of the first case occupy 0 and 8, while
  // the Rebels hold no corner, which leaves all four.
  const std::pair<std::vector<Factions>, std::vector<int>> cases[] = {{{Them, Factions::SkerraDynasties, Us}, {2, 11}},
                                                                      {{Rebels, Us}, {0, 2, 8, 11}}};
  for (const auto& [factions, corners] : cases) {
    Start(factions);
    PlayUntil(VessaPrompts::ChooseStarting);
    EXPECT_EQ(Clearings(Offered()), corners);
    const std::vector<std::string> log = Log();

    Choose(Node(2));
    // Three buttons are the outcast suits; the fourth, index 3, goes back to the corners. Warriors
    // and log must then be as before the first choice.
    ASSERT_EQ(ButtonCount(), 4);
    ChooseButton(3);
    EXPECT_EQ(Prompt(), VessaPrompts::ChooseStarting);
    EXPECT_EQ(Count(Cult().warriorArea), 25);
    EXPECT_EQ(Log(), log);
    Choose(Node(11));
    EXPECT_THAT(Gardens(), ElementsAre(11));
  }
}

using CultTurn = CultTest;

TEST_F(CultTurn, TheOutcastFollowsTheLostSouls) {
  const struct {
    OutcastTypes before;
    SuitList souls;
    Suits suit;
    OutcastTypes type;
    // The line tells whether the suit moved, turned hated or stayed as it was.
    const char* line;
  } cases[] = {{Hated, {Mouse, Mouse, Fox, Bird, Bird, Bird}, Mouse, Outcast, "log.cult.outcast"},
               {Outcast, {Mouse, Rabbit}, Fox, Hated, "log.cult.outcast.hated"},
               {Outcast, {Fox, Fox, Mouse}, Fox, Hated, "log.cult.outcast.hated"},
               {Hated, {}, Fox, Hated, "log.cult.outcast.no.change"}};
  // Birds don't count, so two Mouse cards beat one Fox and the new suit starts as Outcast. A tie,
  // or Fox leading again, keeps the suit and makes it Hated. With no souls and Fox already hated,
  // nothing changes. The souls are discarded in each case.
  for (const auto& [before, souls, suit, type, line] : cases) {
    StartBare();
    SetOutcast(Fox, before);
    Fill(*Cult().lostSouls, souls);
    JumpTo(Us);
    Reload();
    EXPECT_EQ(Cult().OutcastSuit(), suit);
    EXPECT_EQ(Cult().OutcastType(), type);
    EXPECT_THAT(LogKeys(), Contains(line));
    EXPECT_EQ(ConspiracyCosts().back(), type == Hated ? 2 : 3);
    EXPECT_THAT(match->playmat->discard->Children(), SizeIs(souls.size()));
  }
}

TEST_F(CultTurn, TakingBackAStepBeforeItBringsBackOutcastAndLostSouls) {
  // Whether the card is used or declined, the outcast changes afterwards, and undoing all the way
  // must bring back the marker and both lost souls. The dominance card is the special one, as it
  // leaves for an area of its own.
  for (const bool usesCard : {false, true}) {
    StartBare();
    PutGardens({5});
    Entity& card = PutCard(archetypes::RuleTallyBird, *Cult().persistentArea);
    Fill(*Cult().lostSouls, {Mouse});
    PutCard(archetypes::DominanceMouse, *Cult().lostSouls);
    JumpTo(Us);
    const auto before = Position();

    usesCard ? Use(card) : Decline();
    PlayUntil([&] { return Cult().OutcastSuit() == Mouse; });
    EXPECT_EQ(Count(match->playmat->dominanceArea), 1);
    while (CanUndo()) Undo();
    EXPECT_EQ(Position(), before) << usesCard;
  }
}

TEST_F(CultTurn, ALessonMayHoldTheOutcastStill) {
  StartBare();
  // Only the marker is held still; the lost souls are discarded all the same.
  Cult().SetAttribute(KavonAttributes::TutorialDisabledActions, {"SetOutcast"});
  Fill(*Cult().lostSouls, {Mouse});
  JumpTo(Us);
  EXPECT_EQ(Cult().OutcastSuit(), Fox);
  EXPECT_EQ(Count(Cult().lostSouls), 0);
}

TEST_F(CultTurn, RestlessSoulsTakeThePlaceOfTheHandWhichThenCountsForTheOutcast) {
  StartBare([](auto& seat) { seat.cultStartTurnSwapLostSouls = true; });
  match->playmat->SetAttribute(TCAttributes::OnTurn, 3);
  Fill(*Cult().lostSouls, SuitList(9, Rabbit));
  Fill(*Cult().hand, {Mouse, Mouse, Mouse});
  JumpTo(Us);
  // Nine Rabbit cards wait, but seven come to the hand. The three Mouse cards swapped out for them
  // then decide the outcast, so the swap must come before the count.
  EXPECT_THAT(Cult().HandOfSuit(Rabbit), SizeIs(7));
  EXPECT_EQ(Count(Cult().hand), 7);
  EXPECT_EQ(Cult().OutcastSuit(), Mouse);
}

TEST_F(CultTurn, RevealedCardsReturnInTimeToBeCraftedAndTheTurnIsForgotten) {
  StartBare();
  PutGardens({5, 5});
  Entity& hammer = PutCard(archetypes::ForgeHammerFox, *Cult().hand);
  Entity& other = PutCard(archetypes::FoxSweepFox, *Cult().hand);
  JumpTo(Us, VessaCheckpoints::Rituals);
  EXPECT_FALSE(OfferedAbility(hammer));
  // Two fox gardens score 2 points and spend this card. That leaves the hammer as the one Fox card
  // to show for recruiting, so it has to be back in hand before crafting, where it brings the
  // other 2 points.
  Use(abilities::CultScoreAbility, {&other});
  Use(abilities::CultRecruitAbility, {&Node(7)});

  ASSERT_EQ(Prompt(), Prompts::CraftActivations);
  Use(hammer);
  PlayToTurnOf(Them);
  EXPECT_EQ(Points(Us), 2 + 2);
  EXPECT_EQ(Count(Cult().hand), 2) << "the second garden of a suit draws a card";
  EXPECT_THAT(Cult().GetAttributeValue(KavonAttributes::ScoredSuits, {}), IsEmpty());
}

TEST_F(CultTurn, ACardThatALostGardenHasCostIsFinalWithTheStepsBeforeIt) {
  StartBare();
  Fill(*Cult().hand, {Mouse, Mouse});
  Fill(*Player(Them).hand, {Fox});
  Player(Them).SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(5).entityID, {1}}});
  JumpTo(Them, Checkpoints::Daylight);
  ASSERT_TRUE(IsAt("FieldHospitalSelection"));
  // Marks a garden as lost in clearing 5, by hand, while the hospital question is open. Settling
  // it takes one of the two cards, and from then on nothing before it can be undone.
  Cult().SetAttribute(KavonAttributes::ZealwakeLocations, {Node(5).entityID});
  Choose(*Offered().front());
  PlayUntil("OstrelBryxChoicePhase");
  EXPECT_EQ(Count(Cult().hand), 1);
  EXPECT_FALSE(CanUndo());
}

}  // namespace
}  // namespace game
