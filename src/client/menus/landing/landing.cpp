/*
 * Runs the landing menu and brings the player back to it. Button presses reach
 * LandingPromptBehaviour, which starts the flow of another menu, in many cases through openDialog,
 * so that one such dialog runs at a time. MenuFlows provides the landing, local play and
 * post-match flows behind IMenuFlows, and its update opens the landing again when the screen has
 * stayed empty for too long.
 */
#include "client/menus/landing/landing.h"

#include <algorithm>
#include <utility>

#include "client/match/data/game_options_data.h"
#include "client/menus/account/account_actions.h"
#include "client/menus/account/login.h"
#include "client/menus/account/logout.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/menus/friends/friends_list.h"
#include "client/menus/friends/leaderboards.h"
#include "client/menus/landing/companion_button.h"
#include "client/menus/landing/new_content_alert.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/lessons/tutorial_offer.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/progression.h"
#include "client/online/account/account_provider.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// After this many seconds with an empty screen, the landing menu opens. A change of screens takes only a few frames.
constexpr double longestWithoutScreen = 0.5;

// Returns whether the screen is empty. The scene of the menus shows nothing by itself, and neither does the one that is
// loaded between two other scenes.
bool showsNothing() {
  const std::string& scene = Scenes::Main().Active().Name();
  // In any other scene, such as that of a match, the screen never counts as empty. A scene that is
  // still loading or a prompt that is showing rules it out too.
  return (scene == KavonSceneNames::Menus || scene == KavonSceneNames::EmptyScene) &&
         Finder::FindOrThrow<SceneChangeModel>().LoadingScene.empty() &&
         std::ranges::none_of(Listed<KavonGenericPrompter>::All(), &KavonGenericPrompter::IsPrompting);
}

}  // namespace

Steps<Wait> RunLandingFlow() { return Finder::FindOrThrow<IMenuFlows>().RunLandingFlow(); }

Steps<Wait> AskToQuit() {
  // Both calls of WaitsForLiveMatch() come before the first co_yield, so no frame passes between
  // choosing the message and choosing the flavor.
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(WaitsForLiveMatch() ? "quitapplication.whilewaiting"
                                                                                  : "quitapplication.confirm.message");
  if (WaitsForLiveMatch()) question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result) Platform::Main().Quit();
}

// Waits until the landing has been free of other prompts for `seconds` without a break. With zero
// or less, it ends at once.
Steps<Wait> WaitForUncoveredLanding(double seconds) {
  const auto isCovered = [](KavonModalScope scope) {
    // The landing itself is shown in the Menus scope, so only the scopes above that one can cover
    // it. A scope without a prompter covers nothing.
    const auto* prompter = scope > KavonModalScope::Menus ? KavonGenericPrompter::For(scope) : nullptr;
    return prompter && prompter->IsPrompting();
  };
  for (double rested = 0; rested < seconds; co_yield NextFrame{}) {
    const bool isFree =
        Whereabouts::Now() == Place::Landing && std::ranges::none_of(EnumUtil::Values<KavonModalScope>(), isCovered);
    // An interruption starts the count anew: with 2 seconds asked for, a prompt that opens after
    // 1.5 means another full 2 seconds once it has closed.
    rested = isFree ? rested + Clock::Main().UnscaledDeltaTime() : 0;
  }
}

// Starts its flow without openDialog, and therefore checks the prompt and logs the change of
// screens itself.
void LandingPromptBehaviour::Event_SinglePlayerModes() {
  if (Prompt()->Resolved()) return;
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Landing", "Single Player");
  Execute(RunLocalPlayFlow());
}

void LandingPromptBehaviour::Event_MultiPlayerModes() { openDialog(RunOnlineMatchesFlow(), "Multiplayer"); }

void LandingPromptBehaviour::Event_Friends() { openDialog(RunFriendsListFlow(), "Friends"); }

void LandingPromptBehaviour::Event_Leaderboards() { openDialog(RunLeaderboardFlow(), "Leaderboards"); }

void LandingPromptBehaviour::Event_Account() { openDialog(RunAccountActionsFlow()); }

void LandingPromptBehaviour::Event_Tutorials() {
  if (!Prompt()->Resolved()) Execute(RunTutorialFlow());
}

void LandingPromptBehaviour::Event_Achievements() {
  if (!Prompt()->Resolved()) Execute(ShowAndUpdateChallengeDialog());
}

void LandingPromptBehaviour::Event_Settings() { openDialog(RunSettingsFlow()); }

void LandingPromptBehaviour::Event_Quit() { openDialog(AskToQuit()); }

