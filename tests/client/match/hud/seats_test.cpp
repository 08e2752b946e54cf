/*
 * Runs whole matches and compares what the seats, player pages, tracks and card faces show with
 * the model underneath. A test starts a match, changes the model with Tell and Move or plays on
 * with PlayUntil and Pass, and then reads labels, tooltips and pictures back. Pages and dialogs
 * are worked as a player would work them, with presses and a gamepad button. Where the screen
 * needs time to follow, RunFor or Settle has to come before the reading.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <vector>

#include "client/match/host/local_host.h"
#include "client/match/hud/player_pages.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/renderers/player_score.h"
#include "client/match/renderers/value_renderers.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/prompts/stock_prompts.h"
#include "client/ui/views/container_view.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/records/objective.h"
#include "game/records/playmat_records.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/game_options.h"
#include "hud_test.h"
#include "platform/app.h"
#include "platform/content/content.h"
#include "platform/input/input_script.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/rich_text.h"
#include "support/inspection/flaws.h"
#include "support/inspection/hidden_letters.h"

namespace client::match {
namespace {

using enum Factions;

class HudSeats : public HudTest {
 protected:
  // The person comes first and plays Ostrel Bryx, so that hand is the open one, and the other
  // three seats are computers. The test that turns the pages also relies on this order of seats.
  void StartFour() {
    StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance), Computer(Wendrik)}));
    ASSERT_TRUE(Settle());
  }
  EntityComponent& Pile(Factions faction, std::string_view name) const {
    return OrThrow(Tree().GetPlayerPile(faction, name));
  }
  // The cards whose names can be read anywhere.
  static std::vector<EntityComponent*> OpenCards() {
    std::vector<EntityComponent*> cards;
    for (const UnitView* view : Scenes::Main().FindAll<UnitView>()) {
      // A face is a unit view directly inside another unit view, with a label somewhere below it;
      // a view that shows no text is left out, since nothing can be read there. The entity must
      // also have CraftingData, which keeps pieces out. A card shown in two places is listed
      // twice, so callers ask whether the count is zero and not what it is.
      const bool isFace = dynamic_cast<UnitView*>(view->Parent()) && view->Object().FindBelow<Label>();
      if (isFace && view->Data()->TryGetOne<CraftingData>()) cards.push_back(view->Data());
    }
    return cards;
  }
};

TEST_F(HudSeats, EverySeatShowsItsFiguresAndOnlyTheOwnHandIsOpen) {
  StartFour();
  // Plays on until the insurgents have had points at three questions.
  for (int left = 3; left > 0; Pass()) {
    ASSERT_TRUE(Settle());
    if (Player(FenlowAlliance).GetAttributeValue(KavonAttributes::VictoryPoints, 0) > 0) --left;
    const std::vector<EntityComponent*> open = OpenCards();
    for (const Factions faction : {OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik}) {
      const auto& hand = Pile(faction, "Hand").Children();
      ASSERT_EQ(TextOf(SeatOf(faction), "Header/Points/Number"),
                std::to_string(Player(faction).GetAttributeValue(KavonAttributes::VictoryPoints, 0)));
      // Comparing two truth values checks both directions at once: a card in the own hand must be
      // readable somewhere, and a card in another hand must be readable nowhere.
      for (EntityComponent* card : hand) ASSERT_EQ(std::ranges::count(open, card) > 0, faction == OstrelBryx);
      if (faction != OstrelBryx)
        ASSERT_EQ(TextOf(SeatOf(faction), "Stats/CardsInHand/Value"), std::to_string(hand.size()));
    }
    // Supporters are hidden from the viewer like a hand, though they lie in a pile of their own.
    for (EntityComponent* supporter : Pile(FenlowAlliance, "Supporters").Children())
      ASSERT_EQ(std::ranges::count(open, supporter), 0);
  }
}

TEST_F(HudSeats, AtASharedDeviceEachSeatTellsWhoPlaysIt) {
  const auto settings = Settings({Person(OstrelBryx), Person(SkerraDynasties), Computer(FenlowAlliance)});
  // The name looks like a rich text tag. The label has to keep it letter by letter, and the
  // tooltip has to contain it as AsPlainText writes it, so that it cannot change the size of the
  // text around it.
  settings->kavonPlayers.at(1)->name = "<size=90>Ada";
  StartMatch(settings);
  ASSERT_TRUE(Settle());
  const auto nameAt = [&](Factions faction) {
    const SceneObject& name = *FindChild(SeatOf(faction), "Header/Person/Player");
    // A hidden label counts as an empty name, so the check of the computer's seat below holds
    // whether the label is switched off or has no text.
    return name.ActiveInHierarchy() ? name.Find<Label>()->Text() : "";
  };
  EXPECT_EQ(nameAt(OstrelBryx), "Player 1");
  EXPECT_EQ(nameAt(SkerraDynasties), "<size=90>Ada");
  EXPECT_THAT(FindChild(SeatOf(SkerraDynasties), "Header")->Find<EntityTooltip>()->GetLocalizedTooltip(),
              testing::HasSubstr(AsPlainText("<size=90>Ada")));
  EXPECT_EQ(nameAt(FenlowAlliance), "");
}

TEST_F(HudSeats, ATeamKnowsWhoIsOnItsSide) {
  const auto settings = Settings({Person(OstrelBryx), Computer(VessaCult), Computer(ElectricSkerra)});
  // The mode has to be set before StartMatch. It puts Vessa Cult on the side of Ostrel Bryx and
  // leaves Electric Skerra as the opponent.
  settings->SetCooperativeMode(true);
  StartMatch(settings);
  ASSERT_TRUE(Settle());
  // The partner's faction name moves to the line of the player, because the line below it is
  // needed for "On your side". The other two seats keep the name in Header/Name.
  EXPECT_EQ(TextOf(SeatOf(VessaCult), "Header/Person/Player"), "Vessa Cult");
  EXPECT_EQ(TextOf(SeatOf(VessaCult), "Header/Person/Faction"), "On your side");
  EXPECT_EQ(TextOf(SeatOf(ElectricSkerra), "Header/Name"), "Electric Skerra");
  EXPECT_EQ(TextOf(SeatOf(OstrelBryx), "Header/Name"), "Ostrel Bryx");
  const auto told = [&](Factions faction) {
    return FindChild(SeatOf(faction), "Header")->Find<EntityTooltip>()->GetLocalizedTooltip();
  };
  EXPECT_THAT(told(VessaCult), testing::HasSubstr("on your side"));
  EXPECT_THAT(told(ElectricSkerra), testing::Not(testing::HasSubstr("on your side")));
  const auto wins = [&](Factions faction) {
    return SeatOf(faction).FindBelow<PlayerVictoryPointRenderer>()->GetLocalizedTooltip();
  };
  // Same score, two goals: members of the team need 30 each, while the opponent wins alone with
  // 30.
  EXPECT_EQ(wins(OstrelBryx), "Points. Your team wins once each of you has 30.");
  EXPECT_EQ(wins(ElectricSkerra), "Points. This player wins with 30.");
  EXPECT_THAT(inspection::FlawsOnScreen(), testing::IsEmpty());

  // At first, the decree faction has no piece in a clearing with pieces of the industry.
  Platform::Main().Script().Stroke(Key::Left);
  const auto line = [] { return TextOf(Hud("PromptLine"), "Frame/Text"); };
  PlayUntil([&] { return line() == "Choose an action."; });
  auto& actions = *Question()->As<IEntityListSelection>();
  // The ability is found by the name of its entity, since the offers are only IDs and their order
  // is not fixed here.
  for (const EntityID& offered : actions.AvailableSelections())
    if (Tree()[offered].EntityName() == "BattleAbility") actions.Select(offered);
  Question()->Root().Advance();
  ASSERT_TRUE(Settle());
  EXPECT_EQ(line(), "You can attack only players on your side. Choose one, or cancel.");
  // With a partner as the only target, the selection has to rest on the phase button, so that a
  // confirming press does not pick that partner.
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "PhaseButton") << "one press would attack them";

  // While a computer has the device, everybody only watches, and nobody has a partner.
  Tree().SetActiveLocalPlayer(Player(VessaCult).OwningPlayerID());
  EXPECT_EQ(EntityValues().Fill(Player(OstrelBryx), "{Side}"), "");
}

TEST_F(HudSeats, TheScoreOfALearnerTellsTheGoalOfTheLesson) {
  const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)});
  // The type is written to both the option and the settings themselves, so that the two agree when
  // the match starts.
  settings->options[engine::TCGameOptions::MatchType] = settings->gameType = KavonMatchTypes::TutorialType;
  StartMatch(settings);
  ASSERT_TRUE(Settle());
  const auto told = [&](Factions faction) {
    return SeatOf(faction).FindBelow<PlayerVictoryPointRenderer>()->GetLocalizedTooltip();
  };
  // The condition is swapped on the running match, before any objective exists. That gives the
  // first text, in which a goal is still to come. The 1 is also the first value of the objective
  // told below.
  Finder::FindOrThrow<KavonVarneMatch>().Rules().GetHumanPlayer()->altWinCondition =
      std::make_shared<game::CompletedObjectiveWinCondition>(1, /*showScores=*/true);
  EXPECT_EQ(told(OstrelBryx), "Points. This lesson will set you a goal.");
  // With this objective on the playmat the tooltip turns from the promise to the goal itself, and
  // the 12 appears in its text. The computer's seat keeps the usual 30.
  Tell(*Tree().Playmat(), KavonAttributes::Objectives, std::vector<Objective>{{1, "vct.goal.12vp", 0, 12}});
  EXPECT_EQ(told(OstrelBryx), "Points. Your goal in this lesson: Score 12 points.");
  EXPECT_EQ(told(SkerraDynasties), "Points. This player wins with 30.");
}

