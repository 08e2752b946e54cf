/*
 * Follows a player without a connection through challenges, achievements and lessons, and at the
 * end joins that progress with an account's. Matches are begun from the menus, but hardly played:
 * Tell and EndMatch send the commands that the rules would send for a deed or a result. The
 * tracker of offline challenges takes these in, and the menus are then read to see what was
 * marked, unlocked or offered. Where something has to last, a launch stands between the deed and
 * the check. To get a saved match, a test waits for the player's first choice and then leaves
 * without resigning.
 */
#include <gmock/gmock.h>

#include <map>
#include <span>

#include "client/match/host/exit_match.h"
#include "client/match/host/local_host.h"
#include "client/match/magnifier/beside.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/command_tables.h"
#include "client/match/results/game_results.h"
#include "client/match/shop/shop.h"
#include "client/menus/account/login.h"
#include "client/menus/challenges/challenge_branch.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/achievements/challenge_table.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/selectable.h"
#include "support/inspection/flaws.h"
#include "support/menus/menus_test.h"
#include "support/service/with_service.h"

namespace client::menus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum Factions;

class Progress : public MenusTest {
 protected:
  // A failed ASSERT ends only the function it stands in. Callers therefore wrap this and the other
  // helpers that assert in ASSERT_NO_FATAL_FAILURE, or they would go on without a match.
  void PlayBy(std::string_view button) {
    Aim(button);
    AwaitMatch();
  }
  void AwaitMatch() {
    ASSERT_TRUE(RunUntil([] { return Finder::TryFind<KavonVarneMatch>() != nullptr; }));
    // Lets the match run on for a while after it has been found, before a test reaches into it.
    RunUntil([] { return false; }, 2);
  }
  void Await(std::string_view screen) {
    ASSERT_TRUE(RunUntil([&] { return Screen() == screen; })) << Screen();
    Settle();
  }
  // Belongs to the match that is running and throws if there is none, so it can be used only
  // between PlayBy and the end of the match.
  static const KavonMatchInitData& Playing() { return *Finder::FindOrThrow<KavonVarneMatch>().Rules().matchInitData; }

  // What the rules send when a seat has done something for an achievement, and when one has won.
  static void Tell(std::size_t seat, std::string event) {
    // The deed is credited to the account of the given seat. Seat 0 is the player, so a deed told
    // for seat 1 must not count for them.
    const auto attributes = std::make_shared<MutableAttributes>();
    attributes->SetAttribute(TCAttributes::GeneralEvents, std::vector{event});
    attributes->SetAttribute(TCAttributes::CurrentTurnPlayer, Playing().kavonPlayers[seat]->accountID);
    // Everything is sent twice, as to a player who enters a match again.
    const SequenceID deed = SequenceID::New();
    // Both rounds carry the same ID, which is how a repetition is known. In the test of a first
    // win "craft" is sent four times, twice for each seat, and the count still reads 1/50.
    for (int times = 0; times < 2; ++times)
      Execute(SequenceCommands().Create(deed, "GeneralEvent", attributes, {}, /*isRoot=*/true));
  }
  // The winner is the index of a seat, so 0 is a win for the player and 1 a loss. Every seat gets
  // its entry, and a win by dominance is noted with the winner alone.
  void EndMatch(std::size_t winner, bool byDominance = false) {
    const auto results = std::make_shared<GameResults>();
    for (const auto& seat : Playing().kavonPlayers) {
      GameResultsEntry& entry = results->results.emplace_back();
      entry.accountID = seat->accountID;
      entry.faction = seat->faction;
      entry.didWin = seat == Playing().kavonPlayers[winner];
      entry.wasDominanceWin = entry.didWin && byDominance;
    }
    Execute(std::make_shared<GameResultsCommand>(results));
    Await("Game Results");
    RunUntil([] { return false; }, 2);
  }

  bool Shows(const std::string& path) const { return At(path).ActiveInHierarchy(); }
  static OfflineChallenges& Tracker() { return OfflineChallenges::Get(); }
};

