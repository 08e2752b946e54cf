/*
 * Follows a challenge from a fired event to its stored, shown and synced progress. What a match
 * scores is held for that match until SaveProgressEvent adds it to the challenge's Progress and
 * writes the preferences. UpdateChallenges then hands out what is newly completed, and
 * LastCheckedProgress remembers what has been shown. TryToSyncProgressWithServer reports what has
 * been gained beyond LastSyncedProgress, and FetchProgress takes in the service's totals. Many
 * tests call Launch in their midst to show what outlasts a restart.
 */
#include "client/shell/achievements/offline_challenges.h"

#include <atomic>
#include <limits>
#include <map>

#include "client/core/services_test.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/achievements.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/client_version.h"
#include "client/shell/achievements/achievement_store.h"
#include "client/shell/achievements/challenge_table.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "support/servers/test_http_server.h"

namespace client::shell {
namespace {

// Challenge 1 at index 0 is a win in Tutorial01, and challenge 2 at index 1 takes three crafts.
// The tests rely on these indexes.
class TwoChallenges final : public OfflineChallenges {
 public:
  TwoChallenges() : OfflineChallenges({WinCampaignGame(1, "Tutorial01"), crafts()}) {}

  bool ChallengesActive() const override { return active; }
  bool active = true;

 private:
  // Static, because it runs for the base class's argument, before this object exists.
  static ChallengeDefinition crafts() {
    ChallengeDefinition crafts = GeneralChallenge(2, "craft", 3);
    // The id under which the game service hears of the achievement.
    crafts.StoreID = "Craftsman";
    return crafts;
  }
};

class ChallengeTracker : public ServicesTest {
 protected:
  ChallengeTracker() {
    RegisterShell();
    Launch();
  }

  // Starts the program anew over the same preferences. The tracker is a new object each time, so
  // the pointer is set again, and references to its models must not be kept across a call.
  void Launch() {
    Restart({100, 100});
    services->Add<AccountProvider>();
    services->Add<PlatformProvider>();
    tracker = &services->Add<TwoChallenges>();
  }
  void Craft(int times) {
    while (times-- > 0) tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
    // Until this event comes, the crafts count only for the running match and don't show in
    // Progress.
    tracker->FireEvent(SaveProgressEvent{});
  }
  const ChallengeModel& Crafts() const { return tracker->Challenges()[1].model; }
  // Each account has its own key; an empty account stands for what was done before anyone signed
  // in. "none" means never written, unlike an empty text.
  std::string Stored(const std::string& account = "") const {
    return device->preferences.Get<std::string>(account + ".ChallengeProgress").value_or("none");
  }
  // Saved at once, so that the next Launch reads it from the file.
  void Store(std::string text) {
    device->preferences.Set(".ChallengeProgress", std::move(text));
    device->preferences.Save();
  }

  TwoChallenges* tracker = nullptr;
  const AccountID ada = AccountID::New(), bo = AccountID::New();
};

TEST_F(ChallengeTracker, OnlyThePersonsOwnDeedsAndWinsAreStored) {
  // None of the first four events may count: a craft by someone else, a general event that merely
  // bears the scenario's name, a lost game, and a win in another scenario.
  tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/false});
  tracker->FireEvent(GeneralEvent{"Tutorial01", /*playerGained=*/true});
  tracker->FireEvent(CampaignGameFinishedEvent{.youWon = false, .scenario = "Tutorial01"});
  tracker->FireEvent(CampaignGameFinishedEvent{.youWon = true, .scenario = "Tutorial02"});
  tracker->FireEvent(CampaignGameFinishedEvent{.youWon = true, .scenario = "Tutorial01"});
  EXPECT_EQ(Stored(), "none");
  tracker->FireEvent(SaveProgressEvent{});
  // One win brings challenge 1 to 2, its full progress. LastCheckedProgress is still 0, and
  // IsChallengeComplete waits for that.
  EXPECT_EQ(Stored(), R"({"challenges":[{"ChallengeID":1,"Progress":2,"LastCheckedProgress":0,"LastSyncedProgress":0},)"
                      R"({"ChallengeID":2,"Progress":0,"LastCheckedProgress":0,"LastSyncedProgress":0}]})");
  EXPECT_FALSE(tracker->IsChallengeComplete("Tutorial01")) << "it hasn't been shown yet";
}