TEST_F(HudSeats, AComputerThatHoldsTheDeviceShowsNoHand) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  // Waiting for both conditions makes the test mean something: the computer has cards that could
  // be shown, and the screen has open cards before the device changes hands.
  PlayUntil([&] { return !Pile(SkerraDynasties, "Hand").Children().empty() && !OpenCards().empty(); });
  Tree().SetActiveLocalPlayer(Player(SkerraDynasties).OwningPlayerID());
  // The HUD is built again for the new local player, and the short run lets it finish before the
  // seats are read.
  Scenes::Main().FindAll<PlayerUILoader>().at(0)->InitFromContext({Tree()});
  RunFor(0.2);

  EXPECT_EQ(SeatOf(SkerraDynasties).Name(), "Panel");
  // Cards that are open elsewhere may stay readable; what counts is the pile they lie in. The
  // check also passes if no card is open at all.
  for (const EntityComponent* card : OpenCards()) EXPECT_NE(card->Parent()->EntityName(), "Hand");
  // The hidden hand still needs a container, so that the views of its cards have a place to go.
  EXPECT_TRUE(ViewManager::Get().FindContainer(Pile(SkerraDynasties, "Hand").ID()));
}

TEST_F(HudSeats, ACoalitionComesBeforeADominanceCardAndThatBeforeThePoints) {
  StartFour();
  EntityComponent& player = Player(Wendrik);
  auto& score = *SeatOf(Wendrik).FindBelow<PlayerVictoryPointRenderer>();
  // The picture replaces the number, so the icon must be on, the points must be off, and the
  // picture must be the expected one. An icon beside a visible number does not pass.
  const auto shows = [&](const char* picture) {
    return score.icon->Object().ActiveSelf() && !score.pointsText->Object().ActiveSelf() &&
           score.icon->Shown() == Content::Main().Load<Picture>(picture);
  };
  Tell(player, KavonAttributes::VictoryPoints, 12);
  EXPECT_EQ(TextOf(score.Object(), "Number"), "12");
  EXPECT_EQ(score.GetLocalizedTooltip(), "Points. This player wins with 30.");

  // The 12 points stay set while the dominance card takes their place on the seat.
  Tell(player, KavonAttributes::ActivatedDominance, Suits::Bird);
  EXPECT_TRUE(shows("art/suits/Bird"));
  EXPECT_TRUE(score.GetLocalizedTooltip().find("corners") != std::string::npos);

  // The dominance card is still active here. Clearing it first would leave the order of the two
  // untested.
  Tell(player, KavonAttributes::CoalitionWith, FenlowAlliance);
  EXPECT_TRUE(shows("art/badges/FenlowAlliance"));
  EXPECT_TRUE(score.GetLocalizedTooltip().starts_with("In a coalition with Fenlow Alliance"));

  // Both are taken back without telling the points again, so the 12 must come from the attribute
  // that lay underneath the whole time.
  Tell(player, KavonAttributes::CoalitionWith, Invalid);
  Tell(player, KavonAttributes::ActivatedDominance, Suits::Invalid);
  EXPECT_EQ(TextOf(score.Object(), "Number"), "12");
}

