/*
 * Hosts a headless client inside a test fixture and drives it from the settings of a match to its
 * questions and its end. Program holds what a restart replaces, while the home folder, the log
 * listener and the random numbers belong to the fixture and stay. A test makes settings, starts
 * the match, and then alternates between RunToQuestion, which runs frames until the client is at
 * rest, and an answer. Warnings and errors gather in complaints throughout, and the destructor
 * checks them.
 */
#include "support/client/client_match_test.h"

#include <gmock/gmock.h>

#include <utility>

#include "ai/register.h"
#include "client/match/host/local_host.h"
#include "client/match/host/play_match.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/results/achievements.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "engine/match/game_options.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/seeded_random.h"
#include "game/setup/game_options.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/template.h"
#include "platform/window/window.h"
#include "runtime/entropy.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "support/client/random_answers.h"
#include "support/inspection/exhibit.h"
#include "tutorials/register.h"

namespace client::match {
namespace {

// Dismisses what only waits for a click: the curtain between two players, a hand that the rules reveal, and the dialog
// of a hint.
void putAwayWhatAsksNothing() {
  if (const auto* lessons = Finder::TryFind<TutorialEffects>())
    if (const auto dialog = lessons->NewestDialog(); dialog && dialog->AwaitsContinue) dialog->Continue();
  using enum KavonModalScope;
  for (const KavonModalScope scope : {MenusModals, PlaymatReveals, CombatSelections}) {
    IPrompt* shown = KavonGenericPrompter::For(scope)->CurrentPrompt();
    // A prompt that isn't marked as seen yet is left alone. RunToQuestion calls this function
    // again and again while it waits, so the prompt gets its turn later.
    if (!shown || !shown->TheySeenMe) continue;
    for (const std::string& tag : shown->TemplateLookupTags) {
      if (tag == "PassAndPlay" || tag == "RevealHand") shown->Dismiss();
    }
  }
}

}  // namespace

struct ClientMatchTest::Program {
  explicit Program(const std::filesystem::path& home) : device({.platform = PlatformKind::Linux, .home = home}) {
    RegisterMatch();
    ai::RegisterAI();
    tutorials::RegisterTutorials(tutorials::Hints::Withheld);
    inspection::LoadEnglishTexts();

    SceneObject& services = Content::Main().Load<Template>("app/services")->Instantiate();
    services.Add<KavonAchievements>();
    services.Find<SaveMetaDataProvider>()->Init();
    app.MainLoop().RunFrame();
  }

  ~Program() {
    // The body of the destructor runs before the members are destroyed, so the loop ends while the
    // device and the platform still exist.
    app.MainLoop().End();
    L::SetLocalizer(nullptr);
  }