class ChallengeMenu : public Progress {
 protected:
  void Open() {
    Click("Buttons/Play");
    Picture("modes");
    Click("Challenges");
  }
  // Return the paths to a challenge's group in the first set, and to its own button.
  static std::string Group(std::string_view scenario) {
    // Knows the first set of challenges only. Tests that use another set, such as
    // KavonTickwellOfflineMatches, write out its path.
    return "List/Viewport/Content/KavonOfflineMatches/Entries/" +
           KavonOfflineMatches::Get().GetMatch(scenario).category;
  }
  static std::string Entry(std::string_view scenario) {
    // The button for a difficulty hangs below its category, so scenarios of one category share a
    // group: Campaign01 and Campaign02 are the Normal and the Heroic of the same challenge.
    return Group(scenario) + '/' + KavonOfflineMatches::Get().GetMatch(scenario).difficulty;
  }
  // Reads what the details show and not which button is selected, for example "A Fragile Throne,
  // Challenge level: Normal".
  std::string Chosen() const { return Text("Details/Title") + ", " + Text("Details/Difficulty"); }
};

// The menu and the tracker must know the same scenarios. One that is offered but not counted could
// never be marked as won, and one that is counted but not offered could never be played.
TEST_F(ChallengeMenu, OffersEveryScenarioThatIsCountedAndTellsOfEachWithoutAFlaw) {
  LaunchToLanding();
  Open();
  Picture("challenges");
  std::vector<std::string> offered, counted;
  for (auto* entry : At("List").FindAllBelow<SelectChallengeDifficultyButton>()) {
    offered.push_back(entry->Challenge->scenarioName);
    // Chosen without a click, so that entries beyond the visible part of the list are covered too.
    // The frame that follows lets the details change before they are inspected.
    entry->Choose();
    Loop::Main().RunFrame();
    EXPECT_THAT(inspection::FlawsBelow(At("Details")), IsEmpty()) << offered.back();
  }
  for (const ChallengeDefinition& challenge : Tracker().Challenges())
    if (challenge.Name.find("Campaign") != std::string::npos) counted.push_back(challenge.Name);
  EXPECT_THAT(offered, testing::UnorderedElementsAreArray(counted));
  // The main campaign has 41 scenarios and stands first in the list; their order among themselves
  // is left open.
  EXPECT_THAT(std::span(offered).first(41), testing::UnorderedElementsAreArray(MainCampaignScenarios()));
}

TEST_F(ChallengeMenu, AWinIsMarkedForGoodAndUnlocksTheNextDifficulty) {
  LaunchToLanding();
  Open();
  // Campaign02 is the Heroic one and locked. Its status names the Normal one, which has to be won
  // first.
  Click(Entry("Campaign02"));
  EXPECT_THAT(Text("Status"), HasSubstr("(Normal)"));
  EXPECT_FALSE(At("Play").Find<Selectable>()->IsInteractable());
  Picture("challenge_locked");

  Click(Entry("Campaign01"));
  // One step from the faction that is set at first leads to the Skerra Dynasties.
  Click("Details/Seats/Seat 1/Arrows/Next");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  EXPECT_EQ(Playing().scenarioName, "Campaign01");
  EXPECT_EQ(Playing().kavonPlayers[0]->faction, SkerraDynasties);
  Tell(0, "craft");
  Tell(1, "craft");
  Tell(0, "grand_decree");
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  // "craft" isn't mentioned, because one of fifty achieves nothing yet.
  EXPECT_EQ(Text("Achievements"), "Achieved: Grand Decree");
  EXPECT_EQ(Text("Table/Rows/Victory"),
            "You have won Late to the Feast (Normal). Now open: Late to the Feast (Heroic).");
  Picture("results_achieved");

  // The marks are looked for after a new launch, which shows that they were stored and not just
  // kept in memory.
  LaunchToLanding();
  EXPECT_TRUE(Shows("Tools/Achievements/Pip"));
  Click("Tools/Achievements");
  EXPECT_TRUE(RunUntil([&] { return Text("Level/Title").starts_with("Level 2"); }, 5));
  Picture("achievements");
  EXPECT_TRUE(Shows("List/Viewport/Content/Rows/grand_decree/Completed"));
  EXPECT_EQ(Text("List/Viewport/Content/Rows/craft/Count"), "1/50");
  // Having looked at the achievements is enough to clear the mark on their button.
  Stroke(Key::Escape);
  EXPECT_FALSE(Shows("Tools/Achievements/Pip"));
  Open();
  EXPECT_TRUE(Shows(Entry("Campaign01") + "/Completed"));
  EXPECT_FALSE(Shows(Entry("Campaign02") + "/Locked"));
  EXPECT_TRUE(Shows(Entry("Campaign03") + "/Locked"));
  // A click on the picture of the group picks a difficulty by itself. With Normal won, that is
  // Heroic.
  Click(Group("Campaign01") + "/Picture");
  EXPECT_THAT(Chosen(), HasSubstr("Heroic"));
  Picture("challenge_won");
}