TEST_F(HudSeats, FundsLieOnThePageByTheirOwners) {
  StartMatch(Settings({Person(EbblingCompany), Computer(OstrelBryx)}));
  ASSERT_TRUE(Settle());
  EntityComponent& funds = Pile(EbblingCompany, "Funds");
  // Six warriors of each owner go in mixed, so a page that kept the order of arrival would fail.
  // Taking child 0 each time works because Move takes that warrior out of its pile.
  for (const Factions faction : {EbblingCompany, OstrelBryx, EbblingCompany, OstrelBryx, OstrelBryx, EbblingCompany,
                                 EbblingCompany, OstrelBryx, OstrelBryx, EbblingCompany, EbblingCompany, OstrelBryx})
    Move(*Pile(faction, "WarriorArea").Children()[0], funds);
  Press(*FindChild(SeatOf(EbblingCompany), "Header"));

  // The map sorts by x, which turns views found in any order into a row from left to right. Two
  // warriors at the same x would share one entry, so the comparison of sizes below also proves
  // that no two lie on the same spot.
  std::map<float, Factions> fromLeft;
  for (const UnitView* view : Scenes::Main().FindAll<UnitView>())
    if (view->Data() && view->Data()->Parent() == &funds && view->Object().FindAbove<FundsSorter>())
      fromLeft[TransformOf(view->Object()).Position().x] = *view->Data()->GetOne<FactionData>().Faction();
  std::vector<Factions> order;
  for (const auto& [x, faction] : fromLeft) order.push_back(faction);
  EXPECT_EQ(order.size(), funds.Children().size());
  // Sorting goes by the value of the faction, so a sorted row means that the warriors of each
  // owner lie together in one block.
  EXPECT_TRUE(std::ranges::is_sorted(order));
}

