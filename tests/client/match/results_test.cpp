/*
 * Drives the end of a match up to its results prompt and checks what is shown, what is recorded
 * and what is left behind. Some tests feed hand-made entries straight to the prompt or to the
 * recording function; others execute the results command or play a real match, then wait for the
 * prompt to open over the menus. The fixture's helpers serve that second path: one waits for the
 * prompt, another flattens the labels on screen into a single string to compare. Probes for
 * analytics, achievements or sound are put in place before the step they observe, since they
 * report just what reaches them afterwards.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_queue.h"
#include "client/match/results/achievements.h"
#include "client/match/results/results_screen.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/achievements.h"
#include "client/shell/achievements/achievement_store.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/audio_controller.h"
#include "client/ui/audio/sounds.h"
#include "engine/tc_attributes.h"
#include "foundation/analytics/analytics.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/records/game_messages.h"
#include "game/setup/faction_utils.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"
#include "support/client/ear.h"
#include "support/inspection/flaws.h"

namespace client::match {
namespace {

using enum Factions;
using testing::ElementsAre;
using testing::IsEmpty;

// Stands in for the menus' own flows and counts how often the one after a match is started. Both
// coroutines finish at once, so whoever awaits them is not held up.
struct PostMatchCounter : Component, IMenuFlows {
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData>) override {
    ++flows;
    co_return;
  }
  Steps<Wait> RunLandingFlow() override { co_return; }
  int flows = 0;
};

// Turns the clip name from a library entry into a loaded sound, so "Victory" is looked up as
// sound/Victory with the extension .ogg. A library parsed from JSON holds just the name.
struct Fanfares final : Component, AudioClipResolver {
  void Resolve(AudioSubItem& sound) override {
    sound.clip = std::make_shared<AudioClip>(Content::Main().File("sound/" + sound.clipReference, {".ogg"}));
  }
};

// Keeps the bodies of completed-challenge messages in order of arrival and drops other kinds, so a
// test can compare the whole list without caring what else gets logged.
struct Collector final : IAnalyticsManager {
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override {
    if (dynamic_cast<AnalyticsChallengeComplete*>(message.get())) collected.push_back(message->Body(*this));
  }
  bool Enabled() const override { return true; }
  std::string URL() const override { return {}; }
  std::string Game() const override { return {}; }
  std::vector<std::string> collected;
};

class Results : public ClientMatchTest {
 protected:
  // Gives the entry a fresh account, so two calls never describe the same player, while a copy of
  // an entry keeps its account. Fields not named here keep their defaults.
  static GameResultsEntry entry(const char* name, Factions faction, int score, bool won = false) {
    return {.accountID = AccountID::New(),
            .playerName = std::make_shared<LocalizableText>(name),
            .didWin = won,
            .score = score,
            .faction = faction,
            .showScores = true};
  }

  static KavonGenericPrompter& menus() { return *KavonGenericPrompter::For(KavonModalScope::Menus); }
  // Waits for a prompt, then runs a little longer so that its contents are in place. Returns null
  // if none came in time or if the one showing is of another kind, so callers assert on the result
  // before reading the screen.
  GameResultsPrompt* runToResults() {
    RunUntil([] { return menus().CurrentPrompt(); }, 300);
    RunFor(2);
    return dynamic_cast<GameResultsPrompt*>(menus().CurrentPrompt());
  }
  // Ends each label with a bar, so a test can check neighbouring labels and their order in one go,
  // as in "Cy|Vessa Cult|".
  static std::string texts() {
    std::string all;
    for (const Label* label : menus().Object().FindAllBelow<Label>()) all += label->Text() + "|";
    return all;
  }
  static SaveMetaDataProvider& saves() { return Finder::FindOrThrow<SaveMetaDataProvider>(); }
};

TEST_F(Results, WinnersComeFirstAndNameTheTitle) {
  GameResultsEntry byDominance = entry("B", SkerraDynasties, 40, true);
  byDominance.wasDominanceWin = true;
  const GameResultsEntry me = entry("A", OstrelBryx, 20), equal = entry("D", VessaCult, 20);
  // The winning copy keeps the account of the losing entry, so the same user can be passed to the
  // prompt in every case below.
  const GameResultsEntry winner = entry("C", Wendrik, 31, true), myWin = [&] {
    GameResultsEntry won = me;
    won.didWin = true;
    return won;
  }();
  // Winners come before the rest, and among them a dominance win ranks below a win on points: C
  // with 31 precedes B with 40, then A follows, giving "CBA". Equal scores keep the order they
  // were given in, so D before A stays "DA", unless one of them won, as in the tutorial case. Two
  // winners make a coalition in a competitive match and a team in a cooperative one.
  const struct {
    std::vector<GameResultsEntry> entries;
    const char *matchType, *coop, *order, *title;
    bool lost;
  } cases[] = {
      {{me, byDominance, winner}, "Solo", "False", "CBA", "The coalition wins", true},
      {{myWin, equal, winner}, "Solo", "True", "CAD", "You win together", false},
      {{equal, me, winner}, "Solo", "False", "CDA", "Wendrik becomes a legend", true},
      {{me, equal}, "Solo", "False", "AD", "Nobody wins", true},
      {{equal, myWin}, "Tutorial", "False", "AD", "Lesson complete", false},
      {{}, "Solo", "False", "", "Nobody wins", true},
  };
  for (const auto& each : cases) {
    GameResults results;
    results.results = each.entries;
    const OrderedMap<std::string, std::string> options = {{"matchType", each.matchType},
                                                          {"CooperativeMode", each.coop}};
    const GameResultsPrompt prompt(results, std::make_shared<GameOptionsData>(options), {me.accountID});
    // Names are one letter long, so joining them spells the order of the rows.
    std::string order;
    for (const DataCompositionPtr& row : prompt.PlayerData) order += row->GetOne<NameLookup>().Name();
    EXPECT_EQ(order, each.order);
    EXPECT_EQ(prompt.PromptData->GetOne<NameLookup>().Name(), each.title);
    EXPECT_EQ(prompt.Lost, each.lost) << each.title;
  }
}

TEST_F(Results, HaveNoMoreSeatsThanATable) {
  GameResults results;
  // Far more entries than a table could seat; the prompt has to cut the rows down to one per
  // released faction rather than build 10,000.
  results.results.assign(10'000, entry("A", OstrelBryx, 20));
  const GameResultsPrompt prompt(results, std::make_shared<GameOptionsData>(OrderedMap<std::string, std::string>()),
                                 {});
  EXPECT_EQ(prompt.PlayerData.size(), FactionUtils::ReleasedFactions.size());
}

TEST_F(Results, SayWhatThePointsDont) {
  const GameResultsEntry me = entry("A", OstrelBryx, 0);
  // The copy is taken before the suits are set, so the two entries differ in nothing but the suit.
  // Fox leads to the sentence about three clearings, Bird to the one about opposite corners.
  GameResultsEntry byDominance = entry("B", VessaCult, 12, true), byCorners = byDominance;
  byDominance.wasDominanceWin = byCorners.wasDominanceWin = true;
  byDominance.dominanceSuit = Suits::Fox;
  byCorners.dominanceSuit = Suits::Bird;
  // A dominance win is explained even in a challenge, where the user without points would
  // otherwise be told what was missed. The same plain win on points gets that message in a
  // challenge and no ending in a solo match.
  const struct {
    std::vector<GameResultsEntry> entries;
    const char *matchType, *ending;
  } cases[] = {
      {{me, byDominance}, "Solo", "Vessa Cult ruled three <sprite name=\"ClearingFox\"> clearings"},
      {{me, byCorners}, "Challenge", "Vessa Cult ruled two opposite corners"},
      {{me, entry("B", VessaCult, 30, true)},
       "Challenge",
       "You have missed what this challenge asks for, and end without points."},
      {{me, entry("B", VessaCult, 30, true)}, "Solo", ""},
  };
  for (const auto& each : cases) {
    GameResults results;
    results.results = each.entries;
    const OrderedMap<std::string, std::string> options = {{"matchType", each.matchType}};
    const GameResultsPrompt prompt(results, std::make_shared<GameOptionsData>(options), {me.accountID});
    EXPECT_THAT(prompt.Ending, testing::StartsWith(each.ending));
    // A prefix test accepts any text when the expected prefix has no characters, so this compares
    // emptiness as well.
    EXPECT_EQ(prompt.Ending.empty(), *each.ending == 0);
  }
}

TEST_F(Results, ATeamLosesTogetherAndHearsWhatWasMissing) {
  const auto results = std::make_shared<GameResults>();
  // With a target of 30, Ann's 33 is enough, Cy at 29 lacks 1 and Bo at 26 lacks 4. The sentence
  // therefore names two factions and leaves Ann's out.
  results->results = {entry("Ann", OstrelBryx, 33), entry("Bo", VessaCult, 26), entry("Cy", FenlowAlliance, 29),
                      entry("Skerra", ElectricSkerra, 30, true)};
  Execute(std::make_shared<GameResultsCommand>(
      results, OrderedMap<std::string, std::string>{{"matchType", "Casual"}, {"CooperativeMode", "True"}}));
  ASSERT_TRUE(runToResults());
  EXPECT_THAT(texts(), testing::HasSubstr("Electric Skerra reigns"));
  EXPECT_THAT(texts(), testing::HasSubstr("Each of you needed 30 points. Missing: Fenlow Alliance 1, Vessa Cult 4."));
  // Three rows for four entries: the winning opponent gets none in the team's table.
  EXPECT_EQ(menus().Object().FindBelow<CoopMatchResultsDataRenderer>()->Object().Children().size(), 3u);
  EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());

  // With everyone at 30 nobody lacks points, so there is nothing to list although the team still
  // did not win.
  for (GameResultsEntry& each : results->results) each.score = 30;
  const auto options =
      std::make_shared<GameOptionsData>(OrderedMap<std::string, std::string>{{"CooperativeMode", "True"}});
  EXPECT_EQ(GameResultsPrompt(*results, options, {}).Ending, "") << "the opponent has struck last";
}

TEST_F(Results, AtASharedDeviceOnlyTheUsersOwnPlaceCounts) {
  // In a continued match, the user's seat may have the account that was signed in when the match began.
  const AccountID user = AccountAtSeat(0), guest = AccountAtSeat(1), userThen = AccountID::New(), computer;
  // The recorded number counts from the bottom of the ranking: of three seats the first gives 3,
  // the second 2 and the last 1. The guest's place must not be recorded, even where the guest
  // ranks first and is among the accounts passed in.
  const std::pair<std::vector<AccountID>, int> cases[] = {
      {{guest, user, computer}, 2}, {{user, guest, computer}, 3}, {{guest, computer, userThen}, 1}};
  for (const auto& [ranking, placement] : cases) {
    GameResults results;
    for (const AccountID& account : ranking) {
      results.results.push_back(entry("", OstrelBryx, 30, /*won=*/account == ranking[0]));
      results.results.back().accountID = account;
    }
    // Clears what the previous case stored, so that every case expects a count of exactly one.
    Device::Main().preferences.Delete("Scoreboard#");
    RecordEndOfMatch(results, GameOptionsData({{"matchType", "PassAndPlay"}}), {guest, user, userThen});
    // The pieces join into JSON with the number as key; for 2 the text is {"match":{"2":1}}.
    EXPECT_EQ(Device::Main().preferences.Get<std::string>("Scoreboard#"),
              R"({"match":{")" + std::to_string(placement) + R"(":1}})");
  }
}

