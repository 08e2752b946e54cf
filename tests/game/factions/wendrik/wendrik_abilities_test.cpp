/*
 * Plays the wanderer's ordinary actions: move, battle, strike, explore, quest, repair, craft and
 * aid. The tests follow what an action costs and when it is paid, since a payment decides how a
 * match resumes after Reload() and what Undo() has to refresh. Many compare Position() from before
 * a step with the one after it was cancelled or taken back. Others count points and zones over
 * several steps, where a result depends on what came before.
 */
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wanderer_test.h"

namespace game {
namespace {

class WandererAbilities : public WandererTest {
 protected:
  // Tests that need another character or more factions call StartBare() again, which starts a new
  // match in place of this one.
  WandererAbilities() { StartBare(); }

  // Aids with the first card and the first item, and takes nothing in return.
  void Aid(Entity& piece) {
    // The aid asks for the card first and then for the item.
    Use(abilities::WendrikAidAbility, {&piece});
    Choose(*Offered().front());
    Choose(*Offered().front());
  }
  // Aids this many times in a new turn.
  void AidTimes(int times) {
    Empty(*Me().satchel);
    // One boot more than the aids use, so an item is still fresh after the last of them.
    Give(times + 1, Boot);
    SetHand(Us, std::vector(times, archetypes::AmbushBird));
    Daylight();
    while (times-- > 0) Aid(Warrior());
    // Aids count toward a better relationship within one turn, so the turn has to end before the
    // next batch.
    PlayToTurnOf(Them);
  }
  Entity& Ruin(const std::vector<ItemTypes>& items) {
    // Refills the one ruin of clearing 5, so a reference from an earlier call still means the same
    // ruin.
    Entity& ruin = *RuinIn(Node(5));
    Empty(ruin);
    for (ItemTypes type : items) PutItem(type, ruin).SetAttribute(KavonAttributes::ItemSource, ItemSources::Ruins);
    return ruin;
  }
};

TEST_F(WandererAbilities, AMoveCostsTheBootsOfWhereItEndsAndTakesAlliesAlong) {
  StartBare(Warden, {Them, Third});
  SetZone(Them, WendrikPlayer::HostileZone);
  SetZone(Third, WendrikPlayer::AlliedZone);
  PutWarriors(Them, 1, Node(4));
  PutWarriors(Third, 3, Node(5));
  Give(3, Boot);
  // A boot that is damaged and exhausted can't pay, so three are usable.
  Give(Boot, {Damaged, Exhausted});
  Daylight();
  const auto before = Position();
  Use(abilities::WendrikMoveAbility);
  // The first decline refuses an ally to take along, the second the choice of the node.
  Decline();
  Decline();
  EXPECT_EQ(Position(), before);

  Use(abilities::WendrikMoveAbility);
  Choose(Warrior(Third));
  Choose(Node(4));
  ChooseNumber(2);
  EXPECT_EQ(Warriors(Third, Node(4)), 2);
  // Clearing 4 holds a warrior of a hostile faction and costs two boots, so 3 - 2 = 1 stays fresh.
  // The start, clearing 5, adds nothing.
  EXPECT_EQ(Me().FreshItems(Boot), 1);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(WandererAbilities, ABattleIsPaidOnceThoughItIsResumed) {
  PutWarriors(Them, 3, Node(5));
  SetHand(Them, {archetypes::AmbushBird});
  Give(2, Sword);
  Daylight();
  Use(abilities::WendrikBattleAbility, {&Warrior()});
  Reload();
  ASSERT_EQ(Prompt(), Prompts::Ambush);
  // The roll of 3 is limited by two undamaged swords to two hits, which leaves 3 - 2 = 1 warrior.
  // One sword has paid for the battle and still counts.
  LoadDice(3, 0);
  Decline();
  EXPECT_EQ(Me().FreshItems(Sword), 1);
  EXPECT_EQ(Warriors(Them, Node(5)), 1) << "an exhausted sword hits as well";
  EXPECT_EQ(Points(Us), 1) << "for the second warrior, who fell as an enemy";
}

TEST_F(WandererAbilities, ABattleThatIsNotPaidYetIsChosenAgainAfterAReload) {
  StartBare(Warden, {Them, Third});
  SetZone(Third, WendrikPlayer::AlliedZone);
  PutWarriors(Them, 1, Node(5));
  PutWarriors(Third, 1, Node(5));
  Give(Sword);
  Daylight();
  Use(abilities::WendrikBattleAbility, {&Warrior()});
  ASSERT_TRUE(IsAt("ChooseAlliedAttacker"));
  // The choice of an ally comes before the sword is exhausted. A reload here therefore falls back
  // to daylight with the sword fresh, and the battle has to be used anew.
  Reload();
  ASSERT_TRUE(OfferedAbility(abilities::WendrikBattleAbility));
  EXPECT_EQ(Me().FreshItems(Sword), 1);
  LoadDice(1, 0);
  Use(abilities::WendrikBattleAbility, {&Warrior()});
  Decline();
  EXPECT_EQ(std::pair(Warriors(Them, Node(5)), Me().FreshItems(Sword)), std::pair(0, 0));
}

TEST_F(WandererAbilities, ABattleThatACardHasPaidForSurvivesAReloadAtTheChoiceOfAnAlly) {
  StartBare(Warden, {Them, Third});
  SetZone(Third, WendrikPlayer::AlliedZone);
  PutWarriors(Them, 1, Node(5));
  PutWarriors(Third, 1, Node(5));
  Give(Sword);
  const Entity& card = PutCard(archetypes::DawnBattleRabbit, *Me().persistentArea);
  JumpTo(Us, Checkpoints::BirdsongDone);
  Use(card, {&Warrior()});
  // Here the card has paid, so the battle is under way and the reload returns to the choice of an
  // ally, unlike a battle that a sword has yet to pay for.
  Reload();
  ASSERT_TRUE(IsAt("ChooseAlliedAttacker"));
  LoadDice(1, 0);
  Decline();
  EXPECT_EQ(std::pair(Warriors(Them, Node(5)), Me().FreshItems(Sword)), std::pair(0, 1));
}

TEST_F(WandererAbilities, AStrikeTakesWarriorsFirstAndIsTakenBackWithAllThatFollowed) {
  SetZone(Them, 3);
  PutWarriors(Them, 1, Node(5));
  Entity& wood = PutToken(Them, TokenTypes::Wood, Node(5));
  Give(2, Crossbow);
  Daylight();
  const auto before = Position();
  // The warrior shields the wood, which becomes a target once the warrior is gone.
  EXPECT_THAT(TargetsOf(*OfferedAbility(abilities::WendrikStrikeAbility)), ElementsAre(&Warrior()));
  Use(abilities::WendrikStrikeAbility, {&Warrior()});
  Use(abilities::WendrikStrikeAbility, {&wood});
  // Felling the warrior drops the zone from 3 to 0.
  EXPECT_EQ(std::pair(Points(Us), Zone()), std::pair(1, 0));
  Undo();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(WandererAbilities, AStrikeAtTheKeepIsFinalWhenItsOwnerHoldsAnyCard) {
  // No card, a card that doesn't match the keep's fox clearing, and a bird, which does.
  const std::vector<ArchetypeID> hands[] = {{}, {archetypes::MouseSweepMouse}, {archetypes::AmbushBird}};
  for (int held = 0; held < 3; ++held) {
    StartBare();
    Me().Wendrik()->MoveTo(Node(0));
    SetHand(Them, hands[held]);
    Give(Crossbow);
    Give(Boot);
    Daylight();
    // Warrior() looks where the pawn is, now clearing 0, which StartBare() doesn't clear.
    Use(abilities::WendrikStrikeAbility, {&Warrior()});
    // Even the mouse card, which can't heal, makes the strike final; only the bird opens the
    // choice for the field hospital.
    EXPECT_EQ(CanUndo(), held == 0);
    EXPECT_EQ(IsAt("FieldHospitalSelection"), held == 2);
  }
}

TEST_F(WandererAbilities, AStrikeAtTheKeepItselfIsTakenBackAfterAReload) {
  Entity& keep = *dynamic_cast<OstrelBryxPlayer&>(Player(Them)).Keep();
  keep.MoveTo(Node(5));
  Give(Crossbow);
  Daylight();
  // The keep is looked up by its id after the reload, since the reference belongs to the match
  // from before.
  const EntityID id = keep.entityID;
  Use(abilities::WendrikStrikeAbility, {&keep});
  Reload();
  Undo();
  EXPECT_EQ(Find(id).Parent(), &Node(5));
  EXPECT_EQ(Me().FreshItems(Crossbow), 1);
}

TEST_F(WandererAbilities, ARuinGivesEachTypeOnceAndGoesWhenItIsEmpty) {
  Entity& ruin = Ruin({Sack, Sack});
  Give(Sack);
  // One torch for each of the three explorations.
  Give(3, Torch);
  Daylight();
  Use(abilities::WendrikExploreAbility);
  ASSERT_EQ(Prompt(), WendrikPrompts::RuinItem);
  Choose(*ruin.Children().front());
  EXPECT_EQ(Count(Me().bagArea), 2);

  Use(abilities::WendrikExploreAbility);
  Decline();
  // The ruin holds just another sack, a type already taken from it, so the second look finds
  // nothing. The torch is spent all the same: 3 - 2 = 1, and the points stay at 1.
  EXPECT_THAT(LogKeys(), Contains("log.wendrik.explore.failure"));
  EXPECT_EQ(std::tuple(Points(Us), Count(&ruin), Me().FreshItems(Torch)), std::tuple(1, 1, 1));

  Ruin({Hammer});
  Use(abilities::WendrikExploreAbility);
  // A single item is taken without a question, and the ruin, now empty, leaves the map.
  EXPECT_EQ(std::pair(Points(Us), Me().FreshItems(Hammer)), std::pair(2, 1));
  EXPECT_EQ(ruin.Parent(), match->playmat->box);
}

TEST_F(WandererAbilities, WhoHasLookedIntoARuinStandsThereAfterAReload) {
  Ruin({Sack, Boot});
  Give(Torch);
  Daylight();
  Use(abilities::WendrikExploreAbility);
  ASSERT_EQ(Prompt(), WendrikPrompts::RuinItem);
  Reload();
  ASSERT_EQ(Prompt(), WendrikPrompts::RuinItem);
  Choose(*Offered().front());
  // The torch was paid before the reload, and resuming must neither ask for another nor score
  // twice.
  EXPECT_EQ(std::pair(Points(Us), Me().FreshItems(Torch)), std::pair(1, 0));
}

TEST_F(WandererAbilities, QuestsOfOneSuitScoreMoreAndMore) {
  // A finished quest of another suit, which must not raise the score for the fox quests.
  PutCard(archetypes::BootPairMouse, *Me().questDiscard);
  // With one card left in the deck, it is known which quest replaces the first.
  Empty(*match->playmat->questsDeck);
  Entity& next = PutCard(archetypes::BootSackFox, *match->playmat->questsDeck);
  Entity& first = PutCard(archetypes::TeaBootFox, *match->playmat->availableQuests);
  Entity& last = PutCard(archetypes::TorchTeaFox, *match->playmat->availableQuests);
  for (ItemTypes type : {TeaPot, TeaPot, Boot, Boot, Sack, Torch}) Give(type);
  Daylight();
  const auto before = Position();
  Use(abilities::WendrikQuestAbility, {&first});
  // The answer -1 picks no reward and cancels the quest; the counter ties the answer to the open
  // question.
  Answer(Make<GameCustomChoice>(match->gameID, -1, Question().counter));
  EXPECT_EQ(Position(), before);

  Use(abilities::WendrikQuestAbility, {&first});
  ChooseButton(WendrikPrompts::ScorePoints);
  EXPECT_EQ(Points(Us), 1);
  Use(abilities::WendrikQuestAbility, {&next});
  ChooseButton(WendrikPrompts::DrawCards);
  EXPECT_EQ(Count(Me().hand), 2);
  Use(abilities::WendrikQuestAbility, {&last});
  ChooseButton(WendrikPrompts::ScorePoints);
  // The first fox quest gives 1 point. The second is taken as cards but still counts, so the last
  // is the third fox quest and gives 3.
  EXPECT_EQ(Points(Us), 1 + 3);
  // The three quests need two items each, which are exactly the six given.
  EXPECT_THAT(Me().GetAllUnexhaustedItems(), IsEmpty());
}

TEST_F(WandererAbilities, ARepairIsTakenBackAlsoWhereAHammerHasPaidForItself) {
  Give(Hammer, {Exhausted});
  Entity& hammer = Give(Hammer, {Damaged});
  Entity& tea = Give(TeaPot, {Damaged});
  Entity& coin = Give(GoldStack, {Damaged, Exhausted});
  Give(Hammer);
  Daylight();
  const auto before = Position();
  for (Entity* item : {&hammer, &coin, &tea}) {
    Use(abilities::WendrikRepairAbility, {item});
    EXPECT_FALSE(IsDamaged(*item));
    // A repaired teapot that isn't exhausted returns to its track. The coin stays in the satchel
    // because it is still exhausted, and a hammer has no track.
    EXPECT_EQ(item->Parent(), item == &tea ? Me().teaArea : Me().satchel);
    Undo();
    EXPECT_EQ(Position(), before);
  }
}

// Each step uses what the one before has left fresh, or brought.
TEST_F(WandererAbilities, StepsTakenBackInARowRefreshTheItemsThatTheyHaveUsed) {
  Entity& boots = PutCard(archetypes::RoadBootsFox, *Me().hand);
  Entity& tea = Give(TeaPot, {Damaged});
  Give(2, Hammer);
  // This boot can't pay for the move, so the crafted boots do. Undo must refresh those and not
  // this one.
  Give(Boot, {Exhausted});
  Me().Wendrik()->MoveTo(Node(3));
  Daylight();
  const auto before = Position();
  Use(abilities::CraftAbility, {&boots});
  Use(abilities::WendrikRepairAbility, {&tea});
  Use(abilities::WendrikMoveAbility);
  Choose(Node(5));
  // The steps come back last first: the move, the repair, then the craft, which also removes the
  // boots that the move had used.
  for (int step = 0; step < 3; ++step) Undo();
  EXPECT_EQ(Position(), before);

  // An older save doesn't tell which boot it was.
  Use(abilities::CraftAbility, {&boots});
  Use(abilities::WendrikMoveAbility);
  Choose(Node(5));
  // Without the record of what was paid, the undo has to pick a boot itself, and just their number
  // can be checked.
  GetLatestUndoNode(*match)->RemoveAttribute(KavonAttributes::FundsPaidForCurrentAction);
  Undo();
  EXPECT_EQ(Me().FreshItems(Boot), 1);
}

TEST_F(WandererAbilities, WhoCancelsCanStillTakeBackTheStepBefore) {
  StartBare(Agitator, {Them, Third});
  PutWarriors(Them, 1, Node(5));
  PutWarriors(Third, 1, Node(5));
  Entity& quest = PutCard(archetypes::TeaBootFox, *match->playmat->availableQuests);
  SetHand(Us, {archetypes::AmbushBird});
  for (ItemTypes type : {TeaPot, Boot, Torch, Sack}) Give(type);
  // One hammer for each round: the first repair of a round is undone, the second stays.
  Give(3, Hammer);
  Daylight();
  const std::pair<AbilityID, Entity*> abilities[] = {{abilities::WendrikQuestAbility, &quest},
                                                     {abilities::WendrikAidAbility, &Warrior()},
                                                     {abilities::InstigateAbility, &Warrior(Third)}};
  for (const auto& [ability, target] : abilities) {
    Entity& damaged = Give(Sword, {Damaged});
    // The sword was given outside of an action, so the open question doesn't offer its repair yet.
    AskAgain();
    const auto before = Position();
    Use(abilities::WendrikRepairAbility, {&damaged});
    Use(ability, {target});
    Decline();
    ASSERT_TRUE(CanUndo()) << ability.ToString();
    Undo();
    EXPECT_EQ(Position(), before);

    Use(abilities::WendrikRepairAbility, {&damaged});
    Use(ability, {target});
    // Answers whatever is asked until the action is complete. Unlike a cancelled action, a
    // completed one closes the way back to the repair.
    while (Prompt() != Prompts::WendrikDaylight) {
      Prompt() == WendrikPrompts::QuestReward ? ChooseButton(WendrikPrompts::ScorePoints) : Choose(*Offered().front());
    }
    EXPECT_FALSE(CanUndo()) << ability.ToString();
  }
}

TEST_F(WandererAbilities, ARelationshipImprovesByTheAidOfSingleTurns) {
  PutWarriors(Them, 1, Node(5));
  const struct {
    int aids, zone, points;
  } turns[] = {{1, 2, 1}, {1, 2, 1}, {1, 2, 1}, {2, 3, 3}, {2, 3, 3}, {3, 4, 5}, {2, 4, 9}};
  for (const auto& [aids, zone, points] : turns) {
    AidTimes(aids);
    EXPECT_EQ(std::pair(Zone(), Points(Us)), std::pair(zone, points));
  }
  // Aid doesn't mend a hostile relationship, and brings no points.
  SetZone(Them, WendrikPlayer::HostileZone);
  AidTimes(1);
  EXPECT_EQ(std::pair(Zone(), Points(Us)), std::pair(0, 9));
}

TEST_F(WandererAbilities, AnAidIsCancelledWholeOrResumedAndBringsAnItem) {
  PutWarriors(Them, 1, Node(5));
  const EntityID tea = PutItem(TeaPot, *Player(Them).itemArea).entityID;
  Give(GoldStack);
  const auto hand = SetHand(Us, {archetypes::MouseSweepMouse, archetypes::FoxSweepFox});
  Daylight();
  const auto before = Position();
  Use(abilities::WendrikAidAbility, {&Warrior()});
  // The pawn is in a fox clearing, so the mouse card can't be given.
  EXPECT_THAT(Offered(), ElementsAre(hand[1]));
  Choose(*hand[1]);
  // Backing out at the item also returns the card already chosen.
  Decline();
  EXPECT_EQ(Position(), before);

  Use(abilities::WendrikAidAbility, {&Warrior()});
  Reload();
  // The prompts open in this order, and the reload before the first must not lose the chosen
  // target.
  for (const char* prompt : {WendrikPrompts::CardToGive, WendrikPrompts::ItemToExhaust, WendrikPrompts::ItemToTake}) {
    ASSERT_EQ(Prompt(), prompt);
    Choose(*Offered().front());
  }
  EXPECT_EQ(Find(tea).Parent(), Me().teaArea);
  // The card went to Them, and the exhausted coin has left its track for the satchel.
  EXPECT_EQ(std::pair(Count(Player(Them).hand), Count(Me().goldArea)), std::pair(1, 0));
}

TEST_F(WandererAbilities, AnotherWandererKeepsItsItems) {
  StartBare(Warden, {Them, Factions::SecondWendrik});
  Entity& other = *dynamic_cast<WendrikPlayer&>(Player(Factions::SecondWendrik)).Wendrik();
  other.MoveTo(Node(5));
  Give(2, Boot);
  SetHand(Us, {archetypes::AmbushBird});
  Daylight();
  Aid(other);
  // No prompt for an item to take follows, though the other faction may own some; daylight goes on
  // at once.
  EXPECT_EQ(Prompt(), Prompts::WendrikDaylight);
  EXPECT_EQ(std::pair(Count(Player(Factions::SecondWendrik).hand), Points(Us)), std::pair(1, 0));
}

}  // namespace
}  // namespace game
