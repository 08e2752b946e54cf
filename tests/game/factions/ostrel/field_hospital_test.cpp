/*
 * Checks battle losses of the industrial faction and the field hospital, which returns fallen
 * warriors to the keep for a card matching the clearing where they fell. Losses arise from a real
 * battle through BeginAttack or SufferAttack, or are written straight into the faction's attribute
 * by Lost. They wait there in batches until the owner's turn, except that a loss at the keep can
 * be settled during the attacker's turn. The later tests cover undo, batches that can't be served,
 * and the free variant. SetUpHome leaves one warrior in the clearings used here, which the
 * expected counts include.
 */
#include "game/factions/ostrel/ostrel_test.h"

// What the industrial faction loses in battle, and how it gets warriors back.
namespace game {
namespace {

using testing::HasSubstr;

class OstrelLosses : public OstrelTest {
 protected:
  static constexpr const char* HospitalPrompt = "FieldHospitalSelection";

  // Each pair is a clearing and the sizes of its batches, one per battle lost there. Call it
  // before JumpTo, since the hospital works through what it finds when the turn begins.
  void Lost(const std::vector<std::pair<int, std::vector<int>>>& losses) {
    OrderedMap<EntityID, std::vector<int>> waiting;
    for (const auto& [clearing, batches] : losses) waiting[Node(clearing).entityID] = batches;
    Ostrel().SetAttribute(KavonAttributes::FieldHospitalLocations, waiting);
  }
  bool NothingWaits() { return Ostrel().GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}).empty(); }

  // The insurgents attack in their evening. They deal this many hits, and take none.
  void BeginAttack(int clearing, int hits) {
    PutWarriors(FenlowAlliance, 3, Node(clearing));
    PutBuilding(FenlowAlliance, Base, Node(10));
    // Officers give the insurgents actions in their evening, and without them there would be no
    // attack.
    PutWarriors(FenlowAlliance, 2, *Player(FenlowAlliance).GetChild(EntityNames::OfficerPile));
    JumpTo(FenlowAlliance, Checkpoints::Evening);
    LoadDice(hits, 0);
    Use(abilities::BattleAbility, {TargetsOf(*OfferedAbility(abilities::BattleAbility)).at(0)});
  }
  void SufferAttack(int clearing, int hits) {
    BeginAttack(clearing, hits);
    // Stops as soon as the last warrior has left the clearing. Questions about buildings and
    // tokens, or about the hospital, may still be to come.
    PlayUntil([&] { return Own(clearing) == 0; });
  }
};

TEST_F(OstrelLosses, TheOwnerChoosesAmongPiecesThatDiffer) {
  SetUpHome(FenlowAlliance);
  PutWarriors(OstrelBryx, 1, Node(2));
  Put(Sawmill, {2});
  PutWood({2});
  // Two warriors stand here, one from the setup and one added. They take two of the three hits, so
  // the last one falls on either the sawmill or the wood.
  SufferAttack(2, 3);
  ASSERT_TRUE(IsAt("ChoosePiecesToRemove"));
  EXPECT_EQ(Asked(), OstrelBryx);
  Choose(*Node(2).GetChild(EntityNames::Sawmill));
  EXPECT_THAT(WoodOnBoard(), ElementsAre(2));
  EXPECT_EQ(Ostrel().GetBuildingCost(Sawmill), 1);
}

TEST_F(OstrelLosses, AmongEqualPiecesNobodyIsAsked) {
  SetUpHome(FenlowAlliance);
  PutWarriors(OstrelBryx, 1, Node(2));
  PutWood({2, 2});
  SetHand(OstrelBryx, {Mouse});
  SufferAttack(2, 3);
  // The warriors fell away from the keep, so the matching mouse card isn't asked for until the
  // owner's own turn.
  EXPECT_EQ(Asked(), FenlowAlliance) << "the hospital waits, too";
  EXPECT_THAT(WoodOnBoard(), ElementsAre(2));

  PlayUntil(OstrelBryx, HospitalPrompt);
  EXPECT_THAT(PromptText(), HasSubstr("2 fell"));
}

TEST_F(OstrelLosses, ALossAtTheKeepIsSettledInTheAttackersTurn) {
  SetUpHome(FenlowAlliance);
  SetHand(OstrelBryx, {Mouse, Fox});
  SufferAttack(0, 1);
  EXPECT_EQ(Asked(), OstrelBryx);
  Reload();
  ASSERT_TRUE(IsAt(HospitalPrompt));
  EXPECT_EQ(Asked(), OstrelBryx);
  // The keep stands in a fox clearing, so the fox card is offered and the mouse isn't.
  ASSERT_EQ(Offered().size(), 1u);
  Choose(*Offered()[0]);

  EXPECT_EQ(Own(0), 1);
  EXPECT_EQ(LogKeys().back(), "Log.Field.Hospitals.one");
  EXPECT_TRUE(NothingWaits());
  EXPECT_EQ(Asked(), FenlowAlliance);
  EXPECT_FALSE(CanUndo()) << "the attacker can't take back what the other chose";
}