TEST_F(Results, StayWhileSomebodyTapsReturnWithoutLooking) {
  // The pause comes before the stroke, so it is the gap since the previous tap that is being
  // tested.
  const auto tap = [&](double pause) {
    RunFor(pause);
    Platform::Main().Script().Stroke(Key::Return);
    Platform::Main().RunScript();
  };
  Execute(std::make_shared<GameResultsCommand>(std::make_shared<GameResults>()));
  ASSERT_TRUE(RunUntil([] { return menus().CurrentPrompt(); }));
  // Six presses 0.45 apart are too hurried to count as an answer, and the prompt has to survive
  // them.
  for (int taps = 0; taps < 6; ++taps) tap(0.45);
  EXPECT_TRUE(menus().CurrentPrompt());
  tap(0.8);  // shows what is selected
  // The second unhurried press acts on the selection that the first one revealed, and the prompt
  // closes.
  tap(0.8);
  EXPECT_TRUE(RunUntil([] { return !menus().CurrentPrompt(); }, 2));
}

TEST_F(Results, ALostLessonIsNoDefeat) {
  const auto results = std::make_shared<GameResults>();
  // The user has no entry and the one winner is somebody else, which in another match type would
  // read as a defeat. A tutorial gets the kinder heading.
  results->results = {entry("Skerra", SkerraDynasties, 12, true)};
  Execute(
      std::make_shared<GameResultsCommand>(results, OrderedMap<std::string, std::string>{{"matchType", "Tutorial"}}));
  ASSERT_TRUE(runToResults());
  EXPECT_THAT(texts(), testing::StartsWith("Well fought|Lesson complete|"));
}

