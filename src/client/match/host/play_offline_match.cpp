#include <algorithm>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/host/local_host.h"
#include "client/match/host/play_match.h"
#include "client/online/account/account.h"
#include "client/online/account/account_provider.h"
#include "client/shell/challenges/challenge_texts.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "engine/match/save_data.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/setup/match_init_data.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// The person who owes an answer, else the one whose turn it is, else the first. None where only computers play.
AccountID personToWatchAs(const KavonMatchInitData& settings) {
  const std::vector<AccountID> persons = settings.GetAccountIDs(/*human=*/true);
  const auto rank = [&](const AccountID& person) {
    if (settings.saveData && std::ranges::count(settings.saveData->selectionPlayers, person)) return 2;
    return person == settings.currentTurnPlayer ? 1 : 0;
  };
  return persons.empty() ? AccountID() : *std::ranges::max_element(persons, {}, rank);
}

Steps<Wait> restoreAccountInMenus(SerializableAccount account) {
  bool returned = false;
  const Subscription listening = Scenes::Main().OnLoaded.Listen([&](const Scene& scene, LoadMode) {
    if (scene.Name() != KavonSceneNames::Menus || std::exchange(returned, true)) return;
    AccountProvider::Find().Initialize(account);
  });
  co_yield Until{[&] { return returned; }};
}

}  // namespace

Steps<Wait> PlayOfflineMatch::establishMatchContext() {
  AccountProvider& accounts = AccountProvider::Find();
  if (!accounts.Initialized()) {
    accounts.Initialize({"Guest", AccountID(Finder::FindOrThrow<SaveMetaDataProvider>().GetOfflineGuid(0))});
  }
  const AccountComponent& owner = accounts.Account();
  const AccountID person = personToWatchAs(*settings);
  if (!person || person == owner.AccountID()) co_return;
  Execute(restoreAccountInMenus({owner.Username(), owner.AccountID(), owner.Attributes()}));
  accounts.Initialize({"Guest", person});
}

DataCompositionPtr PlayOfflineMatch::createGameData() {
  const auto data =
      Compose(IDComponent(settings->gameID), BasicName(settings->scenarioName), GameOptionsData(*settings));
  if (data->GetOne<GameOptionsData>().IsChallenge()) data->Add<BasicDescription>(ChallengeTexts::Rules(*settings));
  return data;
}

Steps<Wait> PlayOfflineMatch::setupSessionRelay() {
  SceneObject& object = Scenes::Main().Active().Create("VarneMatch");
  object.SetTag(Finder::Tag);
  object.Add<KavonVarneMatch>().Configure(settings);
  co_return;
}

}  // namespace client::match
