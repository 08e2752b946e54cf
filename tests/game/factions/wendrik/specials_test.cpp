/*
 * Checks special actions of the wanderer's characters by playing a match through its prompts. A
 * test lays out pieces, items and cards on a bare board, jumps to a turn checkpoint, then uses
 * abilities and answers the questions that follow. Undo() has to bring back the Position() noted
 * before a step, and Reload() has to resume a match halfway through a choice. Where the save made
 * during a step matters, the fixture's list of saves is cleared first, and its front is loaded
 * afterwards as savedFile.
 */
#include "foundation/util/sequences.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wanderer_test.h"
#include "game/records/playmat_records.h"

namespace game {
namespace {

class WandererSpecials : public WandererTest {
 protected:
  // The first items on offer take the hits.
  void TakeHits(int hits) {
    // A failed ASSERT leaves just this helper, so the calling test runs on.
    ASSERT_EQ(Prompt(), WendrikPrompts::Damage);
    std::vector<Entity*> items = Offered();
    // Cuts the offer down to the first entries. With fewer items on offer than hits, resize would
    // pad the list with null pointers, so callers must give the player enough items.
    items.resize(hits);
    ChooseAll(items);
  }

  // Copies of the records in the order they were saved. After a clear(), front() is the first save
  // that the next step made.
  std::vector<std::shared_ptr<SaveData>> saves;
  void afterSave(const SaveData& record) override { saves.push_back(Make<SaveData>(record)); }
};

TEST_F(WandererSpecials, ThePilfererTakesOneCardAndLeavesTheRestInOrder) {
  using namespace archetypes;
  StartBare(Pilferer, {Them, Third});
  PutWarriors(Them, 1, Node(5));
  PutWarriors(Third, 1, Node(5));
  const auto hand = SetHand(Them, {AmbushBird, FoxSweepFox, MouseSweepMouse, RabbitSweepRabbit, RoadBootsFox});
  Give(Torch);
  Give(Boot);
  Daylight();
  // Third has a warrior here too, but StartBare() has emptied its hand, so there is nothing to
  // take from it.
  EXPECT_THAT(TargetsOf(*OfferedAbility(abilities::StealAbility)), ElementsAre(&Warrior()));
  Use(abilities::StealAbility, {&Warrior()});
  ASSERT_EQ(Count(Me().hand), 1);
  // Which card was taken isn't fixed, so the expected rest is worked out from whatever arrived:
  // the other four, in their old order.
  EXPECT_EQ(Player(Them).hand->Children(), Without(hand, Me().hand->Children()));
  EXPECT_EQ(Me().FreshItems(Torch), 0);
  EXPECT_FALSE(CanUndo());
}

TEST_F(WandererSpecials, TheMendersHideoutEndsDaylightAndLeavesNoTraceWhenTakenBack) {
  StartBare(Mender);
  const std::vector items = {&Give(Sack, {Damaged}), &Give(Boot, {Damaged}), &Give(Torch, {Damaged, Exhausted})};
  Give(Sword, {Damaged});
  Give(Torch);
  // A card of the evening gives the chance to take it back.
  PutCard(archetypes::DuskMoveRabbit, *Me().persistentArea);
  Daylight();
  // Position() includes the turn location, so the comparison at the end also proves that the turn
  // went back into daylight.
  const auto before = Position();
  Use(abilities::HideoutAbility, items);
  // Four items were damaged and three were chosen, which leaves the sword.
  EXPECT_EQ(Me().GetAllDamagedItems().size(), 1u);
  EXPECT_EQ(Me().CurrentTurnLocation(), Checkpoints::DaylightDone) << "though a boot is fresh";
  Undo();
  EXPECT_EQ(Prompt(), Prompts::WendrikDaylight);
  EXPECT_EQ(Position(), before);
}

TEST_F(WandererSpecials, TheSalvagerTakesAMatchingDiscardInAClearing) {
  StartBare(Salvager);
  Entity& discard = *match->playmat->discard;
  PutCard(archetypes::MouseSweepMouse, discard);
  Entity& fox = PutCard(archetypes::FoxSweepFox, discard);
  Entity& bird = PutCard(archetypes::AmbushBird, discard);
  Give(Torch);
  Give(Boot);
  Daylight();
  const auto before = Position();
  // The pawn stands in fox clearing 5: the fox card matches, the bird goes with any suit, and the
  // mouse is left out.
  EXPECT_THAT(TargetsOf(*OfferedAbility(abilities::SalvagerAbility)), ElementsAre(&fox, &bird));
  Use(abilities::SalvagerAbility, {&fox});
  EXPECT_EQ(std::pair(Count(Me().hand), Me().FreshItems(Torch)), std::pair(1, 0));
  Undo();
  EXPECT_EQ(Position(), before);

  // The undo has put the cards and the torch back, so the place alone decides here. The pawn is
  // moved directly and not by an action, so the question must be asked again before its offer is
  // read.
  Me().Wendrik()->MoveTo(Node(13));
  AskAgain();
  EXPECT_FALSE(OfferedAbility(abilities::SalvagerAbility));
}

TEST_F(WandererSpecials, TheAgitatorChoosesTheLossesOfOthersAndScoresForThem) {
  StartBare(Agitator, {Them, Third});
  PutWarriors(Third, 3, Node(5));
  PutWarriors(Them, 1, Node(5));
  PutToken(Them, TokenTypes::Wood, Node(5));
  PutBuilding(Them, BuildingTypes::Sawmill, Node(5));
  Give(Torch);
  Give(Boot);
  Daylight();
  // Backing out at the choice of the second faction must not cost the torch.
  Use(abilities::InstigateAbility, {&Warrior(Third)});
  Decline();
  EXPECT_EQ(Me().FreshItems(Torch), 1);

  Use(abilities::InstigateAbility, {&Warrior(Third)});
  // Third attacks with three warriors, so its roll of 2 counts in full. One hit fells the lone
  // warrior, and the other leaves a choice between wood and sawmill, which goes to Us and not to
  // the owner.
  LoadDice(2, 1);
  Choose(Warrior(Them));
  Reload();
  ASSERT_EQ(std::pair(Prompt(), Asked()), std::pair(std::string(Prompts::Losses), Us));
  Choose(*Offered().front());
  EXPECT_EQ(std::pair(Points(Us), Points(Third)), std::pair(2, 0)) << "a point for the piece, and one for an enemy's";
  EXPECT_EQ(std::pair(Zone(Them), Zone(Third)), std::pair(0, 0));
  EXPECT_EQ(Prompt(), Prompts::WendrikDaylight);
  // The mark of the running battle must be gone at its end, although the match was reloaded in
  // between.
  EXPECT_FALSE(Me().GetAttributeValue(KavonAttributes::MidInstigateBattle, false));
}

TEST_F(WandererSpecials, WhoIsSetOnGetsTheDeviceForItsOwnCards) {
  StartBare(Agitator, {Them, Third});
  PutWarriors(Third, 3, Node(5));
  PutWarriors(Them, 3, Node(5));
  PutCard(archetypes::PricedHitBird, *Player(Third).persistentArea);
  SetHand(Third, {archetypes::CrossbowBird});
  Give(Torch);
  Daylight();
  Use(abilities::InstigateAbility, {&Warrior(Third)});
  Choose(Warrior(Them));
  ASSERT_EQ(Asked(), Third);
  // It is still the turn of Us, so the device has to be handed over explicitly for Third to see
  // its own cards.
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::PassedToPlayerID), Player(Third).accountID);
}

