/*
 * Plays matches through the client and checks that the texts, marks and choices on screen agree
 * with the state of the game. A test usually starts a match, plays until a certain question is
 * asked, changes the state by a tap or a cheat, and then reads the screen. The question has to be
 * reached first, because a tap works only on something that can be chosen at that moment. The
 * fixtures share the lookups and the tap; those for building and for the decree add the way to
 * their own question. Tests with several matches restart between them.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "client/match/camera/camera_locations.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/player_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/hud/hud_test.h"
#include "client/match/hud/player_pages.h"
#include "client/match/hud/undo_button.h"
#include "client/match/magnifier/beside.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/renderers/value_renderers.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/watching.h"
#include "client/ui/views/container_view.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/match_thread.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cheat_utils.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"
#include "platform/app.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/transform.h"
#include "support/inspection/flaws.h"
#include "support/player/sight.h"

namespace client::match {
namespace {

using enum Factions;
using testing::IsEmpty;

class Lords : public HudTest {
 protected:
  EntityComponent& Pile(Factions faction, std::string_view name) const {
    return OrThrow(Tree().GetPlayerPile(faction, name));
  }
  // The value is dereferenced without a check, so the entity must have a suit. Taking a pointer
  // lets the function serve as a projection for std::ranges::count.
  static Suits SuitOf(const EntityComponent* entity) { return *entity->GetAttributeValue(KavonAttributes::Suit); }
  void PlayToKind(const std::string& kind) {
    PlayUntil([&] { return Question()->Kind() == kind; });
  }
  // Clicks on the entity where it glows.
  void Tap(const EntityComponent& entity) {
    // The entity is compared by address, so it must be the object that the client's tree holds.
    // One that cannot be chosen now is missing from the list and fails the check with its path.
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto found = std::ranges::find(sighted, &entity, &Sighted::entity);
    ASSERT_NE(found, sighted.end()) << entity.GetPath();
    Platform::Main().Script().Click(found->point);
    Platform::Main().RunScript();
    RunFor(0.3);
    ASSERT_TRUE(Settle());
  }
  // Takes the first information prompt in the scene, so a page has to be open, and an earlier one
  // has to be closed before the next is read.
  static SceneObject& OpenPage() {
    return Scenes::Main()
        .FindAll<PlayerInformationPromptBehaviour>()
        .at(0)
        ->infoParent->FindBelow<EntityView>()
        ->Object();
  }
  static int CountSeen(const SceneObject& above, std::string_view name) {
    return static_cast<int>(std::ranges::count_if(above.FindAllBelow<Graphic>(),
                                                  [&](const Graphic* each) { return each->Object().Name() == name; }));
  }
};

class Industry : public Lords {
 protected:
  // Plays until the current question offers the ability, then taps it, which must lead to the
  // choice of a clearing. It can be called again in the same match to reach the next chance to
  // build.
  void BeginToBuild() {
    ASSERT_TRUE(Settle());
    const auto abilities = Player(OstrelBryx).GetOne<PossibleAbilitiesData>().PossibleAbilities();
    const EntityComponent& build = **std::ranges::find(abilities, "BuildAbility", &EntityComponent::EntityName);
    PlayUntil([&] { return Offers(*Question(), build.ID()); });
    Tap(build);
    ASSERT_EQ(Question()->Kind(), "OstrelBuildingClearingSelection");
  }
};

// The tests call Begin first, because it also sets home. Both home and the returned card belong to
// the match just started and must not be used after a Restart.
class Decree : public Lords {
 protected:
  // Starts a match with viziers in Recruit and Move. Returns a card of the hand that has the suit of the roost's
  // clearing.
  EntityComponent* Begin() {
    // Tries the seeds 1 to 9. If seed 1 deals no suitable card, Restart runs before seed 2 is
    // tried; once a card is found, the function returns at once and the match stays open. After
    // nine misses the result is null, which the tests that need the card turn into a failure with
    // OrThrow.
    for (int seed = 1; seed < 10; ++seed, Restart()) {
      const auto settings = Settings({Person(SkerraDynasties), Computer(FenlowAlliance)}, seed);
      settings->kavonPlayers[0]->skerraStartingLeader = archetypes::ArtificerLeader;
      StartMatch(settings);
      PlayToKind("SkerraAddToDecree");
      home = *std::ranges::find(Tree().Clearings(), std::optional(SkerraDynasties),
                                [](const EntityComponent* each) { return each->GetOne<FactionData>().Faction(); });
      // The shared suit is what later lets the card pay for a recruit in home, where the vizier in
      // the same column would do as well.
      for (EntityComponent* card : Pile(SkerraDynasties, "Hand").Children())
        if (SuitOf(card) == SuitOf(home)) return card;
    }
    return nullptr;
  }
  SceneObject& Column(const std::string& name) {
    return OrThrow(FindChild(SeatOf(SkerraDynasties), "Faction/Board/Decree/" + name));
  }

  EntityComponent* home = nullptr;
};

TEST_F(Decree, ACardGoesToItsColumnByTwoTapsAndBackByOne) {
  EntityComponent& card = OrThrow(Begin());
  Tap(card);
  EXPECT_EQ(TextOf(Hud("PromptLine"), "Frame/Text"),
            "Choose a column for this card, or the card again to put it back.");
  Tap(Pile(SkerraDynasties, "BuildDecree"));
  EXPECT_EQ(card.Parent()->EntityName(), "BuildDecree");
  EXPECT_THAT(TextOf(Hud("PromptLine"), "Frame/Text"), testing::StartsWith("You may add a second card"));

  // A card that is picked up can be put down again.
  const EntityID second = Pile(SkerraDynasties, "Hand").Children()[0]->ID();
  // The same card is submitted twice: the first time picks it up and asks for a column, the second
  // puts it down and returns to the earlier question.
  for (const char* kind : {"SkerraDecreeToAddTo", "SkerraAddToDecree"}) {
    EXPECT_TRUE(KavonSelectionResponder::Get().AttemptSubmitSelection(second));
    RunFor(1);
    EXPECT_EQ(Question()->Kind(), kind);
  }

  EXPECT_EQ(Hud("Undo").Find<UndoButton>()->GetLocalizedTooltip(),
            "A new card in your decree can be taken back: choose it there.");
  // Clicks on the very edge of the card's badge, which sticks out.
  const auto parts = Column("Build").FindAllBelow<Graphic>();
  const auto sign = std::ranges::find(parts, "TakeBack", [](const Graphic* each) { return each->Object().Name(); });
  ASSERT_NE(sign, parts.end());
  const Rect badge = ScreenAreaOf(*(*sign)->Object().Parent());
  // Halfway across and one unit inside the upper bound of y. For a badge from y 100 to y 140 the
  // click lands at 139, which still has to count as a hit.
  Platform::Main().Script().Click({badge.Center().x, badge.Max().y - 1});
  Platform::Main().RunScript();
  RunFor(0.3);
  ASSERT_TRUE(Settle());
  EXPECT_EQ(card.Parent()->EntityName(), "Hand");
  EXPECT_EQ(Question()->Kind(), "SkerraAddToDecree");
}

TEST_F(Decree, TheMapStaysWhileCardsAreAdded) {
  const EntityComponent& card = OrThrow(Begin());
  CameraControlProvider& camera = CameraControlProvider::Get();
  const CameraPose wholeBoard = camera.Pose();
  // The player has zoomed in before, and the end of that turn has shown the whole board again.
  camera.Place(camera.Bounded({{0, 0}, camera.minHeight}));
  // This has to happen while the camera is zoomed in. Recorded after the next line, the location
  // would be the whole board, and the last check could not tell a jump from standing still.
  CameraLocationManager::Get().RecordPlayerLocation();
  camera.Place(wholeBoard);
  Tap(card);
  Tap(Pile(SkerraDynasties, "BuildDecree"));
  EXPECT_EQ(Question()->Kind(), "SkerraAddToDecree");
  EXPECT_TRUE(camera.Pose().Near(wholeBoard));
}

TEST_F(Decree, ItIsSetOnceNoCardOfTheHandMayBeAdded) {
  const EntityComponent& card = OrThrow(Begin());
  // A vector of its own, because the moves below take cards out of the hand while the loop runs.
  const std::vector<Entity*> hand = Rules().GetPlayerForFaction(SkerraDynasties)->hand->Children();
  for (Entity* other : hand) {
    // Rules and client have separate objects for the same card, so the ID is compared. Only this
    // card stays in the hand, which is therefore empty once the card lies in the decree, and
    // nothing is left to add.
    if (other->entityID != card.ID())
      Rules().Run(MatchThread::Cheats, Make<engine::Move>(*other, *Rules().playmat->discard, Rules()));
  }
  Tap(card);
  Tap(Pile(SkerraDynasties, "BuildDecree"));
  EXPECT_EQ(TextOf(Hud("PromptLine"), "Frame/Text"),
            "Your decree is set. Go on, or take back a new card by choosing it.");
}

// Two cards lie in the recruit column, the vizier and one of home's suit, and either could pay for
// a recruit in home. The first tap has to use the suited card and save the vizier: 1 done, 1 due.
// The second tap uses the vizier: 2 done, none due, and the mark moves on to the next column.
TEST_F(Decree, TheBirdIsUsedLastAndWhatIsStillOwedIsSeen) {
  EntityComponent& card = OrThrow(Begin());
  const EntityComponent& vizier = *Pile(SkerraDynasties, "RecruitDecree").Children()[0];
  const auto isUsed = [](const EntityComponent& each) {
    return !OrEmpty(each.GetAttributeValue(KavonAttributes::StatusList)).empty();
  };
  Tap(card);
  Tap(Pile(SkerraDynasties, "RecruitDecree"));
  PlayToKind("SkerraResolveDecree");
  EXPECT_EQ(CountSeen(Column("Recruit"), "Done"), 0);

  Tap(*home);
  EXPECT_TRUE(isUsed(card));
  EXPECT_FALSE(isUsed(vizier));
  EXPECT_EQ(CountSeen(Column("Recruit"), "Done"), 1);
  EXPECT_EQ(CountSeen(Column("Recruit"), "Now"), 1);

  Tap(*home);
  EXPECT_EQ(CountSeen(Column("Recruit"), "Done"), 2);
  EXPECT_EQ(CountSeen(Column("Recruit"), "Now"), 0);
  EXPECT_EQ(CountSeen(Column("Move"), "Now"), 1);
}

TEST_F(Decree, OnlyAPlayerWithACraftedCardIsToldToUseOne) {
  // Each row combines the way the decree ends with the place of an extra card. A card in the hand
  // is not a crafted one, so only the two persistent rows may mention using one.
  const struct {
    bool failsDecree;
    const char* card;
    const char* line;
  } cases[] = {
      {true, "hand dominancefox", "Your supply has too few warriors to recruit. Go on into turmoil."},
      {true, "persistent handpeek",
       "Your supply has too few warriors to recruit. Before turmoil, you may use a crafted card."},
      {false, "hand dominancefox", "Go on to the evening."},
      {false, "persistent handpeek", "Use a crafted card, or go on to the evening."},
  };
  for (const auto& [failsDecree, card, line] : cases) {
    Tap(OrThrow(Begin()));
    Tap(Pile(SkerraDynasties, "RecruitDecree"));
    PlayToKind("SkerraResolveDecree");
    auto& player = *Rules().GetPlayerOfType<SkerraDynastiesPlayer>();
    const auto run = [&](const ActionPtr& action) { Rules().Run(MatchThread::Cheats, action); };
    run(CheatUtils::ReadCheat(Rules(), std::string("card skerra ") + card));
    run(ChangeAttribute(player, KavonAttributes::VictoryPoints, 10));
    // After the next recruit, either the supply is empty and another recruit is due, or the decree is done.
    std::vector<Entity*> removed{player.recruitDecree->Children()[0], player.moveDecree->Children()[0]};
    // To fail, all warriors but one leave the supply: the tap recruits the last one, and the
    // second recruit card finds none. To succeed, one of the two recruit cards and the only move
    // card are taken out, so the tap settles the one card that remains. The failing case replaces
    // the list, so its decree cards stay.
    if (failsDecree) {
      removed = player.warriorArea->Children();
      removed.pop_back();
    }
    for (Entity* each : removed) run(Make<engine::Move>(*each, *Rules().playmat->box, Rules()));
    Tap(*home);
    EXPECT_EQ(TextOf(Hud("PromptLine"), "Frame/Text"), line);
    // Begin starts its first match without a Restart of its own, so each case has to clear the way
    // for the next.
    Restart();
  }
}

TEST_F(Decree, ALongColumnStaysInItsFrame) {
  Begin();
  EntityComponent& column = Pile(SkerraDynasties, "BattleDecree");
  for (int card = 0; card < 14; ++card) Move(*Tree().GetPlaymatPile("Deck")->Children()[0], column);
  Scenes::Main().FindAll<PlayerUILoader>().at(0)->InitFromContext({Tree()});
  RunFor(1);

  const Rect frame = RectOf(*Column("Battle").Find<Graphic>()).Area();
  std::vector<vec3> places;
  for (const Graphic* part : Column("Battle").FindAllBelow<Graphic>()) {
    if (part->Object().Name() != "Suit") continue;
    // The place is converted to the column's own coordinates to be compared with the frame. This
    // tests one point of each suit sign, not its whole outline.
    const vec3 place = TransformOf(Column("Battle")).PointToLocal(TransformOf(part->Object()).Position());
    EXPECT_TRUE(frame.Contains(vec2(place)));
    EXPECT_THAT(places, testing::Not(testing::Contains(place)));
    places.push_back(place);
  }
  EXPECT_EQ(places.size(), 14u);
}

TEST_F(Lords, LeadersPromiseNothingToWhoScoresNoMore) {
  StartMatch(Settings({Person(SkerraDynasties), Computer(OstrelBryx)}));
  PlayToKind("SkerraLeaderSelection");
  const auto promising = [] {
    const auto& leaders = dynamic_cast<const EntitiesPrompt&>(*OpenPrompts().at(0)).Choices;
    return std::ranges::count_if(leaders, [](const EntityComponent* leader) {
      const std::string text = EntityValues().Fill(*leader, "{CardText}");
      return text.find("point") != text.npos && text.find("no more points") == text.npos;
    });
  };
  // The 2 shows that the search finds such promises at all; without it the 0 after the change
  // would prove nothing.
  EXPECT_EQ(promising(), 2);
  Tell(Player(SkerraDynasties), KavonAttributes::ActivatedDominance, Suits::Fox);
  EXPECT_EQ(promising(), 0);
}

TEST_F(Industry, TheKeepCannotBeDeclined) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  PlayToKind("OstrelKeepPlacement");
  EXPECT_FALSE(IsLive(Hud("PhaseButton")));
  EXPECT_FALSE(KavonSelectionResponder::Get().AttemptCancel());
  EXPECT_FALSE(KavonSelectionResponder::Get().AttemptAdvance());
}

TEST_F(Industry, ClearingsThatItRulesButCannotBuildInAreMarkedWhileItChooses) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  const auto isMarked = [](const EntityComponent* clearing) {
    return ViewManager::Get()
        .FindContainer(clearing->ID())
        ->Object()
        .FindBelow<ClearingHinter>()
        ->IsOn(Hints::CantAffordBuild);
  };
  BeginToBuild();
  EXPECT_TRUE(std::ranges::any_of(Tree().Clearings(), isMarked));
  // The equality works in both directions: a marked clearing must be ruled by the Ostrel and not
  // be on offer, and a clearing for which both hold must be marked.
  for (const EntityComponent* clearing : Tree().Clearings())
    EXPECT_EQ(isMarked(clearing),
              clearing->GetOne<FactionData>().Faction() == OstrelBryx && !Offers(*Question(), clearing->ID()));

  Press(Hud("PhaseButton"));
  EXPECT_TRUE(std::ranges::none_of(Tree().Clearings(), isMarked));
}

TEST_F(Industry, TheWoodThatIsTappedPaysAndThePanelFollows) {
  const auto settings = Settings({Person(OstrelBryx), Computer(FenlowAlliance)});
  settings->kavonPlayers[0]->advancedMode = true;
  StartMatch(settings);
  const auto woodNearest = [&](EntityID clearing) {
    auto& site = dynamic_cast<KavonBoardNode&>(*FindEntity(Rules(), clearing));
    return Rules().GetPlayerOfType<OstrelBryxPlayer>()->WoodAttachedToNode(site, 1).size();
  };
  const auto build = [&](std::string_view type) {
    BeginToBuild();
    // Chooses the offered clearing with the highest wood count, and the first of them if several
    // are equal: counts of 1, 3 and 3 give the second clearing. The list must not be empty, since
    // std::ranges::max needs at least one element.
    Tap(Tree()[std::ranges::max(Question()->As<IEntityListSelection>()->AvailableSelections(), {}, woodNearest)]);
    Tap(**std::ranges::find(dynamic_cast<EntitiesPrompt&>(*OpenPrompts().at(0)).Choices, type,
                            &EntityComponent::EntityName));
  };
  build("Sawmill");
  build("Workshop");  // a turn later, with wood in two clearings
  const SceneObject& panel = SeatOf(OstrelBryx);
  EXPECT_EQ(TextOf(panel, "Stats/Wood/Value"), "2");
  ASSERT_EQ(Question()->Kind(), "OstrelRemoveWood");
  // The last choice is taken rather than the first, so that a payment with whatever heads the list
  // would be noticed when several are offered.
  const EntityComponent& wood = Tree()[Question()->As<IEntityListSelection>()->AvailableSelections().back()];
  Tap(wood);
  EXPECT_EQ(wood.Parent()->EntityName(), "TokensArea");
  EXPECT_EQ(TextOf(panel, "Stats/Wood/Value"), "1");
  EXPECT_EQ(TextOf(panel, "Stats/WoodSupply/Value"), "7");
  EXPECT_EQ(CountSeen(panel, "Piece"), 13);
}

TEST_F(Industry, WithADominanceCardItIsntToldThatABuildingItCantAffordIsBuiltOut) {
  StartMatch(Settings({Person(OstrelBryx), Computer(FenlowAlliance)}));
  auto& player = *Rules().GetPlayerOfType<OstrelBryxPlayer>();
  Rules().Run(MatchThread::Cheats, ChangeAttribute(player, KavonAttributes::ActivatedDominance, Suits::Fox));
  const auto isOff = [](const EntityComponent* choice) {
    return choice->GetAttributeValue(KavonAttributes::Disabled, false);
  };
  // A round either finds a choice that is switched off, checks the labels and ends the test, or
  // builds a Workshop and tries again. Three rounds without such a choice reach FAIL, because then
  // nothing has been checked.
  for (int builds = 0; builds < 3; ++builds) {
    BeginToBuild();
    Tap(Tree()[Question()->As<IEntityListSelection>()->AvailableSelections().front()]);
    const auto& choices = dynamic_cast<EntitiesPrompt&>(*OpenPrompts().at(0)).Choices;
    if (std::ranges::any_of(choices, isOff)) {
      const std::vector<Label*> labels = Scenes::Main().FindAll<Label>();
      EXPECT_EQ(std::ranges::count(labels, "No points", &Label::Text), 3);
      return;
    }
    Tap(**std::ranges::find(choices, "Workshop", &EntityComponent::EntityName));
  }
  FAIL() << "it could afford everything";
}

TEST_F(Lords, OnlyTheInsurgentsSeeTheSuitsOfTheirSupporters) {
  for (const bool areMine : {true, false}) {
    Restart();
    StartMatch(Settings({{FenlowAlliance, areMine}, {SkerraDynasties, !areMine}}));
    PlayUntil([&] { return !Pile(FenlowAlliance, "Supporters").Children().empty(); });
    SeatOf(FenlowAlliance).Find<PlayerInformationButton>()->Event_ShowInformation();
    RunFor(1);
    const auto& supporters = Pile(FenlowAlliance, "Supporters").Children();
    // For the owner, supporters of the suits fox, fox and bird give 2, 0, 0 and 1. For the
    // opponent the fields must be empty, as even a 0 would give something away.
    for (const Suits suit : {Suits::Fox, Suits::Rabbit, Suits::Mouse, Suits::Bird})
      EXPECT_EQ(TextOf(OpenPage(), "Faction/Board/Board/OnlyForThem/Suits/" + EnumUtil::ToString(suit) + "/Value"),
                areMine ? std::to_string(std::ranges::count(supporters, suit, SuitOf)) : "");
  }
}

TEST_F(Lords, AHandThatOutrageHasShownIsOfferedToTheInsurgentsUntilTheyHaveLooked) {
  for (const bool areMine : {false, true}) {
    Restart();
    StartMatch(Settings({{FenlowAlliance, areMine}, Computer(OstrelBryx), {SkerraDynasties, !areMine}}));
    ASSERT_TRUE(Settle());
    const SceneObject& look = OrThrow(FindChild(SeatOf(OstrelBryx), "Outrage/Look"));
    EXPECT_FALSE(IsLive(look));
    const EntityID card = Pile(OstrelBryx, "Hand").Children()[0]->ID();
    Player(OstrelBryx).GetOne<OutrageCauseData>().SetCausedOutrage(true);
    Tell(Player(OstrelBryx), KavonAttributes::OutrageHand, std::vector{card});
    ASSERT_EQ(IsLive(look), areMine);
    if (!areMine) continue;

    Press(look);
    // Putting the page away does not count as having read it, so the offer has to survive this.
    // Dismissing the prompt is what ends it.
    PutPagesAway();
    RunFor(1);
    EXPECT_TRUE(IsLive(look)) << "the player may not have read it";
    Press(look);
    // The second press comes when the first has already asked for the cards. A single Dismiss has
    // to leave no prompt open afterwards, so the two presses may not have opened two.
    Press(look);
    auto& shown = dynamic_cast<SelectCardPrompt&>(*OpenPrompts().at(0));
    EXPECT_EQ(shown.Choices.size(), 1u);
    shown.Dismiss();
    RunFor(1);
    EXPECT_THAT(OpenPrompts(), IsEmpty());
    EXPECT_FALSE(IsLive(look));
  }
}

TEST_F(Lords, EveryPageHasAllItsTextsAndAnAutomatedOpponentsTellsItsDifficultyAndTraits) {
  using namespace archetypes;
  // Two matches of four seats, the first seat being the person's. A personality begins with the
  // difficulty, and the traits follow; an empty one leaves the seat without such a configuration.
  const struct {
    Factions faction;
    std::vector<ArchetypeID> personality;
  } tables[][4] = {{{OstrelBryx, {}},
                    {SkerraDynasties, {}},
                    {FenlowAlliance, {}},
                    {Wendbot, {WendbotNightmare, WendbotDoubleAid, WendbotRampage, WendbotSeeker, WendbotSharpshot}}},
                   {{Wendrik, {}},
                    {MechanicalOstrel,
                     {MechanicalOstrelNightmare, MechanicalOstrelDoubleMuster, MechanicalOstrelInfirmary,
                      MechanicalOstrelQuickMarch, MechanicalOstrelSturdy}},
                    {ElectricSkerra, {ElectricSkerraChallenging, ElectricSkerraPointToll, ElectricSkerraTurmoilGain}},
                    {AutomatedAlliance, {AutomatedAllianceEasy}}}};
  for (const auto& table : tables) {
    Restart();
    const auto settings = Settings(
        {Person(table[0].faction), Computer(table[1].faction), Computer(table[2].faction), Computer(table[3].faction)});
    for (const auto& [faction, personality] : table) {
      if (personality.empty()) continue;
      auto& config = *(settings->GetPlayerInitData(faction)->tickwellConfig = std::make_shared<TickwellConfig>());
      config.difficulty = personality[0];
      config.traits.assign(personality.begin() + 1, personality.end());
    }
    StartMatch(settings);
    ASSERT_TRUE(Settle());
    for (const EntityComponent* clearing : Tree().Clearings()) {
      for (const EntityComponent* piece : clearing->Children()) {
        const auto type = piece->GetAttributeValue(KavonAttributes::BuildingType);
        const EntityComponent* owner = Tree().GetPlayerByAccount(piece->OwningPlayerID());
        if (!type || !owner || !IsAutomated(*owner)) continue;
        EXPECT_NE(ViewManager::Get().ViewFor(piece->ID()).Object().FindBelow<EntityTooltip>()->GetLocalizedTooltip(),
                  L::LT("tooltip.piece." + EnumUtil::ToString(*type)))
            << "The rules of a person explain it";
      }
    }
    for (const auto& [faction, personality] : table) {
      if (faction == Wendrik) continue;
      SCOPED_TRACE(EnumUtil::ToString(faction));
      SeatOf(faction).Find<PlayerInformationButton>()->Event_ShowInformation();
      RunFor(1);
      EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
      for (const Label* label : OpenPage().FindAllBelow<Label>())
        if (label->Name() == "Text" || label->Name() == "Summary") EXPECT_NE(label->Text(), "");
      // One sign for the difficulty and one for each trait: 5 for the Wendbot, 1 for the alliance
      // with its difficulty alone, 0 for an empty personality.
      EXPECT_EQ(CountSeen(OpenPage(), "Kind"), std::ssize(personality));
      // The page has to go before the next round, because OpenPage reads the first one it finds.
      Platform::Main().Script().Stroke(Key::Escape);
      Platform::Main().RunScript();
      RunFor(1);
    }
  }
}

}  // namespace
}  // namespace client::match