TEST_F(Results, StoredResultsAreShownWithoutAMatch) {
  const auto results = std::make_shared<GameResults>();
  results->results = {entry("Ann", OstrelBryx, 12), entry("Bo", SecondWendrik, 0, true),
                      entry("Cy", VessaCult, 9, true),
                      entry("A name that is much too long for its row", EbblingCompany, 7)};
  // A player whose score is hidden shows a dash in its place; the expected text has one after
  // Ann's faction.
  results->results[0].showScores = false;
  // Bo wins with no points as partner of the Vessa Cult, so he stands below Cy with 9 but above
  // Ann, whose 12 points did not win.
  results->results[1].coalitionFaction = VessaCult;
  results->results[1].additionalLookupTags = {"Warden"};
  results->results[2].dominanceSuit = Suits::Fox;
  // Created before the command, so that it is already listening when the results open.
  const Ear ear;
  // No options are passed along, so the screen has to manage with what the entries themselves
  // hold.
  Execute(std::make_shared<GameResultsCommand>(results));
  ASSERT_TRUE(runToResults());
  EXPECT_THAT(ear.heard, testing::Contains("Rain"));
  EXPECT_THAT(texts(), testing::StartsWith("Defeat|"));
  EXPECT_THAT(texts(), testing::HasSubstr("Cy|Vessa Cult|Bo|Second Wendrik|Ann|Ostrel Bryx|–|A name"));
  EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
}