TEST_F(WandererSpecials, WhoIsSetOnAndAmbushedGetsTheDeviceAlsoAfterAReload) {
  StartBare(Agitator, {Them, Third});
  for (Factions faction : {Them, Third}) {
    PutWarriors(faction, 3, Node(5));
    // Them needs the card to ambush, and Third needs one to be asked whether it foils the ambush.
    SetHand(faction, {archetypes::AmbushBird});
  }
  Give(Torch);
  Daylight();
  Use(abilities::InstigateAbility, {&Warrior(Third)});
  Choose(Warrior(Them));
  Choose(*Offered().front());
  Reload();
  ASSERT_EQ(std::pair(Prompt(), Asked()), std::pair(std::string(Prompts::FoilAmbush), Third));
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::PassedToPlayerID), Player(Third).accountID);
}

TEST_F(WandererSpecials, TheWardenLendsItsUndamagedSwordsAndIsPaidOnce) {
  StartBare(Warden, {Them, Third});
  PutWarriors(Them, 4, Node(5));
  PutWarriors(Third, 1, Node(5));
  Give(Sword);
  // An exhausted sword still counts for the defender, a damaged one doesn't.
  Give(Sword, {Exhausted});
  Give(Sword, {Damaged});
  JumpTo(Them, Checkpoints::Daylight);
  PlayUntil([&] { return OfferedAbility(abilities::BattleAbility); });
  Use(abilities::BattleAbility, {&Warrior(Third)});
  ASSERT_EQ(std::pair(Prompt(), Asked()), std::pair(std::string(Prompts::EnlistWarden), Third));
  // Makes front() the first save after the answer to the prompt.
  saves.clear();
  LoadDice(3, 3);
  ChooseButton(1);
  // Third defends with one warrior and two undamaged swords, so a roll of 3 counts in full and 4 -
  // 3 = 1 attacker is left.
  EXPECT_EQ(std::pair(Warriors(Them, Node(5)), Points(Us)), std::pair(1, 1));
  EXPECT_EQ(Me().GetAllDamagedItems().size(), 1u);

  // Resuming from the first save after the answer must neither ask again nor pay a second point.
  savedFile = *saves.front();
  Reload();
  EXPECT_NE(Prompt(), Prompts::EnlistWarden);
  EXPECT_EQ(Points(Us), 1);
}