TEST_F(HudSeats, ManyFundsOfOneOwnerCanBeReadBesideAnothers) {
  StartMatch(Settings({Person(EbblingCompany), Computer(OstrelBryx), Computer(SkerraDynasties)}));
  ASSERT_TRUE(Settle());
  EntityComponent& funds = Pile(EbblingCompany, "Funds");
  // Ten warriors of one owner beside a single one of another make the most uneven split, where the
  // small group could easily lose its room.
  for (int warrior = 0; warrior < 10; ++warrior) Move(*Pile(OstrelBryx, "WarriorArea").Children()[0], funds);
  Move(*Pile(SkerraDynasties, "WarriorArea").Children()[0], funds);
  for (const LayoutPlatform platform : {LayoutPlatform::Tablet, LayoutPlatform::Phone}) {
    PlatformUtil::SetCurrentPlatform(platform);
    // A failure here does not leave the test, so the platform set above is still reset at the end.
    EXPECT_TRUE(Settle());
    EXPECT_EQ(inspection::HiddenLettersOnScreen(), std::vector<std::string>());
  }
  // The platform is set through static calls and would otherwise stay on Phone for tests that run
  // later in the same process.
  PlatformUtil::ResetCurrentPlatform();
}

TEST_F(HudSeats, APageOpensOnceTurnsInARingAndLeavesThePilesToThePanels) {
  StartFour();
  // Remembered before a page shows the same piles. At the end the manager must still give this
  // very container, or cards would move to a page that has been closed.
  const ContainerView* crafted = ViewManager::Get().FindContainer(Pile(OstrelBryx, "PersistentArea").ID());
  Press(SeatOf(Wendrik));
  // The second press must not open a second page; the count below has to be 1.
  Press(SeatOf(Wendrik));
  const auto open = Scenes::Main().FindAll<PlayerInformationPromptBehaviour>();
  ASSERT_EQ(open.size(), 1u);
  // Read anew at each call, because turning the page may replace the child that holds the title.
  const auto title = [&] { return TextOf(*open[0]->infoParent->Children().at(0), "Header/Name"); };
  EXPECT_EQ(title(), "Wendrik");

  // The page starts at Wendrik, the last seat, so the first turn already goes round the end to
  // Ostrel Bryx, and the fourth is back at Wendrik. Previous then leads to Fenlow Alliance.
  for (const char* next : {"Ostrel Bryx", "Skerra Dynasties", "Fenlow Alliance", "Wendrik"}) {
    Press(*FindChild(*open[0]->navButtons, "Next"));
    EXPECT_EQ(title(), next);
    EXPECT_EQ(inspection::FlawsBelow(open[0]->Object()), std::vector<std::string>());
  }
  Press(*FindChild(*open[0]->navButtons, "Previous"));
  EXPECT_EQ(title(), "Fenlow Alliance");

  Press(open[0]->closeButton->Object());
  RunFor(1);
  EXPECT_TRUE(Scenes::Main().FindAll<PlayerInformationPromptBehaviour>().empty());
  EXPECT_EQ(ViewManager::Get().FindContainer(Pile(OstrelBryx, "PersistentArea").ID()), crafted);
}

