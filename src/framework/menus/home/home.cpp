#include "framework/menus/home/home.h"

#include <algorithm>

#include "client/online/account/account_provider.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/dialogs/indicators.h"
#include "framework/menus/home/challenges_dialog.h"
#include "framework/menus/home/way_back.h"
#include "framework/menus/start/rating_prompt.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

bool isSigningIn() { return AccountProvider::Find().AwaitsAnswer(); }

bool isSaving() {
  const auto& games = Finder::FindOrThrow<SaveMetaDataProvider>();
  return !std::ranges::all_of(games.GameData().MatchData,
                              [&](const auto& each) { return games.IsWritten(each.first); });
}

}  // namespace

void HomePromptBehaviour::initialize() {
  RatingPromptHandler::UpdateRatingPromptText();
  if (isSigningIn()) Execute(AsCommand(While{isSigningIn}) | WithSmallSpinner());
  if (isSaving()) Execute(AsCommand(While{isSaving}) | WithDiskAccessIcon());
  auto* back = Finder::TryFind<WayBack>();
  if (back && back->LeadsToDialog() && back->RestorePreviousState()) return;
  auto& home = Finder::FindOrThrow<DefaultDialogRenderer>();
  home.Start(home.Show());
}

void HomePromptBehaviour::Event_Back() {
  if (DialogRenderer* top = DialogRenderer::Top()) top->ReactToBackKey();
}

void HomeDialog::Quit() {
  if (asking.Ended()) asking = Execute(AskToQuit());
}

Steps<Wait> HomeFlows::RunPostMatchFlow(std::shared_ptr<const GameOptionsData>) {
  co_yield Each(RunLandingFlow());
  ChallengesDialog::ShowAfterMatch();
}

DESCRIBE_RECORD(HomePromptBehaviour, void, OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(HomeDialog, DialogRenderer, OPERATION(Quit, "Quit"))
DESCRIBE_RECORD(HomeFlows, MenuFlows)

}  // namespace framework::menus
