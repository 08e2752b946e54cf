/*
 * Plays whole matches on the local host and checks that the client's picture of the match keeps up
 * with the rules, and that leaving, saving, resuming and failing end where they should. Rules
 * gives the state of the engine and Tree what the client has been told, and several tests compare
 * the two or count on one being ahead. The menus are replaced by a component that records which
 * flow was asked for, so the way out of a match can be read from a list. Matches are moved on by
 * RunToQuestion and AnswerAtRandom. Most tests that go wrong on purpose also check the logged
 * complaints.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/load_board.h"
#include "client/match/host/local_host.h"
#include "client/match/host/play_match.h"
#include "client/match/hud/player_pages.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/pump/message_queue.h"
#include "client/match/selection/responder.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "engine/match/save_data.h"
#include "engine/messages/message_router.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"
#include "support/client/tree_watcher.h"

namespace client::match {
namespace {

using enum Factions;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Takes the place of the menus at the end of a match. Both flows finish at once and leave a word
// in the list, so a test sees which way was taken, in what order and how often.
struct MenusStandIn : Component, IMenuFlows {
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) override {
    flows.push_back(options->Resigned ? "after resigning" : "after leaving");
    co_return;
  }
  Steps<Wait> RunLandingFlow() override {
    flows.push_back("landing");
    co_return;
  }
  std::vector<std::string> flows;
};

class LocalMatch : public ClientMatchTest {
 protected:
  // The watcher exists before the match starts, so it sees the first sequences too. Answers come
  // from the loop here and the responder is switched off. The loop ends when no further question
  // comes, which is taken for the end of the match.
  void playToTheEnd(const std::vector<Seat>& seats, int seed, MapLayout map, int scoreToWin = 30) {
    const auto settings = Settings(seats, seed, map);
    settings->scoreToWin = scoreToWin;
    const TreeWatcher watcher;
    ASSERT_TRUE(StartMatch(settings).Succeeded());
    KavonSelectionResponder::Get().SetEnabled(false);
    EXPECT_EQ(CurrentlyLoadedBoardMapLayout(), map);
    Clock::Main().SetTimeScale(10);
    while (RunToQuestion()) AnswerAtRandom();
    EXPECT_THAT(watcher.Differences(), IsEmpty());
    // Without this, a match that broke off early would pass for lack of anything to compare.
    EXPECT_GT(watcher.SequencesCompared(), 500);
  }

  // Stops at an open question, not right after an answer: with steps at 4 it answers four times,
  // runs to the fifth question and leaves it. Tests rely on this when they read Question
  // afterwards. It stops sooner if the match ends.
  void playSomeSteps(int steps) {
    while (RunToQuestion() && steps-- > 0) AnswerAtRandom();
  }
  // The first call also installs the recorder, on the object of the account provider. Tests that
  // leave the match without run therefore call this beforehand and ignore the result.
  static std::vector<std::string>& menuFlows() {
    SceneObject& services = Finder::FindOrThrow<AccountProvider>().Object();
    return (services.Find<MenusStandIn>() ? *services.Find<MenusStandIn>() : services.Add<MenusStandIn>()).flows;
  }
  // Waits until the steps have ended, so it suits just those that need no answer from a person.
  // Where a dialog has to be dismissed on the way, tests use Execute instead.
  void run(Steps<Wait> steps) {
    menuFlows();
    const RoutineHandle running = Execute(std::move(steps));
    ASSERT_TRUE(RunUntil([&] { return running.Ended(); }));
  }
  static SaveMetaDataProvider& saves() { return Finder::FindOrThrow<SaveMetaDataProvider>(); }
  // Null when no prompt is open in that scope, so the result also serves as a condition.
  static IPrompt* shown(KavonModalScope scope) { return KavonGenericPrompter::For(scope)->CurrentPrompt(); }
};

TEST_F(LocalMatch, ComputersPlayToTheEndAndTheClientFollows) {
  playToTheEnd({Computer(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance), Computer(Wendrik)}, 1,
               MapLayout::Fall);
}

TEST_F(LocalMatch, APersonPlaysToTheEndThroughTheSelectionNodes) {
  playToTheEnd({Person(SkerraDynasties), Computer(OstrelBryx), Computer(Wendrik)}, 2, MapLayout::Winter);
}

TEST_F(LocalMatch, PersonsShareTheDeviceToTheEnd) {
  // A target of 8 instead of 30 ends the match sooner.
  playToTheEnd({Person(VessaCult), Person(Wendrik), Computer(FenlowAlliance)}, 3, MapLayout::Fall, /*scoreToWin=*/8);
}