TEST_F(ChallengeMenu, ItsRulesStandInTheMatchAndALossMarksNothing) {
  LaunchToLanding();
  Open();
  Click(Entry("Campaign15"));
  const std::string idea = Text("Details/Idea");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  // A choice means that the match has got to the player's first turn to act. Leaving then without
  // resigning keeps it as a saved match.
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  Picture("challenge_match");
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  Open();
  EXPECT_EQ(Text("Details/Idea"), idea) << "The list begins where the player left it";
  EXPECT_TRUE(Shows(Entry("Campaign15") + "/Saved"));
  Click(Entry("Campaign15"));
  Picture("challenge_saved");
  Click("Play");
  // Play doesn't start a match that has a save: it asks first, and Continue takes up the saved
  // one.
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
  // Any prompt over the match would do to see the rules beside it; the shop is opened because it
  // needs no move first.
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, std::make_shared<ShopPrompt>()));
  Settle();
  EXPECT_THAT(Text("Panel/Challenge Rules"), HasSubstr(idea));
  Picture("challenge_rules");
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/1));
  EXPECT_FALSE(Tracker().IsChallengeComplete("Campaign15"));
}

// A saved match was begun with a faction that can't be changed any more. The arrows may move the
// choice on, but choosing the entry again must bring back the faction of the save.
TEST_F(ChallengeMenu, ASavedMatchShowsItsFactionWhateverWasChosenSince) {
  LaunchToLanding();
  Open();
  Click(Entry("Campaign01"));
  Click("Details/Seats/Seat 1/Arrows/Next");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  Open();
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Skerra Dynasties");
  Picture("challenge_saved_faction");
  Click("Details/Seats/Seat 1/Arrows/Next");
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Fenlow Alliance");
  Click(Entry("Campaign01"));
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Skerra Dynasties");

  Click("Play");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
  // Resigning ends the saved match. The faction shown afterwards comes from the attempt just lost
  // and no longer from a save.
  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  Open();
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Skerra Dynasties") << "also for another try";
}

TEST_F(ChallengeMenu, WhoTriesAgainAfterADefeatKeepsTheFaction) {
  LaunchToLanding();
  Open();
  Click("Details/Seats/Seat 1/Arrows/Next");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/1));
  Aim("Continue");
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  Open();
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Skerra Dynasties");
}

// The second challenge can't be played with the Skerra Dynasties and shows Ostrel Bryx instead.
// That is a substitute for this challenge, so the player's own choice must reappear with
// Campaign01, even after a match was saved and resigned.
TEST_F(ChallengeMenu, AChallengeThatLacksTheChosenFactionLeavesItChosenForOthers) {
  LaunchToLanding();
  Open();
  Click("Details/Seats/Seat 1/Arrows/Next");
  At("List/Viewport/Content/KavonTickwellOfflineMatches/Entries/challenge.flock/Normal")
      .Find<SelectChallengeDifficultyButton>()
      ->Choose();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  Open();
  Click("Play");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  Open();
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Ostrel Bryx");
  At(Entry("Campaign01")).Find<SelectChallengeDifficultyButton>()->Choose();
  EXPECT_EQ(Text("Details/Seats/Seat 1/Faction"), "Skerra Dynasties");
}