TEST_F(HudSeats, AKeyOpensTheOwnPageAndTurnsItUnlessSomethingElseIsOpen) {
  StartFour();
  // One button does two things: without a page it opens the own one, and with a page it switches
  // the side with the turn on and off.
  const auto press = [&] {
    Platform::Main().Script().Press(GamepadButton::West);
    RunFor(0.5);
  };
  // Asked again at each use, since pages open and close during the test and an old list would
  // point to closed ones.
  const auto pages = [] { return Scenes::Main().FindAll<PlayerInformationPromptBehaviour>(); };
  const auto showsTurn = [&] {
    return FindChild(*pages().at(0)->infoParent->Children().at(0), "Turn")->ActiveInHierarchy();
  };
  press();
  ASSERT_EQ(pages().size(), 1u);
  EXPECT_EQ(TextOf(*pages()[0]->infoParent->Children().at(0), "Header/Name"), "Ostrel Bryx");
  EXPECT_FALSE(showsTurn());
  press();
  EXPECT_TRUE(showsTurn());
  // Going to another player keeps the side that is shown; only the button switches it.
  Press(*FindChild(*pages()[0]->navButtons, "Next"));
  EXPECT_TRUE(showsTurn());
  EXPECT_EQ(inspection::FlawsBelow(pages()[0]->Object()), std::vector<std::string>());
  press();
  EXPECT_FALSE(showsTurn());

  Press(pages()[0]->closeButton->Object());
  RunFor(1);
  // While this dialog is open the button must open no page. The same press works again after
  // Dismiss and a second of running, which shows that the dialog was what held it back.
  const auto dialog = std::make_shared<FlavoredDismissablePrompt>("news.title");
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, dialog));
  RunFor(0.5);
  press();
  EXPECT_TRUE(pages().empty());
  dialog->Dismiss();
  RunFor(1);
  press();
  EXPECT_EQ(pages().size(), 1u);
}

TEST_F(HudSeats, TheDynastiesKeepTheirLookUntilTheMatchIsLeft) {
  for (const char* look : {"SkerraDynasties", "SkerraDynastiesCosmetic"}) {
    StartFour();
    // The setting changes after the match has begun, so the first round still expects the plain
    // look. The second match starts with the setting on and expects the cosmetic one.
    KavonPrefs().UseSkerraZozuzevarezCosmetic.Set(true);
    const EntityComponent& warrior = *Pile(SkerraDynasties, "WarriorArea").Children()[0];
    // A later battle shows such copies.
    const EntityComponent& copy = Tree().CreateTemporaryEntity(warrior.EntityName(), warrior);
    for (const EntityComponent* shown :
         std::initializer_list<const EntityComponent*>{&warrior, &copy, &Player(SkerraDynasties)})
      EXPECT_EQ(EntityValues().Fill(*shown, "{Figure}"), look) << shown->EntityName();
    // Leaves the match, which is the moment from which the new look may count.
    Restart();
  }
}