TEST_F(WandererSpecials, ACoalitionIsTakenBackWholeAndPromisesNoPoints) {
  StartBare(Warden, {Them, Third, Factions::VessaCult});
  PutWarriors(Them, 4, Node(5));
  PutWarriors(Third, 1, Node(5));
  Entity& ruin = *RuinIn(Node(5));
  Empty(ruin);
  // With a single item in the ruin, exploring asks no question.
  PutItem(Hammer, ruin);
  Entity& quest = PutCard(archetypes::TeaBootFox, *match->playmat->availableQuests);
  // The second boot and teapot leave a pair for the quest, whichever item the aid exhausts.
  for (ItemTypes type : {Torch, Boot, Boot, TeaPot, TeaPot}) Give(type);
  Me().SetAttribute(KavonAttributes::VictoryPoints, 10);
  const auto hand = SetHand(Us, {archetypes::DominanceFox, archetypes::AmbushBird});
  Daylight();
  const auto before = Position();
  const auto join = [&] {
    Use(abilities::ActivateDominanceAbility);
    Choose(Player(Third));
  };
  join();
  Undo();
  EXPECT_EQ(Position(), before);

  join();
  Use(abilities::WendrikExploreAbility);
  Use(abilities::WendrikAidAbility, {&Warrior()});
  Choose(*hand[1]);
  Choose(*Offered().front());
  // The aid still improves the relationship; it just brings no points.
  EXPECT_EQ(Zone(), WendrikPlayer::StartingZone + 1);
  Use(abilities::WendrikQuestAbility, {&quest});
  const auto& rewards = Question<ArchetypeCustomChoiceRequired>().buttons;
  EXPECT_EQ(rewards.at(WendrikPrompts::ScorePoints)->GetAttributeValue(KavonAttributes::VictoryPoints), 0);
  ChooseButton(WendrikPrompts::ScorePoints);

  JumpTo(Them, Checkpoints::Daylight);
  PlayUntil([&] { return OfferedAbility(abilities::BattleAbility); });
  Use(abilities::BattleAbility, {&Warrior(Third)});
  ASSERT_EQ(Prompt(), Prompts::EnlistWarden);
  ChooseButton(1);
  EXPECT_EQ(Points(Us), 10);
  // No line of the log may name Wendrik and then a gain such as +1, even one that adds nothing to
  // the total.
  EXPECT_THAT(Log(), testing::Each(Not(testing::ContainsRegex("Wendrik.*[+][1-9]"))));
}