TEST_F(ChallengeMenu, AfterARestartTheListBeginsAtASavedMatch) {
  LaunchToLanding();
  Open();
  At(Entry("Campaign29")).Find<SelectChallengeDifficultyButton>()->Choose();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  // The launch drops what the menu remembered while it ran. Only the saved match is left to say
  // where the list should begin.
  LaunchToLanding();
  Open();
  EXPECT_EQ(Chosen(), "A Fragile Throne, Challenge level: Normal");
  Picture("challenge_saved_before");
}

TEST_F(ChallengeMenu, AfterARestartTheListBeginsAtWhatWasLostLast) {
  LaunchToLanding();
  Open();
  At("List/Viewport/Content/KavonTickwellOfflineMatches/Entries/challenge.flock/Normal")
      .Find<SelectChallengeDifficultyButton>()
      ->Choose();
  Click("Details/Seats/Seat 1/Arrows/Next");
  // Title, difficulty and faction in one text, so that a single comparison after the launch covers
  // all three.
  const auto chosen = [this] { return Chosen() + ", " + Text("Details/Seats/Seat 1/Faction"); };
  const std::string before = chosen();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  LaunchToLanding();
  Open();
  EXPECT_EQ(chosen(), before);
}

TEST_F(ChallengeMenu, TheNorthIsCountedAndNamedAsHowItWasWon) {
  LaunchToLanding();
  Open();
  SceneObject& entry = At("List/Viewport/Content/KavonWinterMapMatches/Entries/challenge.north/Normal");
  entry.Find<SelectChallengeDifficultyButton>()->Choose();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  // The button in the match counts the clearings that the scenario is about, from the start of the
  // match.
  EXPECT_THAT(Scenes::Main().Find<ChallengeButton>()->GetLocalizedTooltip(),
              testing::EndsWith("Northern clearings that you rule now: 0 of 4."));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  EXPECT_THAT(Text("Table/Rows/Victory"), testing::StartsWith("You rule all four northern clearings. You have won"));
}

// The scenario has a sentence for its own way of winning. After a win by dominance that would be
// untrue, so the text begins with the plain one.
TEST_F(ChallengeMenu, AWinByDominanceIsNotToldAsThatOfTheGardens) {
  LaunchToLanding();
  Open();
  At("List/Viewport/Content/KavonEbblingMatches/Entries/challenge.gardens/Normal")
      .Find<SelectChallengeDifficultyButton>()
      ->Choose();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0, /*byDominance=*/true));
  EXPECT_THAT(Text("Table/Rows/Victory"), testing::StartsWith("You have won The Great Garden (Normal)."));
}

TEST_F(ChallengeMenu, TheLastWinOfTheMainCampaignMakesAChallenger) {
  LaunchToLanding();
  // Leaves out a scenario from the middle of the campaign. The achievement must come with
  // whichever win completes the set, not with the highest number.
  for (const std::string& scenario : MainCampaignScenarios())
    if (scenario != "Campaign04") Tracker().MarkChallengeComplete(scenario);
  Open();
  Click(Entry("Campaign04"));
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  EXPECT_EQ(Text("Achievements"), "Achieved: Challenger");
}

TEST_F(ChallengeMenu, AFingerThatDragsTheListChoosesNothing) {
  LaunchToLanding();
  Open();
  InputScript& script = Platform::Main().Script();
  script.Tap(match::ScreenAreaOf(At(Entry("Campaign02"))).Center());
  Settle();
  EXPECT_THAT(Chosen(), HasSubstr("Heroic"));
  const vec2 start = match::ScreenAreaOf(At(Entry("Campaign01"))).Center();
  // The finger goes down on the Normal entry and moves 80 to the side of the scroll. If its
  // release counted as a tap, the details would change from Heroic to Normal.
  script.Swipe(start, start + vec2(0, 80));
  Settle();
  EXPECT_THAT(Chosen(), HasSubstr("Heroic"));
}