TEST_F(ChallengeTracker, NothingCountsOfAMatchThatWasLeftOrDoesNotCount) {
  tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
  tracker->active = false;
  // Starting a match leaves the unsaved craft behind with the former one. The next craft falls
  // into a time when challenges aren't active, so only Craft(1) reaches Progress.
  tracker->MatchStarted(GameID::New());
  tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
  tracker->active = true;
  Craft(1);
  EXPECT_EQ(Crafts().Progress, 1);
}

TEST_F(ChallengeTracker, ALongMatchIsntForgottenForManyShortOnes) {
  const GameID slow = GameID::New();
  tracker->MatchStarted(slow);
  tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
  for (int visits = 0; visits < 3; ++visits) {
    // 120 other matches start in all, but only 40 between two visits. If the match begun first
    // were dropped first, the craft made in the slow one would be lost.
    for (int others = 0; others < 40; ++others) tracker->MatchStarted(GameID::New());
    tracker->MatchStarted(slow);
  }
  tracker->FireEvent(SaveProgressEvent{});
  EXPECT_EQ(Crafts().Progress, 1);
}

TEST_F(ChallengeTracker, WhatAMatchHasScoredGoesOnWithIt) {
  const GameID one = GameID::New(), other = GameID::New();
  const auto craftIn = [&](const GameID& match) {
    tracker->MatchStarted(match);
    tracker->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
  };
  craftIn(one);
  const SequenceID deed = SequenceID::New();
  EXPECT_TRUE(tracker->IsNewDeed(deed));
  // Going back into the same match keeps its score and its deeds. The restart that follows keeps
  // them too, though nothing has been saved into Progress yet.
  craftIn(one);
  Launch();
  craftIn(other);
  EXPECT_TRUE(tracker->IsNewDeed(deed)) << "that was in the other match";
  craftIn(one);
  EXPECT_FALSE(tracker->IsNewDeed(deed));
  tracker->FireEvent(SaveProgressEvent{});
  // Three crafts were made in this match; the one in the other match isn't included.
  EXPECT_EQ(Crafts().Progress, 3);
  tracker->ForgetMatch(other);
  craftIn(other);
  tracker->FireEvent(SaveProgressEvent{});
  // Had the forgotten match kept its earlier craft, this would be 5.
  EXPECT_EQ(Crafts().Progress, 4) << "it began anew";
}

TEST_F(ChallengeTracker, TwoRunningCopiesKeepEachOthersProgress) {
  // A second set of preferences on the same file plays the other running copy. It writes after the
  // tracker has read, so the tracker's next save has to take in the file's progress and not
  // overwrite it.
  Preferences other(device->persistentFolder / "preferences.json");
  other.Set(".ChallengeProgress",
            std::string(R"({"challenges":[{"ChallengeID":1,"Progress":2,"LastCheckedProgress":2}]})"));
  other.Save();
  Craft(1);
  EXPECT_TRUE(tracker->IsChallengeComplete("Tutorial01"));
  Launch();
  EXPECT_TRUE(tracker->IsChallengeComplete("Tutorial01"));
  EXPECT_EQ(Crafts().Progress, 1);
}

TEST_F(ChallengeTracker, TheStoreHearsOfAnAchievementAsSoonAsItIsDone) {
  // The bridge owns the store, and it has to be in place before the social provider is
  // initialized.
  device->bridge.gameService = std::make_unique<AchievementStore>();
  const auto& store = static_cast<AchievementStore&>(*device->bridge.gameService);
  services->Add<EngineSocialProvider>().Initialize();
  Craft(2);
  tracker->TryToSyncProgressWithServer();
  // Two crafts of three: an achievement isn't reported in part.
  EXPECT_THAT(store.reported, IsEmpty());
  Craft(1);
  tracker->TryToSyncProgressWithServer();
  // It is reported under its StoreID and without anyone being signed in to the platform.
  EXPECT_THAT(store.reported, ElementsAre("Craftsman"));
}