  // Declared before the device, so that the platform is built first and destroyed last.
  Platform app{{.headless = true, .paints = false}};
  Device device;
};

ClientMatchTest::ClientMatchTest() : chance(std::make_unique<SeededRandom>(1)) {
  SetLogToStderr(false);
  // Listens before the program starts, so that complaints from the start count too.
  log = ListenToLog([this](const LogEntry& entry) {
    if (entry.Kind != LogKind::Log) complaints.push_back(entry.Text);
  });
  Restart();
}

ClientMatchTest::~ClientMatchTest() {
  // Ends the program while the listener is still there, so that complaints from its shutdown are
  // part of the check below.
  program.reset();
  SetLogToStderr(true);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

void ClientMatchTest::Restart() {
  // Without this line, the new program would be built while the old one still exists, because the
  // assignment below destroys the old one last.
  program.reset();
  program = std::make_unique<Program>(home.Path());
}

std::shared_ptr<KavonMatchInitData> ClientMatchTest::Settings(const std::vector<Seat>& seats, int seed, MapLayout map) {
  // The seed goes to three places: the entropy source, the random answers of this fixture and the
  // settings of the match. All three are needed for a run that can be repeated.
  entropy::Fix(seed);
  *chance = SeededRandom(seed);
  const auto settings = std::make_shared<KavonMatchInitData>(GameID::New());
  settings->randomSeed = seed;
  // Counts persons only, whereas the starting order counts all seats. A person, a computer and
  // another person become "Player 1" with order 1, a computer with order 2 and "Player 2" with
  // order 3, and two persons make it pass-and-play.
  int persons = 0;
  for (const auto& [faction, isPerson] : seats) {
    const auto player = isPerson ? std::make_shared<KavonPlayerMatchInitData>("Player " + std::to_string(++persons))
                                 : std::make_shared<KavonPlayerMatchInitData>(/*aiLevel=*/1, AccountID::New());
    player->faction = faction;
    player->playerStartingOrder = static_cast<int>(settings->kavonPlayers.size()) + 1;
    settings->kavonPlayers.push_back(player);
  }
  settings->gameType = persons > 1 ? KavonMatchTypes::PassAndPlayType : KavonMatchTypes::SoloType;
  // The type and the map are each stored both as a field and as an option, so change both
  // together.
  settings->options[TCGameOptions::MatchType] = settings->gameType;
  settings->chosenMap = map;
  settings->options[KavonGameOptions::ChosenMap] = EnumUtil::ToString(map);
  return settings;
}

ErrorInfo ClientMatchTest::StartMatch(std::shared_ptr<KavonMatchInitData> settings) {
  const auto start = std::make_shared<PlayOfflineMatch>(std::move(settings));
  Execute(start);
  // A hanging start fails the test but doesn't end it, so the status is returned even then.
  EXPECT_TRUE(RunUntil([&] { return start->Completed(); })) << "The start hangs";
  return start->Status();
}

bool ClientMatchTest::RunUntil(const std::function<bool()>& condition, double limit) {
  return Loop::Main().RunUntil(condition, limit);
}

void ClientMatchTest::RunFor(double seconds) {
  // The condition never holds, so the time limit alone ends the run.
  RunUntil([] { return false; }, seconds);
}

bool ClientMatchTest::RunToQuestion() {
  const Ref<KavonMatchMessageConsumer> pump = Finder::TryFind<KavonMatchMessageConsumer>();
  if (!pump) return false;
  bool hasMoved = true;
  const Subscription listening = pump->SequencePlayed.Listen([&](const SequenceElement&) { hasMoved = true; });
  // To show the results, the client leaves the scene of the match, and the pump is destroyed with that scene.
  const auto isAtRest = [&] {
    putAwayWhatAsksNothing();
    // An idle pump isn't enough, since the rules may still be about to send something. There must
    // also be a question or the end of the match.
    return !pump || (pump->Idle() && (Question() || Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd()));
  };
  // Each round allows 60 seconds and is followed by another if a sequence was played during it. If
  // one is played at second 50 and the client comes to rest at second 70, the first round runs out
  // and the second succeeds. A long match therefore doesn't fail, but a minute without a sequence
  // does.
  while (std::exchange(hasMoved, false)) {
    if (RunUntil(isAtRest, 60)) return Question();
  }
  ADD_FAILURE() << "Nothing has moved for a minute:\n" << CommandExecutor::GetExecutingCommands();
  return false;
}

SelectionNode* ClientMatchTest::Question() const {
  const auto* selection = Finder::TryFind<Selection>();
  return selection ? selection->CurrentChoice() : nullptr;
}

// Needs an open question, as there is after RunToQuestion has returned true.
void ClientMatchTest::AnswerAtRandom() { StepAtRandom(*Question(), *chance); }

KavonEntities& ClientMatchTest::Tree() const { return MatchEntities(); }

KavonMatch& ClientMatchTest::Rules() const { return Finder::FindOrThrow<KavonVarneMatch>().Rules(); }

std::vector<std::string> ClientMatchTest::TakeComplaints() { return std::exchange(complaints, {}); }

void ClientMatchTest::SavePicture(const std::string& file) { program->app.MainWindow().SavePicture(file); }

}  // namespace client::match