TEST_F(WandererSpecials, ScorchedEarthClosesAClearingUntilItIsTakenBack) {
  StartBare(Firebrand, {Them, Third});
  SetZone(Them, 3);
  PutWarriors(Them, 2, Node(5));
  PutBuilding(Them, BuildingTypes::Sawmill, Node(5));
  PutWarriors(Third, 1, Node(5));
  Give(Torch).SetAttribute(KavonAttributes::Faction, Us);
  Daylight();
  const auto before = Position();
  Use(abilities::ScorchedEarthAbility, {&Node(5)});
  EXPECT_FALSE(Node(5).CanMoveInto());
  EXPECT_EQ(std::tuple(Points(Us), Zone(Them), Zone(Third)), std::tuple(1, 0, 0));
  EXPECT_THAT(Me().GetPlayersToAid(), IsEmpty());
  Undo();
  EXPECT_EQ(Position(), before);
  // Position() notes the zone of Them alone, so that of Third is checked apart.
  EXPECT_EQ(Zone(Third), WendrikPlayer::StartingZone);

  // The same step again, but now the warrior of the coalition partner has to stay.
  Me().SetAttribute(KavonAttributes::CoalitionWith, Third);
  Use(abilities::ScorchedEarthAbility, {&Node(5)});
  EXPECT_EQ(Warriors(Third, Node(5)), 1);
}

TEST_F(WandererSpecials, AnotherWandererTakesThreeHitsOnceWhereverTheMatchIsResumed) {
  StartBare(Firebrand, {Them, Factions::SecondWendrik});
  // Looks the player up on each call, so no reference from before a Reload() is used after it.
  const auto other = [&]() -> WendrikPlayer& { return dynamic_cast<WendrikPlayer&>(Player(Factions::SecondWendrik)); };
  other().Wendrik()->MoveTo(Node(5));
  for (ItemTypes type : {Boot, Hammer, Sword}) PutItem(type, *other().satchel);
  Give(Torch);
  Give(Boot);
  Daylight();
  Use(abilities::ScorchedEarthAbility, {&Node(5)});
  Reload();
  saves.clear();
  TakeHits(3);
  EXPECT_FALSE(CanUndo());

  // The first save after the hits must already contain them: the match resumes in daylight and
  // doesn't ask for them again.
  savedFile = *saves.front();
  Reload();
  EXPECT_EQ(Prompt(), Prompts::WendrikDaylight);
  EXPECT_EQ(other().GetAllDamagedItems().size(), 3u);
  EXPECT_THAT(LogKeys(), Contains("log.wendrik.scorched.earth.empty"));
}

TEST_F(WandererSpecials, TheHitsOfARevoltSurviveAReload) {
  constexpr Factions insurgents = Factions::FenlowAlliance;
  StartBare(Warden, {Them, insurgents});
  PutToken(insurgents, TokenTypes::Sympathy, Node(5));
  for (int card = 0; card < 2; ++card) {
    PutCard(archetypes::AmbushBird, *Player(insurgents).GetChild(EntityNames::Supporters));
  }
  // Four items for three hits leave a choice, so the damage prompt opens.
  for (ItemTypes type : {Boot, Hammer, Sword, Torch}) Give(type);
  JumpTo(insurgents, Checkpoints::Birdsong);
  Choose(Node(5));
  Reload();
  TakeHits(3);
  EXPECT_EQ(Me().GetAllDamagedItems().size(), 3u);
}

}  // namespace
}  // namespace game