TEST_F(LocalMatch, TheTableWaitsWhileADialogLiesOverItAndThenGoesOnAtEase) {
  ASSERT_TRUE(StartMatch(Settings({Computer(OstrelBryx), Computer(SkerraDynasties)})).Succeeded());
  int played = 0;
  const Subscription watching =
      Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([&](const SequenceElement&) { ++played; });
  ASSERT_TRUE(RunUntil([&] { return played > 50; }));
  const auto dialog = std::make_shared<FlavoredDismissablePrompt>("match.save.failure");
  Execute(DisplayKavonPrompt(KavonModalScope::Settings, dialog));
  // Five seconds let what was already under way play out. The count starts from zero after that,
  // and then 30 seconds must bring nothing.
  RunFor(5);
  played = 0;
  RunFor(30);
  EXPECT_EQ(played, 0);

  dialog->Dismiss();
  ASSERT_TRUE(RunUntil([&] { return played > 0; }, 5));
  // What has piled up behind the dialog must not be rushed through once it is gone.
  EXPECT_LT(Clock::Main().Pace(), 1.5);
}

TEST_F(LocalMatch, TheTableWaitsWhileAPageOrTheShopCoversIt) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)})).Succeeded());
  // Gets past the set-up, in which the turn is still 0. The short run after each answer lets the
  // rules take it before the turn is read again.
  while (Rules().playmat->OnTurn() == 0 && RunToQuestion()) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  int played = 0;
  const Subscription watching =
      Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([&](const SequenceElement&) { ++played; });
  const auto page = std::make_shared<PlayerInformationPrompt>(SkerraDynasties);
  const auto shop = std::make_shared<ShopPrompt>();
  const auto goal = std::make_shared<FlavoredDismissablePrompt>("hud.challenge");
  // A page, the shop and a plain notice are all shown in the scope of the pages, one after the
  // other. Each is dismissed and play must resume before the next, so that one can't hide the
  // failure of another.
  for (const PromptPtr& covering : {PromptPtr(page), PromptPtr(shop), PromptPtr(goal)}) {
    Execute(DisplayKavonPrompt(ScopeOfPages(), covering));
    RunFor(5);
    played = 0;
    RunFor(30);
    EXPECT_EQ(played, 0);
    EXPECT_FALSE(Question());
    covering->Dismiss();
    ASSERT_TRUE(RunUntil([&] { return played > 0; }, 5));
  }
}