TEST_F(ChallengeTracker, WhatIsCompletedIsToldOnceAndOutlastsARestart) {
  tracker->active = false;
  // Marking works while challenges aren't active. Doing it twice leaves the progress at 2, and a
  // name that no challenge has is ignored.
  tracker->MarkChallengeComplete("Tutorial01");
  tracker->MarkChallengeComplete("Tutorial01");
  tracker->MarkChallengeComplete("Practice");
  Launch();
  EXPECT_TRUE(tracker->IsChallengeComplete("Tutorial01"));
  EXPECT_EQ(tracker->Challenges()[0].model.Progress, 2);

  using enum ChallengeDefinition::Kind;
  Craft(2);
  EXPECT_THAT(tracker->UpdateChallenges(Achievement), IsEmpty());
  Launch();
  Craft(1);
  // Asking for another kind must not use up the news: the achievement is still handed out by the
  // next call, and only once.
  EXPECT_THAT(tracker->UpdateChallenges(Rolling), IsEmpty());
  EXPECT_THAT(tracker->UpdateChallenges(Achievement), ElementsAre(&tracker->Challenges()[1]));
  Craft(1);
  EXPECT_THAT(tracker->UpdateChallenges(Achievement), IsEmpty());
  // Four crafts were made, but Progress stops at the required 3.
  EXPECT_EQ(Crafts().Progress, 3);
  // Both challenges are complete, and two are what level 2 takes.
  EXPECT_EQ(tracker->CurrentLevel().level, 2);
}

TEST_F(ChallengeTracker, WhatIsNewlyCompletedIsToldToThoseWhoListen) {
  int told = 0;
  const Subscription listening = tracker->ChallengeCompleted.Listen([&] { ++told; });
  Craft(2);
  EXPECT_EQ(told, 0);
  Craft(1);
  Craft(1);
  // The fourth craft goes beyond what is required and tells nothing new.
  EXPECT_EQ(told, 1);
  EXPECT_THAT(tracker->CompletedAchievements(), ElementsAre(&tracker->Challenges()[1]));

  tracker->CheatChallengeProgress(99, 2, 7);
  EXPECT_EQ(Crafts().Progress, 3);
  EXPECT_EQ(tracker->Challenges()[0].model.Progress, 0);

  tracker->SwitchAccount(ada);
  const int before = told;
  // Listeners are also told when the account changes, although nothing has been completed, since
  // another account has other progress.
  tracker->SwitchAccount(bo);
  EXPECT_EQ(told, before + 1);
}

TEST_F(ChallengeTracker, UnknownRecordsAreKeptAndNonsenseIsStartedOver) {
  // No challenge here has the number 9. Its record must come through a save unchanged and in its
  // place, while members missing from a known record become 0 and a challenge without a record is
  // added at the end.
  const std::string unknown = R"({"ChallengeID":9,"Progress":4,"LastCheckedProgress":3,"LastSyncedProgress":2})";
  Store(R"({"challenges":[)" + unknown + R"(,{"ChallengeID":2,"Progress":1}]})");
  Launch();
  Craft(1);
  EXPECT_EQ(Stored(), R"({"challenges":[)" + unknown +
                          R"(,{"ChallengeID":2,"Progress":2,"LastCheckedProgress":0,"LastSyncedProgress":0})"
                          R"(,{"ChallengeID":1,"Progress":0,"LastCheckedProgress":0,"LastSyncedProgress":0}]})");

  // Text that breaks off is logged once, and counting starts again from 0.
  Store("{\"challenges\":[{");
  Launch();
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("deserialize exception")));
  Craft(1);
  EXPECT_EQ(Crafts().Progress, 1);
}

TEST_F(ChallengeTracker, TheFirstAccountTakesOverWhatWasDoneAndOthersHaveTheirOwn) {
  tracker->MarkChallengeComplete("Tutorial01");
  Craft(2);
  tracker->SwitchAccount(ada);
  // The progress has moved to the first account. The old key is left empty, so that the next
  // account can't take it over again.
  EXPECT_EQ(Stored(), "");
  EXPECT_TRUE(tracker->IsChallengeComplete("Tutorial01"));

  tracker->SwitchAccount(bo);
  EXPECT_FALSE(tracker->IsChallengeComplete("Tutorial01"));
  Craft(1);
  Launch();
  // Nobody has switched since the restart, so the tracker itself remembers the last account.
  EXPECT_EQ(Crafts().Progress, 1);
  tracker->SwitchAccount(ada);
  // Switching to the account already in use must change nothing.
  tracker->SwitchAccount(ada);
  EXPECT_EQ(Crafts().Progress, 2);
}

