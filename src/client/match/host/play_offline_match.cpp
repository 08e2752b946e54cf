/*
 * Enters a match on this device: reserves it, describes it for the hub and creates its host from a
 * template. The claim taken in the first step stays in a field until the host has been configured.
 * All steps read the same `settings`.
 */
#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/host/local_host.h"
#include "client/match/host/play_match.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/achievements/challenge_texts.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "foundation/commands/finder.h"
#include "game/setup/match_init_data.h"
#include "platform/content/content.h"
#include "platform/scene/template.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"

namespace client::match {

Steps<Wait> PlayOfflineMatch::establishMatchContext() {
  claim = Finder::FindOrThrow<SaveMetaDataProvider>().Claim(settings->gameID);
  if (claim) co_return;
  // IsSettled() accepts this code, so the caller needn't show a second message after the prompt.
  error = AlreadyEntering;
  co_yield DisplayKavonPrompt(KavonModalScope::Application,
                              std::make_shared<FlavoredDismissablePrompt>("continuegame.elsewhere"));
}

DataCompositionPtr PlayOfflineMatch::createGameData() {
  if (!settings->saveData) OfflineChallenges::Get().ForgetMatch(settings->gameID);
  const auto data =
      Compose(IDComponent(settings->gameID), BasicName(settings->scenarioName), GameOptionsData(*settings));
  // Added after composing, because the check reads the GameOptionsData that has just been built
  // from the settings.
  if (data->GetOne<GameOptionsData>().IsChallenge()) data->Add<BasicDescription>(ChallengeTexts::Rules(*settings));
  return data;
}

Steps<Wait> PlayOfflineMatch::setupSessionRelay() {
  SceneObject& object = Content::Main().Load<Template>("match/local_host")->Instantiate();
  // This button saves the match, and leads to an online match that waits for the user. Lessons don't have it.
  if (KavonMatchHub::Get().Options().IsTutorial()) FindChild(object, "Next Game")->Destroy();
  object.Add<KavonVarneMatch>().Configure(settings);
  // Released only after Configure() has returned. Otherwise, another copy of the program could
  // claim the match before the host holds it.
  claim.reset();
  co_return;
}

}  // namespace client::match