TEST_F(LocalMatch, AMatchThatIsLeftGoesOnAfterARestart) {
  const auto settings = Settings({Computer(SkerraDynasties), Person(OstrelBryx)});
  StartMatch(settings);
  EXPECT_THAT(KavonMatchHub::Get().LocalPersons(), ElementsAre(settings->kavonPlayers[1]->accountID));
  EXPECT_EQ(Tree().GetActiveLocalPlayer(), Tree().GetPlayerByFaction(OstrelBryx));
  playSomeSteps(12);
  // A question with a phase's own ID is a place that can be recognized after the restart.
  const auto isDaylight = [&] { return Question()->Root().Prompt()->id.ends_with("OstrelBryxChoicePhase"); };
  while (RunToQuestion() && !isDaylight()) AnswerAtRandom();
  const std::size_t cards = Tree().GetPlaymatPile("Deck")->Children().size();

  Execute(KavonExitMatch(/*resign=*/false));
  // The first exit has already begun without resigning. This second one must change nothing, so
  // the list below holds a single entry and the save survives.
  run(KavonExitMatch(/*resign=*/true));  // one press too many
  ASSERT_TRUE(RunUntil([] { return !menuFlows().empty(); }));
  EXPECT_THAT(menuFlows(), ElementsAre("after leaving"));

  Restart();
  // The save is found by the ID of the match, which is the one thing carried over from before the
  // restart, apart from the expected values.
  const auto entry = saves().GetSaveForGame(settings->gameID);
  ASSERT_TRUE(entry);
  const TreeWatcher watcher;
  ASSERT_TRUE(StartMatch(GetSavedGameMatchInitData(saves().LoadDataFromMeta(*entry))).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  EXPECT_TRUE(isDaylight());
  EXPECT_EQ(Tree().GetPlaymatPile("Deck")->Children().size(), cards);
  auto& log = Finder::FindOrThrow<KavonActionLog>();
  log.Event_ToggleExpanded();
  // The log has to be filled again from the save, since nothing has been played yet after the
  // restart.
  EXPECT_GT(log.Object().FindAllBelow<ActionLogEntry>().size(), 5);
  playSomeSteps(10);
  EXPECT_THAT(watcher.Differences(), IsEmpty());
}

TEST_F(LocalMatch, WhoLeavesWhileOthersPlaySeesTheRestOnceOnComingBack) {
  const auto settings = Settings({Person(FenlowAlliance), Computer(OstrelBryx), Computer(SkerraDynasties)});
  StartMatch(settings);
  // Reads the turn from the client's tree, which lags behind the one in the rules while sequences
  // wait to be played.
  const auto turnShown = [&] { return Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0); };
  ASSERT_TRUE(RunToQuestion());
  KavonPlayerEntity& cause = *Rules().GetPlayerForFaction(OstrelBryx);
  // Gives the player a card in the outrage hand by hand. After each restart the client must still
  // show that outrage was caused.
  cause.SetAttribute(KavonAttributes::OutrageHand, std::vector{cause.hand->Children().front()->entityID});
  while (Rules().playmat->OnTurn() == 0 && RunToQuestion()) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  // The computers play on without waiting for the screen. Leaving is interesting just in this gap,
  // so the next line makes sure that it is there.
  ASSERT_TRUE(RunUntil([&] { return Rules().playmat->OnTurn() == 3; }));
  ASSERT_LT(turnShown(), 3) << "The rules are ahead of the screen";

  // The first two rounds leave before the rest has been watched, and both times the screen starts
  // at turn 0 again: loading alone doesn't count as having seen it. The third runs to the question
  // first, and then the screen starts at turn 3.
  for (const bool hasSeenAll : {false, false, true}) {
    if (hasSeenAll) ASSERT_TRUE(RunToQuestion());
    run(KavonExitMatch(/*resign=*/false));
    Restart();
    const auto save = saves().LoadDataFromMeta(saves().GetSaveForGame(settings->gameID).value());
    ASSERT_TRUE(StartMatch(GetSavedGameMatchInitData(save)).Succeeded());
    EXPECT_EQ(turnShown(), hasSeenAll ? 3 : 0);
    EXPECT_TRUE(Tree().GetPlayerByFaction(OstrelBryx)->GetOne<OutrageCauseData>().CausedOutrage());
  }
  ASSERT_TRUE(RunToQuestion());
  EXPECT_EQ(turnShown(), 3);
}

TEST_F(LocalMatch, ResigningDeletesTheSaveAndAnotherMatchCanFollow) {
  // The second round starts in the same process, so whatever the first match left behind would
  // disturb it. The flows of both add up in one list.
  for (int seed : {1, 2}) {
    const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)}, seed);
    StartMatch(settings);
    playSomeSteps(8);
    ASSERT_TRUE(saves().GetSaveForGame(settings->gameID));
    run(KavonExitMatch(/*resign=*/true));
    EXPECT_FALSE(saves().GetSaveForGame(settings->gameID));
    EXPECT_FALSE(TryMatchEntities());
  }
  EXPECT_THAT(menuFlows(), ElementsAre("after resigning", "after resigning"));
}

TEST_F(LocalMatch, ASaveThatFailsIsToldBeforeTheMatchGoes) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  playSomeSteps(4);
  const auto& host = Finder::FindOrThrow<KavonVarneMatch>();
  // Waits for a first good save. Otherwise there might be no files yet to put folders in place of.
  ASSERT_TRUE(RunUntil([&] { return host.Saved(); }));

  // Folders stand where the files belong.
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Device::Main().persistentFolder)) {
    if (entry.is_regular_file()) files.push_back(entry.path());
  }
  // The files are collected first and replaced here, because changing a folder while iterating
  // over it leaves open what the iterator sees. The folder inside keeps the place occupied: a
  // folder that isn't empty can't be removed or replaced like a file.
  for (const auto& file : files) std::filesystem::remove(file), std::filesystem::create_directories(file / "taken");
  menuFlows();
  Execute(KavonExitMatch(/*resign=*/false));
  // The player has to learn of it while the match still stands. The menus follow after the dialog
  // is dismissed.
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  EXPECT_FALSE(host.Saved());
  EXPECT_THAT(TakeComplaints(), Contains(HasSubstr("can't be saved")));

  for (const auto& file : files) std::filesystem::remove_all(file);
  shown(KavonModalScope::Application)->Dismiss();
  EXPECT_TRUE(RunUntil([] { return !menuFlows().empty(); }));
}