TEST_F(HudSeats, PatternsAnswerForAttributesPilesAndTracks) {
  StartFour();
  EntityComponent& player = Player(OstrelBryx);
  EntityComponent& recruiters = Pile(OstrelBryx, "Recruiters");
  EntityComponent& wood = *Pile(OstrelBryx, "TokensArea").Children()[1];
  ASSERT_EQ(wood.EntityName(), "Wood");
  // Before anything is built the pile holds 6 recruiters, the track gives 0 points, the next one
  // costs 0 and there is 1 draw.
  EXPECT_EQ(EntityValues().Fill(recruiters, "{#} {TrackPoints} {NextCost} {Draws}"), "6 0 0 1");
  // Three recruiters go to clearings 0, 1 and 2, which leaves 3 in the pile and opens three slots
  // of the track. One wood on the board is what {WoodOnBoard} counts below.
  for (int built = 0; built < 3; ++built) Move(*recruiters.Children()[0], *Tree().Clearings()[built]);
  Move(wood, *Tree().Clearings()[0]);

  // Unknown names fill in as nothing, and so does an index on a single value, while a brace that
  // is never closed stays as text. {#Pile} counts a pile and {#Pile:Name} only the entities of
  // that name. {LocalFaction} tells who looks and not who is asked, so Wendrik's seat answers with
  // OstrelBryx.
  const struct {
    const EntityComponent& of;
    const char* pattern;
    const char* filled;
  } cases[] = {
      {player, "a {Faction} b {Faction}", "a OstrelBryx b OstrelBryx"},
      {player, "{NoSuchThing}{#NoSuchPile}{NoSuchPile/Suit}{Faction[0]}", ""},
      {player, "} {Faction", "} {Faction"},
      {player, "{#Recruiters} {#TokensArea:Wood} {WoodOnBoard}", "3 7 1"},
      {player, "{Recruiters/BuildingType} {PersistentArea/Suit}.", "Recruiter ."},
      {player, "{Draws}", "2"},
      {recruiters, "{TrackPoints} {NextCost}", "2 3"},
      {Player(Wendrik), "{LocalFaction} {TurnPhase}", "OstrelBryx Setup"},
  };
  for (const auto& [of, pattern, filled] : cases) EXPECT_EQ(EntityValues().Fill(of, pattern), filled) << pattern;
  // The label is in a view of the player, and only a pile was reported as changed.
  EXPECT_EQ(TextOf(SeatOf(OstrelBryx), "Stats/CardDrawInHud/Value"), "+2");
}

TEST_F(HudSeats, ACardForSaleTellsWhatItScoresForTheBuyer) {
  StartMatch(Settings({Person(SkerraDynasties), Computer(EbblingCompany)}));
  // A reference to the children, so the condition below sees the leader arrive.
  const auto& leaders = Pile(SkerraDynasties, EntityNames::ActiveLeader).Children();
  PlayUntil([&] { return !leaders.empty(); });
  // Whatever leader the match brought, it is turned into the one that this text depends on.
  Tell(*leaders[0], KavonAttributes::ArchID, archetypes::RallierLeader);
  const auto& deck = Tree().GetPlaymatPile(EntityNames::Deck)->Children();
  // Looks for the first card worth exactly 2 points; a card without the attribute counts as 0.
  // With 2, the lower score for this buyer can be told from the full one.
  const auto found = std::ranges::find(
      deck, 2, [](const EntityComponent* each) { return each->GetAttributeValue(KavonAttributes::VictoryPoints, 0); });
  ASSERT_NE(found, deck.end());
  EntityComponent& card = **found;
  Move(card, Pile(EbblingCompany, EntityNames::Hand));
  EntityValues values;
  EXPECT_THAT(values.Fill(card, "{CardText}"), testing::HasSubstr("2"));

  const auto purchase = std::make_shared<ServiceInfo>();
  // Naming the buyer is what changes the text: the card itself and the hand it lies in stay the
  // same, yet it now tells 1 instead of 2.
  purchase->playerBuyingService = Player(SkerraDynasties).OwningPlayerID();
  Tell(*Tree().Playmat(), KavonAttributes::EbblingServiceInformation, purchase);
  EXPECT_THAT(values.Fill(card, "{CardText}"), testing::HasSubstr("1"));
}