// Comes true when a match ends after at least three crafts.
class CraftsInOneMatch final : public ComplexEvent {
 public:
  // The 7 is the EventID by which the challenge below knows this event and under which its state
  // is stored.
  CraftsInOneMatch() : ComplexEvent(7) {}
  bool Process(const ChallengeEvent& event) override {
    if (event.As<GeneralEvent>()) --left;
    // The count may fall below 0 when there are more than three crafts, hence the comparison.
    return event.As<MatchEndedEvent>() && left <= 0;
  }
  // Read must understand what Write gives, since this text carries the count through a restart.
  std::string Write() const override { return std::to_string(left); }
  void Read(std::string_view json) override { left = std::stoi(std::string(json)); }

 private:
  int left = 3;
};

class OneComplexChallenge final : public OfflineChallenges {
 public:
  OneComplexChallenge() : OfflineChallenges({definition()}) {}

 private:
  static ChallengeDefinition definition() {
    // When Process comes true, the complex event is itself scored like any other event; the result
    // true adds 1.
    const auto score = [](const ChallengeEvent& event) {
      const auto* complex = event.As<ComplexEvent>();
      return complex && complex->EventID == 7;
    };
    // 9 is more than this test reaches, so that each match that ends well still shows as a gain in
    // Progress.
    return {.kind = ChallengeDefinition::Kind::Achievement, .Required = 9, .scoreEvent = score};
  }
  // Makes a new object on each call, so that matches don't share a count.
  ComplexEvents InitialComplexEvents() const override { return {std::make_shared<CraftsInOneMatch>()}; }
};

TEST_F(ChallengeTracker, WhatOnlyAWholeMatchShowsOutlastsARestartInItsMidst) {
  const GameID one = GameID::New(), other = GameID::New();
  OneComplexChallenge* whole = nullptr;
  const auto launch = [&] {
    Restart({100, 100});
    whole = &services->Add<OneComplexChallenge>();
  };
  const auto craftIn = [&](const GameID& match, int times) {
    whole->MatchStarted(match);
    while (times-- > 0) whole->FireEvent(GeneralEvent{"craft", /*playerGained=*/true});
    whole->FireEvent(SaveProgressEvent{});
  };
  // Compares Progress before and after, because Progress adds up over the matches.
  const auto endedWell = [&](const GameID& match) {
    const int before = whole->Challenges()[0].model.Progress;
    whole->MatchStarted(match);
    whole->FireEvent(MatchEndedEvent{});
    whole->FireEvent(SaveProgressEvent{});
    return whole->Challenges()[0].model.Progress > before;
  };
  launch();
  craftIn(one, 2);
  craftIn(other, 1);
  // In the stored text, "$|$" parts the matches, "$>$" a match from its records, "$,$" the
  // records, and "$:$" a number from its value. These two records follow the complex events and
  // hold empty JSON values here.
  const std::string noScore = "$,$0$:${}$,$-1$:$[]";
  // The first match has made 2 of 3 crafts, so 1 is left; the other has made 1, so 2 are left.
  EXPECT_EQ(device->preferences.Get<std::string>(".ChallengeEventsV1"),
            one.ToString() + "$>$7$:$1" + noScore + "$|$" + other.ToString() + "$>$7$:$2" + noScore);
  launch();
  craftIn(one, 1);
  // Two crafts before the restart and one after it make three. The other match has made only one.
  EXPECT_TRUE(endedWell(one));
  EXPECT_FALSE(endedWell(other));
  whole->ForgetMatch(one);
  EXPECT_FALSE(endedWell(one)) << "the next match under this identifier";

  // The first match can't be split and the record x has no number: one complaint each. The record
  // 7 beside it says that no craft is left and must still be read, so the match ends well.
  device->preferences.Set(".ChallengeEventsV1", "nonsense$|$" + one.ToString() + "$>$x$:$1$,$7$:$0");
  device->preferences.Save();
  launch();
  EXPECT_THAT(TakeComplaints(), testing::SizeIs(2));
  EXPECT_TRUE(endedWell(one)) << "and no progress is lost";
}