TEST_F(ChallengeMenu, KeysChooseAndScrollAndReachTheFaction) {
  // A small window, in which the list has to scroll before the lower entries can be seen.
  options.size = {1024, 768};
  LaunchToLanding();
  Open();
  const auto selected = [] { return EventSystem::Current()->Selected(); };
  Stroke(Key::Up);
  EventSystem::Current()->Select(&At(Entry("Campaign01")));
  Stroke(Key::Return);
  EXPECT_EQ(selected(), &At("Play")) << "a faction is to be chosen";
  EventSystem::Current()->Select(&At(Entry("Campaign02")));
  Stroke(Key::Return);
  EXPECT_EQ(selected(), &At(Entry("Campaign02"))) << "it is locked";

  EventSystem::Current()->Select(&At(Entry("Campaign01")));
  for (int step = 0; step < 9; ++step) Platform::Main().Script().Wait(10).Stroke(Key::Down);
  Settle();
  const auto* entry = selected()->Find<SelectChallengeDifficultyButton>();
  ASSERT_TRUE(entry);
  // Moving the selection with the keys chooses as well: the details show the selected entry though
  // Return wasn't pressed.
  EXPECT_EQ(Text("Details/Title"), L::LT(entry->Challenge->category));
  // The lower edge of the entry lies above that of the list, so the list has scrolled along with
  // the selection.
  EXPECT_GT(RectOf(*entry).WorldCorners()[0].y, RectOf(At("List")).WorldCorners()[0].y);
  Picture("challenges_scrolled");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Local Play");
}

// Traces four presets through the grouping. "x" and "y" become two groups; "x" holds the third
// preset as Normal and the first as Heroic. The fourth is a second Heroic of "x" and is dropped in
// favour of the first.
TEST(ChallengeGroups, GatherTheDifficultiesOfACategory) {
  const std::pair<const char*, const char*> kinds[] = {
      {"x", "Heroic"}, {"y", "Normal"}, {"x", "Normal"}, {"x", "Heroic"}};
  KavonMatchInitData presets[std::size(kinds)];
  std::vector<const KavonMatchInitData*> all;
  for (const auto& [category, difficulty] : kinds) {
    // The number of pointers collected so far is the index of the next preset, from 0 to 3. The
    // array has its full size from the start, so the pointers into it stay valid.
    KavonMatchInitData& preset = presets[all.size()];
    preset.category = category;
    preset.difficulty = difficulty;
    all.push_back(&preset);
  }
  using enum KavonConstants::ChallengeDifficulties;
  EXPECT_THAT(GroupChallenges(all),
              ElementsAre(ChallengeGroup{{Normal, all[2]}, {Heroic, all[0]}}, ChallengeGroup{{Normal, all[1]}}));
}

TEST_F(Progress, ANewAchievementIsMarkedAndScrolledTo) {
  LaunchToLanding();
  Tracker().FireEvent(GeneralEvent{"conspiracy_thrice", /*playerGained=*/true});
  Tracker().FireEvent(SaveProgressEvent{});
  const std::string row = "List/Viewport/Content/Rows/conspiracy_thrice";
  Click("Tools/Achievements");
  EXPECT_TRUE(Shows(row + "/New"));
  EXPECT_FALSE(Shows("List/Viewport/Content/Rows/craft/New"));
  // Corner 0 is the lower and corner 2 the upper one. Both checks together mean that the whole row
  // lies inside the window of the list.
  const auto corners = RectOf(At(row)).WorldCorners(), window = RectOf(At("List/Viewport")).WorldCorners();
  EXPECT_GE(corners[0].y, window[0].y);
  EXPECT_LE(corners[2].y, window[2].y);
  Picture("achievement_new");

  // The row stays on show for a while before the screen is left, and the second visit no longer
  // marks it as new.
  RunUntil([] { return false; }, 3);
  Stroke(Key::Escape);
  Click("Tools/Achievements");
  EXPECT_FALSE(Shows(row + "/New"));
}