TEST_F(LocalMatch, AFailedSaveIsToldWhileItIsPlayedAndTriedAgain) {
  const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)});
  StartMatch(settings);
  playSomeSteps(4);
  const auto& host = Finder::FindOrThrow<KavonVarneMatch>();
  ASSERT_TRUE(RunUntil([&] { return host.Saved(); }));
  // Just the file of this match is blocked here, so other things can still be stored.
  const std::filesystem::path file =
      Device::Main().persistentFolder / "savedgames" / (settings->gameID.ToString() + ".json");
  std::filesystem::remove(file);
  std::filesystem::create_directories(file / "taken");

  AnswerAtRandom();
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  shown(KavonModalScope::Application)->Dismiss();
  playSomeSteps(6);
  // Leaves time for further attempts. They fail as well, but neither a second dialog nor a second
  // complaint may come of them.
  RunFor(40);
  EXPECT_FALSE(shown(KavonModalScope::Application)) << "It is told once";
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("can't be saved")));

  std::filesystem::remove_all(file);
  // No answer is given in between, so the host must try again by itself within 20 seconds.
  EXPECT_TRUE(RunUntil([&] { return host.Saved(); }, 20));
}

TEST_F(LocalMatch, AnErrorOfTheServiceIsToldInWordsAndLeadsToTheLanding) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  RunToQuestion();
  menuFlows();
  // The reason comes as the service words it. The player is shown a sentence instead, and the way
  // out is the landing and not the flow after a match.
  Execute(KavonLeaveMatchDueToError("Idle timeout"));
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  EXPECT_EQ(shown(KavonModalScope::Application)->PromptData->GetOne<DescriptionLookup>().Description(),
            "You have left the match. Your time ran out during the set-up.");
  shown(KavonModalScope::Application)->Dismiss();
  ASSERT_TRUE(RunUntil([] { return !menuFlows().empty(); }));
  EXPECT_THAT(menuFlows(), ElementsAre("landing"));
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("[KavonLeaveMatchDueToError]")));
}

TEST_F(LocalMatch, AMatchThatHasLostTrackGoesOnFromItsSaveUnlessThatDoesNotHelp) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  playSomeSteps(6);
  menuFlows();
  const std::string asked = Question()->Root().Prompt()->id;
  const auto told = [] {
    return shown(KavonModalScope::Application)->PromptData->GetOne<DescriptionLookup>().Description();
  };

  // Reported twice, as can happen when several places notice the same trouble. One dialog and one
  // return to the save must come of it.
  ReportStuckMatch();
  ReportStuckMatch();
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  EXPECT_THAT(told(), HasSubstr("goes on from where it was last saved"));
  shown(KavonModalScope::Application)->Dismiss();
  // The old match has to be gone before the new one is awaited, or the next line would be
  // satisfied by the old one.
  ASSERT_TRUE(RunUntil([] { return !TryMatchEntities(); }));
  ASSERT_TRUE(RunUntil([] { return TryMatchEntities() && Whereabouts::Now() != Place::EnteringMatch; }));
  ASSERT_TRUE(RunToQuestion());
  EXPECT_EQ(Question()->Root().Prompt()->id, asked);

  // No answer has been given since the return to the save, so going back once more would lead to
  // the same spot. This time the match ends in the menus.
  ReportStuckMatch();
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  EXPECT_THAT(told(), HasSubstr("Try to continue it from the menu"));
  shown(KavonModalScope::Application)->Dismiss();
  ASSERT_TRUE(RunUntil([] { return !menuFlows().empty(); }));
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("[KavonLeaveMatchDueToError]")));
}