// Ignores the press if the landing is already resolved or the previous dialog is still running, so
// a double click opens one dialog and is logged once. Flows passed without a name are not logged.
void LandingPromptBehaviour::openDialog(Steps<Wait> flow, const char* reportedAs) {
  if (Prompt()->Resolved() || !dialog.Ended()) return;
  if (reportedAs) AnalyticsManager::Log<AnalyticsSceneChangeStart>("Landing", reportedAs);
  dialog = ExecuteInScene(std::move(flow));
}

void MenuFlows::onAwake() {
  loads = Scenes::Main().OnLoaded.Listen([this](const Scene& scene, LoadMode) {
    // Runs at each load of the menu scene, not just the first.
    if (scene.Name() == KavonSceneNames::Menus) menuServices->Instantiate();
  });
}

void MenuFlows::onUpdate() {
  // A single frame with something on the screen sets the count back to 0. With frames of 0.2
  // seconds, the count goes 0.2, 0.4, 0.6, and the third empty frame passes the limit.
  secondsWithoutScreen = showsNothing() ? secondsWithoutScreen + Clock::Main().UnscaledDeltaTime() : 0;
  if (secondsWithoutScreen <= longestWithoutScreen) return;
  // Without this reset, the next empty frame would start the flow again before the first one could
  // show anything.
  secondsWithoutScreen = 0;
  LogInfo("Nothing was left on the screen: back to the first one");
  // In the menu scene it is enough to open the prompt; from the empty scene, the way back goes
  // through ReturnToLanding().
  Execute(Scenes::Main().Active().Name() == KavonSceneNames::Menus ? RunLandingFlow() : ReturnToLanding());
}

// Not a coroutine itself: RememberPlaying() runs during the call, and the caller gets the chosen
// flow to run. A tutorial leads back to the tutorials, except in a demo build, where every match
// ends at the landing.
Steps<Wait> MenuFlows::RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) {
  if (!options->IsTutorial()) RememberPlaying();
  return options->IsTutorial() && !Prefs().DemoBuild.Get() ? RunTutorialFlow(options->Resigned) : RunLandingFlow();
}

Steps<Wait> MenuFlows::RunSignInFlow() { co_yield std::make_shared<LoginIfNeeded>(); }

Steps<Wait> MenuFlows::RunLandingFlow() {
  // The landing opens many times, but a sign-in routine that is still running is kept rather than
  // doubled.
  if (signingIn.Ended()) signingIn = Execute(KeepSigningIn());
  const std::shared_ptr<KavonTopLevelMenuPrompt> home = landing();
  // The prompt runs in a routine of its own, so this flow ends as soon as the landing has been
  // seen, not when it closes. The check of `showing` ends the wait if the prompt goes away unseen.
  const RoutineHandle showing = Execute(DisplayKavonPrompt(KavonModalScope::Menus, home));
  while (!home->TheySeenMe && !showing.Ended()) co_yield NextFrame{};
}

CommandPtr MenuFlows::RunLocalPlayFlow() {
  return DisplayKavonPrompt(KavonModalScope::Menus, std::make_shared<LocalPlayModePrompt>());
}

std::string MenuFlows::TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst) const {
  return menus::TextOfVictory(scenario, byDominance, isFirst);
}

std::shared_ptr<KavonTopLevelMenuPrompt> MenuFlows::landing() const {
  const auto landing = std::make_shared<LandingPrompt>();
  if (Prefs().DemoBuild.Get()) landing->TemplateLookupTags = {PromptFlavors::Demo};
  return landing;
}

DESCRIBE_RECORD(LandingPromptBehaviour, void, OPERATION(Event_SinglePlayerModes, "Event_SinglePlayerModes"),
                OPERATION(Event_MultiPlayerModes, "Event_MultiPlayerModes"), OPERATION(Event_Account, "Event_Account"),
                OPERATION(Event_Friends, "Event_Friends"), OPERATION(Event_Leaderboards, "Event_Leaderboards"),
                OPERATION(Event_Tutorials, "Event_Tutorials"), OPERATION(Event_Achievements, "Event_Achievements"),
                OPERATION(Event_Settings, "Event_Settings"), OPERATION(Event_Quit, "Event_Quit"))
DESCRIBE_RECORD(MenuFlows, void, MEMBER(menuServices, "menuServices"))

void RegisterLanding() {
  components::Register<KavonPendryButtonBehaviour, LandingPromptBehaviour, MenuFlows, NewContentAlertBehaviour>();
  RegisterContentVersions();
}

}  // namespace client::menus