TEST_F(OstrelLosses, ALossAtTheKeepWithoutACardWaitsAlsoAfterABattleOfItsOwnThere) {
  SetUpHome(FenlowAlliance);
  PutWarriors(OstrelBryx, 2, Node(0));
  PutWarriors(FenlowAlliance, 1, Node(0));
  SetHand(OstrelBryx, {Fox});
  BeginActions();
  LoadDice(1, 1);
  Use(abilities::BattleAbility, {TargetsOf(*OfferedAbility(abilities::BattleAbility)).at(0)});
  PlayUntil(HospitalPrompt);
  Choose(*Offered()[0]);
  // The first battle's loss is paid for and settled. The second loss in the same clearing must be
  // treated as new, and with only a mouse card in hand it waits instead of being asked about or
  // dropped.
  ASSERT_TRUE(NothingWaits());

  SetHand(OstrelBryx, {Mouse});
  SufferAttack(0, 3);
  PlayUntil([&] { return Asked() == FenlowAlliance; });
  EXPECT_FALSE(NothingWaits());
}

TEST_F(OstrelLosses, EachBatchCostsACardAndTheLargestComesFirst) {
  SetUpHome();
  SetHand(OstrelBryx, {Rabbit, Fox, Bird, Rabbit});
  Lost({{1, {2, 2}}, {5, {3}}, {9, {1}}});
  JumpTo(OstrelBryx);
  // The batch of three in fox clearing 5 can take the fox or the bird. Then come the two batches
  // of rabbit clearing 1, kept apart: three cards fit the first, and two are left for the second.
  for (const auto& [warriors, cards] : {std::pair{"3 fell", 2u}, {"2 fell", 3u}, {"2 fell", 2u}}) {
    Reload();
    EXPECT_THAT(PromptText(), HasSubstr(warriors));
    ASSERT_EQ(Offered().size(), cards);
    Choose(*Offered()[0]);
  }
  EXPECT_FALSE(IsAt(HospitalPrompt)) << "no card is left for the mouse clearing";
  EXPECT_TRUE(NothingWaits());
  // One warrior was there, and 3, 2 and 2 came back. The rabbit card left over doesn't fit mouse
  // clearing 9, so that batch lapses.
  EXPECT_EQ(Own(0), 8);
  EXPECT_EQ(Ostrel().hand->Children().size(), 1u);
}

// In one challenge, warriors stand in the forests, and a crafted card can give one of them up. Forests have no suit.
TEST_F(OstrelLosses, OnlyABirdReturnsWarriorsFromAForest) {
  SetUpHome();
  SetHand(OstrelBryx, {Fox, Bird});
  // Index 12 lies past the twelve clearings, 0 to 11, and so names a forest.
  Lost({{12, {1}}});
  JumpTo(OstrelBryx);
  EXPECT_THAT(PromptText(), HasSubstr("1 fell in a forest. Spend a bird card"));
  ASSERT_EQ(Offered().size(), 1u);
  Choose(*Offered()[0]);
  EXPECT_TRUE(NothingWaits());
  EXPECT_EQ(Own(0), 2);
}

TEST_F(OstrelLosses, PayingAndDecliningAreTakenBack) {
  SetUpHome();
  // Three rivals outnumber the one warrior at the keep. Paying brings three back and makes it 4
  // against 3, so the ruler shows at once whether they arrived.
  PutWarriors(SkerraDynasties, 3, Node(0));
  SetHand(OstrelBryx, {Bird, Bird});
  Lost({{5, {3}}, {1, {1}}});
  JumpTo(OstrelBryx);
  const auto before = Position();
  for (bool pays : {true, false}) {
    pays ? Choose(*Offered()[0]) : Decline();
    EXPECT_EQ(Node(0).GetRulingFaction(), pays ? OstrelBryx : SkerraDynasties);
    EXPECT_THAT(PromptText(), HasSubstr("1 fell"));
    // Undo has to restore the larger batch ahead of the smaller one, which by now is the one being
    // asked about. It also lets the second round start from the same position.
    Undo();
    EXPECT_THAT(PromptText(), HasSubstr("3 fell"));
    EXPECT_EQ(Position(), before);
  }
}

TEST_F(OstrelLosses, TheHospitalWinsNoDominanceBeforeTheNextTurn) {
  SetUpHome();
  Ostrel().SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  PutCard(archetypes::DominanceFox, *Ostrel().persistentArea);
  // It rules two of the four fox clearings, and the keep's once warriors have come back.
  for (int clearing : {0, 10}) PutWarriors(SkerraDynasties, 3, Node(clearing));
  SetHand(OstrelBryx, {Bird, Bird});
  Lost({{5, {3}}, {1, {1}}});
  JumpTo(OstrelBryx);
  Choose(*Offered()[0]);
  // The condition for winning is met, with 4 warriors against 3 at the keep, yet the match must go
  // on because the turn's check came before the hospital.
  ASSERT_TRUE(Ostrel().WinsBecauseOfDominance());
  Decline();
  while (!IsOver() && !IsAt(HospitalPrompt)) Undo();
  EXPECT_FALSE(match->WinnerExists());
}