TEST_F(Progress, WhatWasNotShownYetIsCountedUp) {
  LaunchToLanding();
  Tracker().MarkChallengeComplete("Tutorial01");
  Tracker().FireEvent(GeneralEvent{"collector", /*playerGained=*/true});
  Tracker().FireEvent(SaveProgressEvent{});
  Click("Tools/Achievements");
  // Read right after opening: the screen starts from the count that was shown last, here none, and
  // then rises to the present one.
  EXPECT_EQ(Text("List/Viewport/Content/Rows/collector/Count"), "0/1");
  EXPECT_TRUE(RunUntil([&] { return Text("Level/Title").starts_with("Level 2"); }, 5));
  EXPECT_EQ(Text("List/Viewport/Content/Rows/collector/Count"), "1/1");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
}

TEST_F(Progress, ALevelThatLessonsHaveBroughtIsReachedOnTheScreenOnce) {
  LaunchToLanding();
  for (const char* lesson : {"Tutorial01", "Tutorial02"}) Tracker().MarkChallengeComplete(lesson);
  Click("Tools/Achievements");
  // Leaves too early to reach the new level. The next visit must begin at Level 1 once more, and
  // only the one after that at Level 2.
  RunUntil([] { return false; }, 1.5);
  Stroke(Key::Escape);  // before the new level is shown
  for (const char* level : {"Level 1", "Level 2"}) {
    Click("Tools/Achievements");
    EXPECT_THAT(Text("Level/Title"), testing::StartsWith(level));
    EXPECT_TRUE(RunUntil([&] { return Text("Level/Title").starts_with("Level 2"); }, 5));
    RunUntil([] { return false; }, 1.5);
    Stroke(Key::Escape);
  }
}

using ProgressOnline = standin::WithService<Progress>;

TEST_F(ProgressOnline, SigningInJoinsWhatWasDoneHereAndElsewhere) {
  const standin::Account& ada = service.accounts.Add("Ada");
  constexpr int firstLesson = 2101, firstChallenge = 2001;
  // Refers to the service's own record, so that what the client sends later can be seen in it.
  std::map<int, int>& totals = service.challenges.records[ada.id].progress;
  totals[firstChallenge] = 2;
  LaunchToLanding();
  Tracker().MarkChallengeComplete("Tutorial01");

  Execute(std::make_shared<LoginIfNeeded>(Credentials{ada.email, ada.password}));
  ASSERT_TRUE(RunUntil([&] { return totals.contains(firstLesson); }, 10));
  // The whole record is compared. The lesson done here has been added with 2, the value of a
  // completed one, and the challenge keeps its 2: progress is joined and not summed, which would
  // give 4.
  EXPECT_EQ(totals, (std::map<int, int>{{firstChallenge, 2}, {firstLesson, 2}}));
  EXPECT_TRUE(Tracker().IsChallengeComplete("Campaign01"));
  EXPECT_TRUE(Tracker().IsChallengeComplete("Tutorial01"));
}

using LessonMenu = Progress;

TEST_F(LessonMenu, ALessonLeadsBackToTheMenuAndStaysMarked) {
  LaunchToLanding();
  Picture("landing");
  Click("Buttons/Lessons");
  Picture("lessons");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  ASSERT_NO_FATAL_FAILURE(PlayBy("Basic/Tutorial01"));
  // The same kind of deed earns an achievement in a challenge. In a lesson it must not, as the
  // results show below.
  Tell(0, "mighty_army");
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  EXPECT_FALSE(Shows("Achievements"));
  Aim("Continue");
  ASSERT_NO_FATAL_FAILURE(Await("Lessons"));

  LaunchToLanding();
  Click("Buttons/Lessons");
  EXPECT_TRUE(Shows("Basic/Tutorial01/Completed"));
  Picture("lessons_begun");
}