TEST_F(Results, TheMusicMakesWayForTheirFanfareAsItsCategorySays) {
  // The two categories are what matters: one item in the fanfare category, and the music whose
  // volume it should lower. Output is silent, but volumes and playing times still advance.
  AudioToolkit toolkit(
      JSON::Parse<AudioLibrary>(R"({"categories": [{"name": "Music"}, {"name": "WinLoseLevelUpChallenge"}],
      "items": [{"name": "Victory", "category": "WinLoseLevelUpChallenge", "subItems": [{"clip": "Victory"}]}]})"),
      AudioToolkit::Output::Silent);
  SceneObject& services = Finder::FindOrThrow<SaveMetaDataProvider>().Object();
  // Set before anything plays, because the item can have no clip until a resolver supplies one.
  toolkit.clipResolver = &services.Add<Fanfares>();
  auto& controller = services.Add<VaskoAudioController>();
  // Reads the volume afresh at each call, since it changes while the fanfare plays.
  const auto music = [&] { return toolkit.FindCategory("Music")->volume; };
  RunFor(0.1);
  const float usual = music();
  controller.PlayOverMusic("Victory");
  RunFor(0.5);
  // The music sinks to three tenths of its usual volume; from 1.0 it would be 0.3, give or take
  // 0.01. Once the fanfare is over it must return to where it was.
  EXPECT_NEAR(music(), usual * 0.3, 0.01);
  RunFor(7);
  EXPECT_NEAR(music(), usual, 0.01);
}

TEST_F(Results, TheStoreAndAnalyticsHearOfAnAchievementAsTheMatchEnds) {
  const auto collector = std::make_shared<Collector>();
  AnalyticsSingleton::SetAnalytics(collector);
  // The bridge owns the store, and the reference taken next is for reading what was reported. The
  // social provider is initialized after this, with the store already in place.
  Device::Main().bridge.gameService = std::make_unique<shell::AchievementStore>();
  const auto& store = static_cast<shell::AchievementStore&>(*Device::Main().bridge.gameService);
  Finder::FindOrThrow<EngineSocialProvider>().Initialize();
  StartMatch(Settings({Person(OstrelBryx), Computer(FenlowAlliance)}));
  OfflineChallenges::Get().FireEvent(GeneralEvent{"mighty_army", /*playerGained=*/true});
  // The event is earned during the match, but neither listener may hear of it yet; both checks are
  // repeated once the results have opened.
  EXPECT_THAT(store.reported, IsEmpty());
  EXPECT_THAT(collector->collected, IsEmpty());

  Execute(std::make_shared<GameResultsCommand>(std::make_shared<GameResults>()));
  ASSERT_TRUE(runToResults());
  EXPECT_THAT(store.reported, ElementsAre("VornAchievement_06"));
  EXPECT_THAT(collector->collected, ElementsAre(testing::HasSubstr("mighty_army")));
  // Takes the collector out again, so later tests do not log into it.
  AnalyticsSingleton::SetAnalytics(nullptr);
}