TEST_F(OstrelLosses, TakingBackTheHospitalDoesNotEscapeAnOutrage) {
  // Covers paying and declining with actions left, and declining when the battle used the only
  // action, so that nothing else of the turn follows.
  for (const auto& [actions, pays] : {std::pair{3, false}, {3, true}, {1, false}}) {
    SCOPED_TRACE(testing::PrintToString(std::pair{actions, pays}));
    SetUpHome(FenlowAlliance);
    SetHand(OstrelBryx, {Fox, Fox, Fox});
    PutWarriors(OstrelBryx, 2, Node(5));
    PutWarriors(FenlowAlliance, 1, Node(5));
    Entity& sympathy = PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(5));
    BeginActions(actions);
    LoadDice(2, 2);
    Use(abilities::BattleAbility, {TargetsOf(*OfferedAbility(abilities::BattleAbility)).at(0)});
    PlayUntil(HospitalPrompt);
    ASSERT_NE(sympathy.Parent(), &Node(5));
    // Done twice, because an undo that lost the pending outrage would show only when the hospital
    // is answered again. Three cards on offer mean that neither the payment nor the outrage has
    // kept one.
    for (int attempt = 0; attempt < 2; ++attempt) {
      pays ? Choose(*Offered()[0]) : Decline();
      ASSERT_TRUE(IsAt("Outrage"));
      Undo();
      ASSERT_TRUE(IsAt(HospitalPrompt));
      EXPECT_EQ(Offered().size(), 3u);
    }
  }
}

TEST_F(OstrelLosses, WhoeverComesBackCanActWithWhatIsLeftOfTheTurn) {
  SetUpHome();
  for (int clearing = 0; clearing < 12; ++clearing) Clear(Node(clearing));
  // Clearing every node took the keep off the map too, and warriors can't return without it.
  Ostrel().Keep()->MoveTo(Node(0));
  PutWarriors(OstrelBryx, 2, Node(5));
  PutWarriors(SkerraDynasties, 3, Node(5));
  SetHand(OstrelBryx, {Fox});
  BeginActions();
  // Both of its warriors fall, which empties the map of them. The march at the end is possible
  // only because the hospital brought them back to the keep.
  LoadDice(2, 2);
  Use(abilities::BattleAbility, {TargetsOf(*OfferedAbility(abilities::BattleAbility)).at(0)});
  PlayUntil(HospitalPrompt);
  Choose(*Offered()[0]);
  ASSERT_TRUE(IsAt(ActionPrompt)) << Prompt();
  EXPECT_EQ(Actions(), 2);
  Use(abilities::MarchAbility, {WarriorOn(0)});
}

TEST_F(OstrelLosses, ABatchLapsesWithoutAKeepOrEnoughWarriors) {
  // In turn: the keep has been removed by another player, the keep is still among the faction's
  // own tokens, and the supply holds two warriors for a batch of three. The last shows that a
  // batch returns whole or not at all.
  const std::function<void()> hindrances[] = {
      [&] { Ostrel().Keep()->MoveTo(Ostrel().GetRemoveDestination(*Ostrel().Keep(), Player(SkerraDynasties))); },
      [&] { Ostrel().Keep()->MoveTo(Ostrel().tokensArea); },
      [&] { LeaveInSupply(*Ostrel().warriorArea, 2); },
  };
  for (const auto& hinder : hindrances) {
    SetUpHome();
    SetHand(OstrelBryx, {Bird});
    Lost({{5, {3}}});
    hinder();
    JumpTo(OstrelBryx);
    EXPECT_FALSE(IsAt(HospitalPrompt));
    EXPECT_TRUE(NothingWaits());
    EXPECT_EQ(Own(0), 1);
  }
}

TEST_F(OstrelLosses, AScenarioMayMakeTheHospitalFree) {
  const auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->options["FreeFieldHospital"] = "True";
  SetUpHome(settings);
  Lost({{5, {3}}});
  BeginActions();
  EXPECT_TRUE(IsAt(ActionPrompt));
  EXPECT_EQ(Own(0), 4);
  // The return happened without a choice, so there is no step to take back.
  EXPECT_FALSE(CanUndo());
}

TEST_F(OstrelLosses, AFreeHospitalAtTheKeepAsksForNoCardEither) {
  const auto settings = Settings({OstrelBryx, FenlowAlliance});
  settings->options["FreeFieldHospital"] = "True";
  SetUpHome(settings);
  SetHand(OstrelBryx, {});
  BeginAttack(0, 1);
  // There is no prompt to wait for, so the log entry marks the moment the warrior is back.
  PlayUntil([&] { return LogKeys().back() == "Log.Field.Hospitals.one"; });
  EXPECT_EQ(Own(0), 1);
  EXPECT_EQ(Asked(), FenlowAlliance);
}

}  // namespace
}  // namespace game