// Coming back with the pointer leaves nothing chosen for the keys. The first arrow key then goes
// to the lesson after the completed one, not to the first in the row.
TEST_F(LessonMenu, KeysBeginAtTheNextLessonAfterOneIsCompleted) {
  LaunchToLanding();
  Click("Buttons/Lessons");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Basic/Tutorial01"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  Aim("Continue");
  ASSERT_NO_FATAL_FAILURE(Await("Lessons"));
  Settle();
  Stroke(Key::Right);
  EXPECT_EQ(EventSystem::Current()->Selected(), &At("Basic/Tutorial02"));
}

TEST_F(LessonMenu, ALessonThatIsResignedOverItsDialogIsNeitherMarkedNorKept) {
  LaunchToLanding();
  Click("Buttons/Lessons");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Basic/Tutorial02"));
  ASSERT_NO_FATAL_FAILURE(Await("Introduction"));
  // The lesson's introduction is open at this point, and Escape must still reach the menu in which
  // one can resign.
  Stroke(Key::Escape);
  Click("Panel/Buttons/Resign");
  Aim("Panel/Buttons/Confirm");
  ASSERT_NO_FATAL_FAILURE(Await("Lessons"));
  EXPECT_FALSE(Shows("Basic/Tutorial02/Completed"));
  EXPECT_FALSE(Shows("Basic/Tutorial02/Saved"));
}

// Opens the lessons four times after the first five have been done in part. The first visit
// suggests a practice match, the second continuing the saved one, the third the challenges, and
// the fourth nothing.
TEST_F(LessonMenu, SuggestsPracticeAndChallengesOnceAndASavedPracticeEachTime) {
  LaunchToLanding();
  for (const char* lesson : {"Tutorial03", "Tutorial04", "Tutorial05"}) Tracker().MarkChallengeComplete(lesson);
  const auto open = [&] {
    Click("Buttons/Lessons");
    Settle();
  };
  open();
  Picture("practice");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Content/Sides/Skerra"));
  EXPECT_EQ(Playing().kavonPlayers[0]->faction, SkerraDynasties);
  EXPECT_EQ(Playing().kavonPlayers[1]->faction, OstrelBryx);
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Dialog"; }));
  Settle();
  Click("Box/Words/Buttons/Next");
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  open();
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("practice.savedgame"));
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Confirm"));
  EXPECT_EQ(Finder::FindOrThrow<KavonVarneMatch>().Rules().players[0]->faction, SkerraDynasties);
  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));

  open();
  Picture("challenges_offer");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(Screen(), "Challenges");
  LaunchToLanding();
  open();
  EXPECT_EQ(Screen(), "Lessons");
}

// Practice is begun from its own button, before it would be suggested. The suggestion that comes
// with the third lesson must then take up the saved match and not start another.
TEST_F(LessonMenu, WhoHasBegunThePracticeBeforeTheThirdLessonIsAskedToContinueIt) {
  LaunchToLanding();
  Click("Buttons/Lessons");
  Click("Advanced/Practice");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Content/Sides/Skerra"));
  // There is no exit here: the test waits until the match has been saved by itself and then
  // launches, as if the window had been closed.
  ASSERT_TRUE(RunUntil([] { return HasSavedGame(Playing()); }, 60));
  LaunchToLanding();
  Tracker().MarkChallengeComplete("Tutorial03");
  Click("Buttons/Lessons");
  Settle();
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("practice.savedgame"));
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Confirm"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/0));
  Aim("Continue");
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  Click("Buttons/Lessons");
  Settle();
  EXPECT_EQ(Screen(), "Lessons") << "no other practice match is offered";
}

TEST_F(LessonMenu, ANewcomerIsOfferedTheFirstLessonUntilTheyRefuseForGood) {
  // Each call is a new launch, since the offer is made on reaching the landing screen. A refusal
  // by Escape holds for that launch alone, while Never lasts.
  const auto isOffered = [&] {
    Launch();
    Await("Landing");
    const bool offered = RunUntil([&] { return Screen() == "Tutorial Offer"; }, 5);
    Settle();
    return offered;
  };
  ASSERT_TRUE(isOffered());
  Picture("offer");
  Stroke(Key::Escape);
  ASSERT_TRUE(isOffered());
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Yes"));
  EXPECT_EQ(Playing().scenarioName, "Tutorial01");
  Execute(KavonExitMatch(/*resign=*/true));
  Await("Tutorial Offer");
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("again"));
  ASSERT_TRUE(isOffered());
  Click("Panel/Buttons/Never");
  EXPECT_FALSE(isOffered());

  // Undoes the refusal, so that the finished lesson is the only thing left to keep the offer away.
  Prefs().ShowTutorialClient.Set(true);
  Tracker().MarkChallengeComplete("Tutorial03");
  EXPECT_FALSE(isOffered()) << "who has finished a lesson is no newcomer";
}