// The result is the other total plus what was gained here since the last sync, but never less than
// the own progress: 7 + (5 - 3) = 9, whereas 2 + 2 = 4 leaves the 5. A sum beyond the largest int
// stays at that int.
TEST(ChallengeModel, AnotherTotalAddsWhatItHasGainedSinceTheLastSync) {
  constexpr int most = std::numeric_limits<int>::max();
  const struct {
    int own, synced, other, merged;
  } cases[] = {{5, 3, 7, 9}, {5, 3, 2, 5},       {0, 0, 4, 4},    {4, 4, 4, 4},
               {2, 2, 3, 3}, {5, 0, most, most}, {5, 3, -most, 5}};
  for (const auto& [own, synced, other, merged] : cases) {
    ChallengeModel model{.Progress = own, .LastSyncedProgress = synced};
    model.CombineProgress(other);
    EXPECT_EQ(model.Progress, merged) << own << ' ' << synced << ' ' << other;
  }
}

TEST(ChallengeTable, HasEachChallengeOnceUnderItsNumber) {
  const std::vector<ChallengeDefinition> all = KavonChallenges();
  std::map<int, std::string> names;
  // Two challenges with the same number would overwrite each other, and the sizes below would
  // differ.
  for (const ChallengeDefinition& challenge : all) names[challenge.model.ChallengeID] = challenge.Name;
  EXPECT_EQ(all.size(), 111u);
  EXPECT_EQ(names.size(), all.size());
  EXPECT_THAT(names, testing::IsSupersetOf(std::map<int, std::string>{{1007, "fenlow_win"},
                                                                      {2001, "Campaign01"},
                                                                      {2041, "Campaign41"},
                                                                      {2103, "Tutorial03"},
                                                                      {2106, "MechaTutorial"},
                                                                      {2108, "TutorialR02"},
                                                                      {2211, "WinterCampaign11"},
                                                                      {2301, "TickwellCampaign1"},
                                                                      {2412, "CampaignR12"}}));
}

TEST(Levels, FillFromOneToTheNextAndTheLastIsFull) {
  // Level 1 takes two challenges, so one fills it by half. Beyond the last level nothing is added:
  // 100 and 111 both give level 11, full. The fractions are exact as floats and may be compared
  // directly.
  const struct {
    int completed, level;
    float fill;
  } cases[] = {{0, 1, 0}, {1, 1, 0.5f}, {2, 2, 0}, {8, 3, 0.75f}, {100, 11, 1}, {111, 11, 1}};
  for (const auto& [completed, level, fill] : cases) {
    EXPECT_EQ(LevelFor(completed).level, level) << completed;
    EXPECT_EQ(LevelFor(completed).Fill(), fill) << completed;
  }
}

// Adds a progress service to the tracker's tests. A GET hands out the totals for the account, and
// a POST reports what was gained since the last sync.
class ChallengeSync : public ChallengeTracker {
 protected:
  ChallengeSync() { app->MainLoop().SetFrameRate(1000); }

  void Serve(TestAnswer toGet, TestAnswer toPost = {}) {
    // The answers are captured by value, because the handler is still called after Serve has
    // returned.
    server.Answer("/progress", [=](const TestRequest& request) { return request.method == "GET" ? toGet : toPost; });
  }
  void SignIn() {
    const auto token = std::make_shared<PlatformToken>();
    token->accountID = ada.ToString();
    AccountProvider::Find().In(token);
    // The token has to be in place first, since the fetch needs it. Fetching may end in failure,
    // which the tests with a broken service use.
    tracker->SwitchAccount(ada);
    const RoutineHandle fetching = Execute(tracker->FetchProgress());
    ASSERT_TRUE(app->MainLoop().RunUntil([&] { return fetching.Ended(); }, 20));
  }
  // Waits until `synced` crafts are synced, and returns the bodies of all POST requests so far.
  std::vector<std::string> ReportsUpTo(int synced) {
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return Crafts().LastSyncedProgress == synced; }, 20));
    // Goes on a little longer, so that a report too many would show up. If the expected progress
    // is already synced at the start, this wait does all the work.
    app->MainLoop().RunUntil([] { return false; }, 0.1);
    std::vector<std::string> bodies;
    for (const TestRequest& request : server.Requests())
      if (request.method == "POST") bodies.push_back(request.body);
    return bodies;
  }
  // As the body of a POST the value is a gain, as the answer to a GET it is a total.
  static std::string Crafted(int times) {
    return fmt::format(R"({{"name":"SyncChallenges","value":{{"progress":[{{"key":2,"value":{}}}],"level":-1}}}})",
                       times);
  }

  TestHttpServer server;
  // Declared after the server, whose address it needs.
  Configuration configuration{"ChallengeURL=" + server.Address("/")};
};

