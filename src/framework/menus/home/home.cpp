/*
 * Runs the home screen and the ways that lead to it. When the screen is dismissed, it notes the
 * dialog that was open in WayBack; when a new one is initialized, it restores that dialog or else
 * starts the default one. HomeFlows uses the same note to steer a newly opened home screen to the
 * dialog for matches on this device. While the screen is open, its behaviour reports the current
 * place and passes on the back key.
 */
#include "framework/menus/home/home.h"

#include <algorithm>

#include "client/match/data/game_options_data.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/dialogs/indicators.h"
#include "framework/menus/home/challenges_dialog.h"
#include "framework/menus/home/play_alone.h"
#include "framework/menus/home/way_back.h"
#include "framework/menus/start/rating_prompt.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::menus {
namespace {

bool isSigningIn() { return AccountProvider::Find().AwaitsAnswer(); }

// True as long as at least one match in the save data isn't written yet; without matches it is
// false.
bool isSaving() {
  const auto& games = Finder::FindOrThrow<SaveMetaDataProvider>();
  return !std::ranges::all_of(games.GameData().MatchData,
                              [&](const auto& each) { return games.IsWritten(each.first); });
}

// If the home screen is already the current prompt, a change of dialog is enough. Otherwise the
// target is noted first, because initialize() looks for it while the landing flow opens the
// screen.
Steps<Wait> playAlone() {
  const auto* screens = KavonGenericPrompter::For(KavonModalScope::Menus);
  if (screens && dynamic_cast<const HomePrompt*>(screens->CurrentPrompt())) {
    DialogRenderer::Top()->Goto<SoloGameTypeSelectMenu>();
    co_return;
  }
  WayBack::AddPreviousSceneState({.dialog = SoloGameTypeSelectMenu::Dialog});
  co_yield Each(RunLandingFlow());
}

}  // namespace

void HomePrompt::Dismiss() {
  // A prompt that is already resolved notes nothing, so a repeated call doesn't add a second
  // state.
  DialogRenderer* const top = Resolved() ? nullptr : DialogRenderer::Top();
  if (const DialogRenderer* left = top ? top->Lasting() : nullptr)
    WayBack::AddPreviousSceneState({.dialog = left->Object().Name()});
  KavonTopLevelMenuPrompt::Dismiss();
}

void HomePromptBehaviour::initialize() {
  // A home screen that is still closing has the same dialogs, and Finder might return those.
  for (HomePromptBehaviour* other : Scenes::Main().FindAll<HomePromptBehaviour>())
    if (other != this) other->Object().DestroyNow();
  RatingPromptHandler::UpdateRatingPromptText();
  if (isSigningIn()) Execute(AsCommand(While{isSigningIn}) | WithSmallSpinner());
  if (isSaving()) Execute(AsCommand(While{isSaving}) | WithDiskAccessIcon());
  auto* back = Finder::TryFind<WayBack>();
  // If there is no dialog to return to, or restoring it fails, the default dialog starts below.
  if (back && back->LeadsToDialog() && back->RestorePreviousState()) return;
  auto& home = Finder::FindOrThrow<DefaultDialogRenderer>();
  home.Start(home.Show());
}

void HomePromptBehaviour::onUpdate() {
  const Place place = Whereabouts::Now();
  // Other places are left alone, so that this update, which runs again and again, doesn't
  // overwrite them.
  if (Prompt()->Resolved() || (place != Place::Landing && place != Place::Menu)) return;
  const auto* first = dynamic_cast<const DefaultDialogRenderer*>(DialogRenderer::Top());
  Whereabouts::Arrive(first && first->Visible() ? Place::Landing : Place::Menu);
}

void HomePromptBehaviour::Event_Back() {
  // Some dialogs become visible only when the server has answered. Until then, the back key does nothing.
  if (DialogRenderer* top = DialogRenderer::Top(); top && top->Visible()) top->ReactToBackKey();
}

void HomeDialog::Quit() {
  // A second click while the question is open doesn't ask again.
  if (asking.Ended()) asking = Execute(AskToQuit());
}

Steps<Wait> HomeFlows::RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) {
  // The home screen has to be open before ShowAfterMatch(), which returns false if it finds no
  // ChallengesDialog.
  co_yield Each(options->IsOfflineMatch() ? playAlone() : RunLandingFlow());
  if (!ChallengesDialog::ShowAfterMatch() && options->IsChallenge()) Execute(RunChallengesFlow());
}

CommandPtr HomeFlows::RunLocalPlayFlow() { return AsCommand(playAlone()); }

DESCRIBE_RECORD(HomePromptBehaviour, void, OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(HomeDialog, DialogRenderer, OPERATION(Quit, "Quit"))
DESCRIBE_RECORD(HomeFlows, MenuFlows)

}  // namespace framework::menus