// Two lessons are saved, the first by leaving it and the second by closing the window. The offer
// has to name the second, as the one played last.
TEST_F(LessonMenu, WhoHasClosedTheWindowInALessonIsOfferedToGoOnWithThatOne) {
  Launch();
  Await("Tutorial Offer");
  Stroke(Key::Escape);
  Click("Buttons/Lessons");
  for (const char* lesson : {"Basic/Tutorial01", "Basic/Tutorial02"}) {
    ASSERT_NO_FATAL_FAILURE(PlayBy(lesson));
    ASSERT_TRUE(RunUntil([] { return HasSavedGame(Playing()); }, 60));
    // Stops before the exit, so the second lesson is still running when the launch replaces it.
    if (Playing().scenarioName == "Tutorial02") break;
    Execute(KavonExitMatch(/*resign=*/false));
    ASSERT_NO_FATAL_FAILURE(Await("Lessons"));
  }
  Launch();
  Await("Tutorial Offer");
  Picture("offer_begun");
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr(L::LT("tutorial.title.tutorial02")));
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Yes"));
  EXPECT_EQ(Playing().scenarioName, "Tutorial02");
  EXPECT_TRUE(Playing().saveData) << "from where they were";
}

TEST_F(LessonMenu, WhoComesFromTheOfferedLessonFindsNoLessonsMarkedAsNew) {
  // The mark stays in the scene and is hidden by its opacity, so its active flag would say
  // nothing.
  const auto isMarked = [this] { return At("Buttons/Lessons/New").Find<CanvasGroup>()->alpha > 0; };
  Launch();
  Await("Tutorial Offer");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Yes"));
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_NO_FATAL_FAILURE(Await("Lessons"));
  Stroke(Key::Escape);
  ASSERT_NO_FATAL_FAILURE(Await("Landing"));
  EXPECT_FALSE(isMarked());
}

// Two things keep the offer away, one after the other. First there is a saved match; once that is
// resigned, it must still be remembered that a match was played.
TEST_F(LessonMenu, WhoHasPlayedAMatchIsOfferedNoLesson) {
  const auto isOffered = [&] {
    Launch();
    Await("Landing");
    return RunUntil([&] { return Screen() == "Tutorial Offer"; }, 5);
  };
  ASSERT_TRUE(isOffered());
  Settle();
  Stroke(Key::Escape);
  Click("Buttons/Play");
  Click("Challenges");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<Selection>().CurrentChoice(); }, 600));
  EXPECT_FALSE(isOffered()) << "the match was closed with the window";

  Click("Buttons/Play");
  Click("Challenges");
  Click("Play");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
  Execute(KavonExitMatch(/*resign=*/true));
  Await("Landing");
  EXPECT_FALSE(isOffered()) << "nothing is saved any more";
}

TEST_F(LessonMenu, WhoClosesTheWindowAtTheResultsHasPlayedAMatch) {
  LaunchToLanding();
  Click("Buttons/Play");
  Click("Challenges");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Play"));
  ASSERT_NO_FATAL_FAILURE(EndMatch(/*winner=*/1));
  // Sets the preference for the offer, so that if none comes, the reason is the match and not an
  // earlier refusal.
  Prefs().ShowTutorialClient.Set(true);
  Launch();
  Await("Landing");
  EXPECT_FALSE(RunUntil([&] { return Screen() == "Tutorial Offer"; }, 5));
}

}  // namespace
}  // namespace client::menus