TEST_F(ChallengeSync, WhatWasDoneBeforeSigningInIsSentOnce) {
  Serve({.status = 204});
  Craft(2);
  tracker->TryToSyncProgressWithServer();
  EXPECT_THAT(ReportsUpTo(0), IsEmpty()) << "nobody is signed in";

  SignIn();
  // Signing in sends the report by itself; it carries both crafts at once.
  EXPECT_THAT(ReportsUpTo(2), ElementsAre(Crafted(2)));
  for (const TestRequest& request : server.Requests()) {
    EXPECT_EQ(request.target, "/progress?client=" + ClientVersion::Main().Client);
    EXPECT_THAT(request.headers.Find("kvl_platform_token"), testing::Pointee(AccountProvider::TokenString().Reveal()));
  }
  Launch();
  SignIn();
  // What was synced is stored, so the second sign-in after a restart reports nothing.
  EXPECT_THAT(ReportsUpTo(2), testing::SizeIs(1));
}

TEST_F(ChallengeSync, TheServicesTotalsAreTakenInAndNotSentBack) {
  // Number 77 belongs to no challenge here and must do no harm.
  Serve({.body = R"({"name":"SyncChallenges","value":{"progress":[)"
                 R"({"key":1,"value":2},{"key":77,"value":1},{"key":2,"value":1}],"level":-1}})"});
  Craft(1);
  SignIn();
  EXPECT_TRUE(tracker->IsChallengeComplete("Tutorial01"));
  // One craft from the service and one made here. Only the one made here is reported below.
  EXPECT_EQ(Crafts().Progress, 2);
  EXPECT_THAT(ReportsUpTo(2), ElementsAre(Crafted(1)));
}

TEST_F(ChallengeSync, AnAchievementStaysNewAfterTheNextSignInUntilItIsShown) {
  Serve({.body = R"({"name":"SyncChallenges","value":{"progress":[{"key":2,"value":2}],"level":-1}})"});
  SignIn();
  EXPECT_EQ(Crafts().LastCheckedProgress, 2) << "another device has shown it";
  Craft(1);
  Launch();
  SignIn();
  // The service still says 2, and the craft not yet reported is added to it again.
  EXPECT_EQ(Crafts().Progress, 3);
  EXPECT_EQ(Crafts().LastCheckedProgress, 2);

  ReportsUpTo(3);
  // The total now lies beyond the required 3, but this device completed the achievement itself and
  // hasn't shown it, so it must stay new.
  Serve({.body = Crafted(4)});
  Launch();
  SignIn();
  EXPECT_EQ(Crafts().Progress, 4);
  EXPECT_EQ(Crafts().LastCheckedProgress, 2) << "another device has only gone on with it";
}

TEST_F(ChallengeSync, AnAchievementIsNewIfOnlyTwoDevicesTogetherHaveCompletedIt) {
  Serve({.body = Crafted(1)});
  Craft(2);
  SignIn();
  EXPECT_EQ(Crafts().Progress, 3);
  // Two crafts here and one elsewhere complete it. Neither device can have shown it, so it isn't
  // taken as seen.
  EXPECT_EQ(Crafts().LastCheckedProgress, 0);
}