TEST_F(HudSeats, TheSlotsOfATrackOpenFromTheFirstOnAndTheBrightOneScores) {
  StartFour();
  EntityComponent& recruiters = Pile(OstrelBryx, "Recruiters");
  // The six slots, one for each recruiter, are made before Init, so the view finds them when it
  // binds to the pile. Both kinds of track watch the same pile.
  const auto makeTrack = [&](const char* slot) -> SceneObject& {
    SceneObject& track = Hud("Own").CreateChild("Track");
    auto& view = track.Add<EntityView>();
    for (int each = 0; each < 6; ++each) Content::Main().Load<Template>(slot)->Instantiate(&track);
    view.Init(&recruiters, nullptr);
    return track;
  };
  SceneObject &scoresOnce = makeTrack("match/hud/track_slot"),
              &scoresEachTurn = makeTrack("match/factions/skerra/slot");
  // Writes one mark for each slot from left to right, x for a part that is on and a dot for one
  // that is off, so a whole track compares as one string.
  const auto row = [](const SceneObject& track, const char* part) {
    std::string marks;
    for (const auto& slot : track.Children()) marks += FindChild(*slot, part)->ActiveSelf() ? 'x' : '.';
    return marks;
  };
  RunFor(0.1);
  // With nothing built, the slot to be opened next is bright on the track that scores once. The
  // track that scores each turn has no open slot yet, so nothing on it is bright.
  EXPECT_EQ(row(scoresOnce, "Bright"), "x.....");
  EXPECT_EQ(row(scoresEachTurn, "Bright"), "......");

  for (int built = 0; built < 2; ++built) Move(*recruiters.Children()[0], *Tree().Clearings()[built]);
  EXPECT_EQ(row(scoresOnce, "Piece"), "..xxxx");
  // After two are built, slots 0 and 1 are open. The track that scores once marks slot 2, the next
  // to score, and the other marks slot 1, the last one opened.
  EXPECT_EQ(row(scoresOnce, "Bright"), "..x...");
  EXPECT_EQ(row(scoresEachTurn, "Bright"), ".x....");
  EXPECT_EQ(row(scoresOnce, "Draw"), "..x.x.");
  EXPECT_EQ(TextOf(*scoresOnce.Children()[0], "Points") + TextOf(*scoresOnce.Children()[5], "Points"), "+4");

  while (!recruiters.Children().empty()) Move(*recruiters.Children()[0], *Tree().Clearings()[3]);
  // With the pile empty there is neither a piece nor a next slot, so both rows are six dots.
  EXPECT_EQ(row(scoresOnce, "Piece") + row(scoresOnce, "Bright"), "............");
}

TEST_F(HudSeats, EveryCardOfTheDeckFitsEachOfItsFaces) {
  StartFour();
  std::vector<EntityComponent*> cards;
  for (const auto& [id, entity] : Tree().All())
    if (entity->TryGetOne<CraftingData>()) cards.push_back(entity);
  // Guards the loops below, which would pass without checking anything if few or no cards were
  // found.
  ASSERT_GT(cards.size(), 70u);

  for (const char* face : {"match/faces/card", "match/faces/card_tall", "match/faces/card_strip"}) {
    // One object serves all the cards of a face through repeated Init, so anything left over from
    // the card before shows up as a flaw or a wrong name.
    SceneObject& made = Content::Main().Load<Template>(face)->Instantiate(&Hud("Own"));
    for (EntityComponent* card : cards) {
      // Only the whole face ever shows a leader, a character or a quest.
      const std::string kind = EntityValues().Fill(*card, "{CardKind}");
      if (made.Name() != "Card" && (kind == "Leader" || kind == "Character" || kind == "Quest")) continue;
      made.Find<UnitView>()->Init(card, nullptr);
      RunFor(0.05);
      EXPECT_EQ(inspection::FlawsBelow(made), std::vector<std::string>()) << face;
      EXPECT_EQ(made.FindBelow<Label>()->Text(), card->GetOne<NameLookup>().Name());
    }
    made.Destroy();
  }
}

}  // namespace
}  // namespace client::match