TEST_F(LocalMatch, ARuleThatFailsAtAnAnswerTakesTheMatchBackToItsSaveUnlessThatDoesNotHelp) {
  struct FailingRules final : MainMessageRouter {
    using MainMessageRouter::MainMessageRouter;
    // After the failure, the rules ask nothing and ignore all answers.
    bool handle(const Value&, std::string_view, const AccountID&) override {
      // The exchange returns the old value and sets the flag, so the first answer throws and the
      // later ones are swallowed as if they had been handled.
      if (!std::exchange(failed, true)) throw std::runtime_error("A rule failed");
      return true;
    }
    bool failed = false;
  };
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  playSomeSteps(6);
  menuFlows();
  const std::string asked = Question()->Root().Prompt()->id;
  const auto failAndBeTold = [&] {
    Rules().messageRouter = std::make_shared<FailingRules>(Rules());
    const auto answer = [&] {
      // Not each call need bring a complete answer to the rules, so it is repeated until the
      // exception leaves the loop. A hundred calls without one fail the test.
      for (int steps = 0; steps < 100; ++steps) AnswerAtRandom();
    };
    EXPECT_THROW(answer(), std::runtime_error);
    EXPECT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }, 10));
    const std::string told = shown(KavonModalScope::Application)->PromptData->GetOne<DescriptionLookup>().Description();
    shown(KavonModalScope::Application)->Dismiss();
    return told;
  };

  EXPECT_THAT(failAndBeTold(), HasSubstr("goes on from where it was last saved"));
  ASSERT_TRUE(RunUntil([] { return !TryMatchEntities(); }));
  ASSERT_TRUE(RunUntil([] { return TryMatchEntities() && Whereabouts::Now() == Place::Match; }));
  ASSERT_TRUE(RunToQuestion());
  EXPECT_EQ(Question()->Root().Prompt()->id, asked);

  // The resumed match has rules of its own, so the lambda installs the failing ones anew. The
  // second failure comes with no progress in between and leads to the menus.
  EXPECT_THAT(failAndBeTold(), HasSubstr("Try to continue it from the menu"));
  ASSERT_TRUE(RunUntil([] { return !menuFlows().empty(); }));
  EXPECT_THAT(TakeComplaints(),
              testing::Each(testing::AnyOf(HasSubstr("A rule failed"), HasSubstr("[KavonLeaveMatchDueToError]"))));
}

TEST_F(LocalMatch, OneThatLosesTrackWhileTheCurtainRisesIsNotLeftStanding) {
  menuFlows();
  const auto start = std::make_shared<PlayOfflineMatch>(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  Execute(start);
  ASSERT_TRUE(RunUntil([] { return TryMatchEntities(); }));
  // The case depends on this moment: the entities exist, but the match hasn't been entered yet.
  ASSERT_EQ(Whereabouts::Now(), Place::EnteringMatch);
  ReportStuckMatch();
  ASSERT_TRUE(RunUntil([] { return shown(KavonModalScope::Application); }));
  shown(KavonModalScope::Application)->Dismiss();
  ASSERT_TRUE(RunUntil([] { return !TryMatchEntities(); }));
  ASSERT_TRUE(RunUntil([] { return TryMatchEntities() && Whereabouts::Now() == Place::Match; }));
  ASSERT_TRUE(RunToQuestion());
  // Leaving must work as usual afterwards, which shows that the interrupted start holds nothing
  // up.
  run(KavonExitMatch(/*resign=*/true));
  EXPECT_THAT(menuFlows(), ElementsAre("after resigning"));
}

TEST_F(LocalMatch, AStartThatFailsReturnsToTheMenusAndKeepsTheSave) {
  const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)});
  StartMatch(settings);
  playSomeSteps(4);
  run(KavonExitMatch(/*resign=*/false));

  // Supplies the data of a match but neither a context nor a relay, so no playmat ever arrives and
  // the start has to give up by itself.
  struct NothingComes : PlayMatchCommand {
    explicit NothingComes(DataCompositionPtr data) : data(std::move(data)) {}
    Steps<Wait> establishMatchContext() override { co_return; }
    DataCompositionPtr createGameData() override { return data; }
    Steps<Wait> setupSessionRelay() override { co_return; }
    DataCompositionPtr data;
  };
  // Uses the ID of the match saved above. That is what makes the last check worth something: the
  // failed start concerns this very save and must leave it alone.
  const auto start = std::make_shared<NothingComes>(Compose(IDComponent(settings->gameID), GameOptionsData(*settings)));
  Execute(start);
  // Brackets the time limit: after 44 seconds the start must still be waiting, and within 10 more
  // it must have given up.
  EXPECT_FALSE(RunUntil([&] { return start->Completed(); }, 44));
  ASSERT_TRUE(RunUntil([&] { return start->Completed(); }, 10));
  EXPECT_EQ(start->Status().Code, PlayMatchCommand::StartFailed);
  EXPECT_THAT(TakeComplaints(), Contains(HasSubstr("playmat.timeout")));
  EXPECT_THAT(menuFlows(), ElementsAre("after leaving", "landing"));
  EXPECT_TRUE(RunUntil([] { return shown(KavonModalScope::MenusModals); }));
  EXPECT_TRUE(saves().GetSaveForGame(settings->gameID));
}

}  // namespace
}  // namespace client::match
