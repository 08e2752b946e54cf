/*
 * Drives a scenario through the real menus and turns the outcome into a bool for the test. Win()
 * repeats Play() with rising seeds, Play() calls Enter() once per sitting, and Enter() relies on
 * OpenMenuOf() to reach the scenario's menu. The scripted player belongs to the caller and is
 * carried across restarts, so its faults are read once, after the last sitting. The random seed is
 * set in two places, the program's entropy and the preset of the match.
 */
#include "support/menus/scenario_test.h"

#include "client/match/host/exit_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/results/game_results.h"
#include "client/menus/challenges/challenge_branch.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "game/setup/game_options.h"
#include "platform/ui/event_system.h"
#include "runtime/entropy.h"
#include "runtime/loop.h"
#include "tutorials/register.h"

namespace client::menus {

bool ScenarioTest::Play(const Plan& plan, match::ScriptedPlayer& player) {
  using End = match::ScriptedPlayer::End;
  constexpr int draggingOn = 160;
  tutorials::RegisterTutorials(tutorials::Hints::Told);
  entropy::Fix(plan.seed);
  player.takesAdvice = true;

  End end = End::Stuck;
  // With 4 breaks and a sitting of 10, `breaks` runs 4, 3, 2, 1, 0: four sittings of 10 questions
  // that end in saving, then one of up to 160 that ends in resigning. Without a sitting, only that
  // last pass runs.
  for (int breaks = plan.sitting > 0 ? plan.breaks : 0;; --breaks) {
    Enter(plan);
    // Enter() has already failed the test in this case, so there is nothing to play.
    if (!match::TryMatchEntities()) break;
    end = player.Play(breaks > 0 ? plan.sitting : draggingOn);
    if (end != End::Paused) break;
    const RoutineHandle leaving = Execute(match::KavonExitMatch(/*resign=*/breaks == 0));
    EXPECT_TRUE(RunUntil([&] { return leaving.Ended() || Screen() == "Landing"; })) << "Leaving hangs";
    if (breaks == 0) break;
  }
  for (const std::string& fault : player.Faults()) ADD_FAILURE() << fault;
  EXPECT_NE(end, End::Stuck);

  // The results are read from the prompt that is still open. If the match has gone back to the
  // landing menu instead, this counts as no win.
  for (const IPrompt* prompt : match::OpenPrompts())
    if (const auto* results = dynamic_cast<const match::GameResultsPrompt*>(prompt)) return !results->Lost;
  return false;
}

bool ScenarioTest::Win(Plan plan, match::ScriptedPlayer& player) {
  // Seeds 1 to 4 are tried if the plan starts at 1. A recorded failure stops the attempts, because
  // another seed would hide a fault rather than bad luck.
  for (int attempts = 4; attempts > 0 && !HasFailure(); --attempts, ++plan.seed)
    if (Play(plan, player)) return true;
  return false;
}

std::string ScenarioTest::OpenMenuOf(const std::string& scenario) {
  const KavonMatchInitData& preset = KavonOfflineMatches::Get().GetMatch(scenario);
  // Presets without a category are listed under the lessons, the others under the challenges.
  if (preset.category.empty()) {
    Click("Buttons/Lessons");
    if (Screen() == "Practice") Stroke(Key::Escape);  // the practice game is suggested once
    return (preset.gameType == KavonMatchTypes::TutorialType ? "Basic/" : "Advanced/") + scenario;
  }
  Click("Buttons/Play");
  Click("Challenges");
  std::string way;
  for (const auto* entry : At("List").FindAllBelow<SelectChallengeDifficultyButton>()) {
    // Entries are matched by address, so this depends on `preset` being a reference to the shared
    // object and not a copy.
    if (entry->Challenge != &preset) continue;
    for (const SceneObject* part = &entry->Object(); part != &At("List"); part = part->Parent())
      way = '/' + part->Name() + way;
  }
  return "List" + way;
}

void ScenarioTest::Enter(const Plan& plan) {
  LaunchToLanding();
  // A low frame rate makes the match quick, and reveals code that counts frames where it should count time.
  Loop::Main().SetFrameRate(10);
  KavonPrefs().QuickBattle.Set(plan.quickBattle);
  KavonOfflineMatches::Get().GetMatch(plan.scenario).randomSeed = plan.seed;

  const std::string entry = OpenMenuOf(plan.scenario);
  if (Screen() == "Challenges") {
    // The list scrolls to the selected entry.
    Stroke(Key::Up);
    EventSystem::Current()->Select(&At(entry));
    Settle();
    Click(entry);
    Aim("Play");
  } else if (Screen() == "Lessons") {
    Aim(entry);
  } else {
    Aim("Panel/Buttons/Confirm");  // a saved practice game is offered at once
  }
  const auto hasBegun = [] { return match::TryMatchEntities() != nullptr; };
  // The short first wait tells a match that begins directly from one held up by a question. The
  // two answers are checked in this order because continuing a saved game may be asked first.
  if (!RunUntil(hasBegun, 2)) {
    if (Screen() == "Saved Game") Aim("Panel/Buttons/Continue");
    if (Screen() == "Practice") Aim("Panel/Content/Sides/Ostrel");
  }
  EXPECT_TRUE(RunUntil(hasBegun)) << "The match doesn't begin: " << Screen();
}

}  // namespace client::menus