TEST_F(ChallengeSync, WhatALinksMatchReportsBeforeTheFirstSignInCountsOnce) {
  Serve({.status = 204});
  const auto token = std::make_shared<PlatformToken>();
  token->accountID = ada.ToString();
  // Signed in, but SwitchAccount hasn't been called, so the crafts are still stored without an
  // account while they are reported for this one.
  AccountProvider::Find().In(token);
  Craft(2);
  tracker->TryToSyncProgressWithServer();
  EXPECT_THAT(ReportsUpTo(2), ElementsAre(Crafted(2)));
  Serve({.body = Crafted(2)});
  SignIn();
  // The new account takes over LastSyncedProgress with the progress, so the total of 2 gains 2 - 2
  // = 0. Without that it would be 4.
  EXPECT_EQ(Crafts().Progress, 2);
  EXPECT_THAT(ReportsUpTo(2), testing::SizeIs(1));
}

TEST_F(ChallengeSync, WhatIsGainedDuringAReportGoesWithTheNext) {
  Serve({.body = "nonsense"});
  SignIn();
  Craft(1);
  tracker->TryToSyncProgressWithServer();
  Craft(2);
  // The first report is still under way. Both of these calls together lead to one more report,
  // with the two crafts that the first didn't contain.
  tracker->TryToSyncProgressWithServer();
  tracker->TryToSyncProgressWithServer();
  EXPECT_THAT(ReportsUpTo(3), ElementsAre(Crafted(1), Crafted(2)));
}

TEST_F(ChallengeSync, AReportWhoseAnswerIsLostCountsOnce) {
  for (const bool arrives : {true, false}) {
    for (const bool isRestarted : {true, false}) {
      SCOPED_TRACE(fmt::format("It arrives: {}, the program is started anew: {}", arrives, isRestarted));
      std::atomic<int> total = 0, reports = 0;
      server.Answer("/progress", [&](const TestRequest& request) -> TestAnswer {
        if (request.method == "GET") return {.body = Crafted(total)};
        // The answer to the first report is lost in each round; whether the service has counted it
        // depends on the round.
        const bool isLost = ++reports == 1;
        if (arrives || !isLost) ++total;
        if (isLost) throw std::runtime_error("The server hangs up");
        return {};
      });
      // Wipes what the round before has left for this account.
      device->preferences.Set(ada.ToString() + ".ChallengeProgress", std::string());
      device->preferences.Save();
      Launch();
      SignIn();
      Craft(1);
      tracker->TryToSyncProgressWithServer();
      ASSERT_TRUE(app->MainLoop().RunUntil([&] { return reports == 1; }, 20));
      // Gives the client time to notice that the connection is gone.
      app->MainLoop().RunUntil([] { return false; }, 0.1);
      if (isRestarted) {
        Launch();
        SignIn();
      }
      // The client can't know whether its report was counted and has to go by the service's total.
      // If that is 1, the craft has arrived and nothing more is sent; if it is 0, the craft is
      // reported a second time. The total is 1 in all four rounds.
      tracker->TryToSyncProgressWithServer();
      ASSERT_TRUE(app->MainLoop().RunUntil([&] { return Crafts().LastSyncedProgress == 1; }, 20));
      EXPECT_EQ(Crafts().Progress, 1);
      EXPECT_EQ(total, 1);
      EXPECT_EQ(reports, arrives ? 1 : 2);
    }
  }
}

TEST_F(ChallengeSync, NothingIsLostWhileTheServiceFails) {
  Serve({.status = 500}, {.status = 500});
  Craft(1);
  SignIn();
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("GetChallenge Got Error")));
  // As long as the totals can't be fetched, signing in reports nothing.
  EXPECT_THAT(ReportsUpTo(0), IsEmpty());
  tracker->TryToSyncProgressWithServer();
  // TakeComplaints empties the list, so this ends with the first complaint about the failed
  // report.
  ASSERT_TRUE(app->MainLoop().RunUntil([&] { return !TakeComplaints().empty(); }, 20));

  Serve({});
  Craft(1);
  tracker->TryToSyncProgressWithServer();
  // The failed report has synced nothing, so the next one carries its craft along with the new
  // one.
  EXPECT_THAT(ReportsUpTo(2), ElementsAre(Crafted(1), Crafted(2)));
}

}  // namespace
}  // namespace client::shell