TEST_F(Results, AnyNumberOfDeedsIsStoredOnceAndAFewOfThemCount) {
  const auto settings = Settings({Person(EbblingCompany), Computer(FenlowAlliance)});
  StartMatch(settings);
  const auto told = std::make_shared<MutableAttributes>();
  // Two lists of 230,000 deeds make 460,000 in all, yet they may cost a single write to the
  // preferences and bring progress no further than 20.
  told->SetAttribute(TCAttributes::GeneralEvents, std::vector<std::string>(230'000, "services_sold"));
  // Names the person as the one whose turn it is, so that the deeds are credited to the user and
  // not to the computer.
  told->SetAttribute(TCAttributes::CurrentTurnPlayer, settings->kavonPlayers[0]->accountID);
  const std::uint64_t before = Device::Main().preferences.Revision();
  for (int lists = 0; lists < 2; ++lists)
    Execute(SequenceCommands().Create(SequenceID::New(), "GeneralEvent", told, {}, /*isRoot=*/true));
  // Gives the pending change a moment to be written; the revision is compared after it, and must
  // have risen by exactly one for both lists.
  RunFor(0.01);
  EXPECT_EQ(Device::Main().preferences.Revision(), before + 1);
  const auto sold =
      std::ranges::find(OfflineChallenges::Get().Challenges(), "services_sold", &ChallengeDefinition::Name);
  EXPECT_EQ(sold->TurnProgress, 20);
}

TEST_F(Results, AMatchEndsWithItsResultsAndThenTheMenus) {
  const auto& after = Finder::FindOrThrow<AccountProvider>().Object().Add<PostMatchCounter>();
  const auto settings = Settings({Person(OstrelBryx), Computer(FenlowAlliance)});
  // One point is enough to win, so answering at random brings the match to its end quickly.
  settings->scoreToWin = 1;
  ASSERT_TRUE(StartMatch(settings).Succeeded());
  while (RunToQuestion()) AnswerAtRandom();

  GameResultsPrompt* results = runToResults();
  ASSERT_TRUE(results);
  EXPECT_EQ(Scenes::Main().Active().Name(), "Menus");
  // A finished match can't be resumed, so its save has to be gone by the time the results show.
  EXPECT_FALSE(saves().GetSaveForGame(settings->gameID));
  EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());

  const auto stroke = [&](Key key) {
    Platform::Main().Script().Stroke(key);
    RunFor(1);
  };
  // Moves to the button that opens the log, presses it and steps up into the entries, using
  // nothing but keys. The run after each stroke lets the selection settle before the next.
  for (const Key key : {Key::Left, Key::Left, Key::Return, Key::Up}) stroke(key);
  EXPECT_TRUE(EventSystem::Current()->Selected()->Find<ActionLogEntry>()) << "to be read by keys";
  EXPECT_FALSE(menus().Object().FindBelow<MatchResultsScoreRenderer>());
  stroke(Key::Escape);
  EXPECT_TRUE(menus().Object().FindBelow<MatchResultsScoreRenderer>()) << "the key closes the log, and no more";

  // The flow after the match waits for the prompt to be dismissed; it must not start while the
  // results are still being read.
  EXPECT_EQ(after.flows, 0);
  results->Dismiss();
  RunFor(1);
  EXPECT_EQ(after.flows, 1);
}

TEST_F(Results, OfAnotherMatchLeaveTheSaveOfTheOneOnTheTable) {
  const auto settings = Settings({Person(OstrelBryx), Computer(FenlowAlliance)});
  ASSERT_TRUE(StartMatch(settings).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  // These results are not those of the running match, which has only got as far as a question.
  // Showing them must not delete its save, unlike results that end the match itself.
  Execute(std::make_shared<GameResultsCommand>(std::make_shared<GameResults>(),
                                               OrderedMap<std::string, std::string>{{"matchType", "Casual"}}));
  ASSERT_TRUE(runToResults());
  EXPECT_TRUE(saves().GetSaveForGame(settings->gameID));
}

TEST_F(Results, WhoLeavesWhileTheLastTurnsAreShownSkipsThem) {
  // With no person at the table nothing waits for an answer, so the match can be over long before
  // its messages have been shown.
  const auto settings =
      Settings({Computer(OstrelBryx), Computer(SkerraDynasties), Computer(Wendrik), Computer(FenlowAlliance)});
  settings->scoreToWin = 10;
  ASSERT_TRUE(StartMatch(settings).Succeeded());
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd(); }));
  // Makes sure there is a long backlog left to skip; otherwise the short wait below would prove
  // nothing.
  ASSERT_GT(Finder::FindOrThrow<KavonGameMessageQueue>().Count(), 500u);

  // Leaving twice, the second time by resigning, must still lead to a single results prompt. The
  // last check waits after dismissing it to see that no second one follows.
  Execute(KavonExitMatch(/*resign=*/false));
  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_TRUE(RunUntil([] { return menus().CurrentPrompt(); }, 5));
  EXPECT_EQ(runToResults()->PlayerData.size(), 4u);
  EXPECT_FALSE(saves().GetSaveForGame(settings->gameID));
  menus().CurrentPrompt()->Dismiss();
  RunFor(3);
  EXPECT_FALSE(menus().CurrentPrompt());
}

}  // namespace
}  // namespace client::match
