/*
 * Connects the rules of a match on this device with the client and with the save file. Configure()
 * installs the callbacks and starts the rules. From then on messages leave through dispatch(),
 * answers come in through WriteAnswer(), and requests to write the save end in SaveGame().
 * saveIsStale tells whether the save data has changed since it was last handed over for writing.
 * When the match gets stuck, HandleStuckMatch() only sets flags, and leaveOrReload() either starts
 * the match again from its file or returns to the menus.
 */
#include "client/match/host/local_host.h"

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "client/match/data/game_options_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/play_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/online/session/session_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/saves/save_failure_alert.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/ui/prompts/stock_prompts.h"
#include "engine/match/save_data.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/message.h"
#include "game/match/answer_check.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "game/setup/match_init_data.h"
#include "platform/app.h"
#include "runtime/log.h"

namespace client::match {
namespace {

SaveMetaDataProvider& savedGames() { return Finder::FindOrThrow<SaveMetaDataProvider>(); }

Steps<Wait> untilWritten(RoutineHandle writing) { co_yield writing; }

Steps<Wait> enterAnew(std::shared_ptr<KavonMatchInitData> settings) {
  co_yield KavonChangeScene(KavonSceneNames::EmptyScene);
  co_yield std::make_shared<PlayOfflineMatch>(std::move(settings));
}

Steps<Wait> goOnFrom(std::shared_ptr<KavonMatchInitData> settings) {
  const CommandPtr telling =
      DisplayKavonPrompt(KavonModalScope::Application, std::make_shared<FlavoredDismissablePrompt>("match.losttrack"));
  const CommandPtr entering =
      enterAnew(std::move(settings)) |
      WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>(PromptFlavors::FadeOutIn),
                  /*waitForDisplayed=*/true);
  co_yield Each(GoOnAfter(StepsOf(telling), StepsOf(entering)));
}

}  // namespace

KavonVarneMatch::KavonVarneMatch() : rules(std::make_unique<KavonMatch>()) {}

KavonVarneMatch::~KavonVarneMatch() = default;

void KavonVarneMatch::Configure(std::shared_ptr<KavonMatchInitData> settings) {
  const GameOptionsData& options = KavonMatchHub::Get().Options();
  keepsSave = options.ShouldCreateSave();
  if (keepsSave) claim = savedGames().Claim(settings->gameID);
  goesOnFromSave = settings->saveData != nullptr;
  // A new match replaces the saved one only now, because until here something could have kept it from beginning.
  if (keepsSave && !goesOnFromSave)
    if (const auto replaced = savedGames().GetSaveForGame(settings->gameID)) savedGames().DeleteSave(*replaced);
  const std::vector<AccountID> persons = settings->GetAccountIDs(/*human=*/true);
  localAccountID = User();
  // A signed-in user is the local account even in pass-and-play. Otherwise it is the first person,
  // so with persons A and B and nobody signed in, it is A. In pass-and-play the ID then stays
  // empty.
  if (!localAccountID && !persons.empty() && !options.IsPassAndPlay()) localAccountID = persons.front();

  if (settings->saveData) settings->saveData->viewer = localAccountID;
  // The callbacks have to be in place before the rules start, because messages are sent during
  // this very call.
  rules->host.messageDispatcher = [this](const AccountID& to, const MessagePtr& message) { dispatch(to, message); };
  rules->host.writeNewSaveData = [this](const SaveData&) {
    rules->saveData->viewer = localAccountID;
    saveIsStale = true;
  };
  rules->host.writeSaveData = [this](const SaveData&, bool writeToDisk) {
    saveIsStale = true;
    if (writeToDisk) SaveGame();
  };
  rules->host.reportStuckMatch = [this] { HandleStuckMatch(); };
  rules->Configure(std::move(settings));
  rules->Start();
}

void KavonVarneMatch::dispatch(AccountID recipient, const MessagePtr& message) {
  // A message without a recipient goes through, and so does everything if there is no local
  // account. If the local account is A, a message to B is dropped, except in pass-and-play.
  if (!recipient || !localAccountID || recipient == localAccountID || rules->IsPassAndPlay()) {
    SessionProvider::Find().DispatchOfflineMessage(message);
  }
}

void KavonVarneMatch::WriteAnswer(Value message) {
  const std::string text = JSON::ToJSON(message);
  Value answer = JSON::Parse<Value>(text);
  try {
    if (rules->lastSelectionMessage) CheckGameAnswer(*rules->lastSelectionMessage, answer);
  } catch (const std::invalid_argument& fault) {
    // The local rules may accept such an answer, but an online match would get stuck.
    LogError("A service would refuse the answer {}: {}", text, fault.what());
  }
  // Must come before Write(), during which the rules may send further messages. Marked afterwards,
  // those would count as seen although the player hasn't been shown them.
  if (rules->saveData) rules->saveData->ViewerHasCaughtUp();
  try {
    rules->Write(std::move(answer));
  } catch (...) {
    HandleStuckMatch();  // a rule has failed, and no question would come any more
    throw;
  }
  // Not reached when the rules have thrown. So if the first answer after continuing fails,
  // leaveOrReload() goes to the menus instead of loading the same save again.
  goesOnFromSave = false;
}

void KavonVarneMatch::MarkStepDone(const std::string& note) {
  PlayerSaveData* view = rules->saveData ? rules->saveData->playerStates.Find(localAccountID) : nullptr;
  if (view && view->told) view->told->push_back(note);
}

void KavonVarneMatch::noteWhatWasSeen() {
  // If some messages haven't been played yet, nothing is marked, so that they aren't lost when the
  // match is continued.
  const auto* consumer = Finder::TryFind<KavonMatchMessageConsumer>();
  if (rules->saveData && consumer && consumer->HasPlayedAll()) rules->saveData->ViewerHasCaughtUp();
}

void KavonVarneMatch::HandleApplicationQuit() {
  // Without an entry there is nothing to update, and writing would bring back a save that Resign()
  // has deleted.
  if (!keepsSave || Leaving() || !savedGames().GetSaveForGame(rules->gameID)) return;
  noteWhatWasSeen();
  savedGames().SaveGame(*rules->saveData, rules->matchInitData->options);
}

void KavonVarneMatch::HandleStuckMatch() {
  isStuck = true;
  rules->matchDisposed = true;
}

void KavonVarneMatch::leaveOrReload() {
  // Stays null if there is no entry or loading throws, and then the match is left.
  std::shared_ptr<SaveData> save;
  CatchAndLog([&] {
    if (const auto entry = savedGames().GetSaveForGame(rules->gameID)) save = savedGames().LoadDataFromMeta(*entry);
  });
  if (save) {
    // The match got stuck, perhaps because the client couldn't handle a message. So mark everything up to this save as
    // seen. Otherwise, the client would get the same messages again after reloading.
    save->viewer = localAccountID;
    save->ViewerHasCaughtUp();
  }
  if (save && !goesOnFromSave) {
    LeaveMatch(goOnFrom(GetSavedGameMatchInitData(save, rules->matchInitData->KavonClone())));
  } else {
    // Written back with everything marked as seen, so that continuing later from the menus doesn't
    // repeat the messages.
    if (save) savedGames().SaveGame(*save, rules->matchInitData->options);
    Execute(KavonLeaveMatchDueToError("Reloaded in vain"));
  }
}

Steps<Wait> KavonVarneMatch::Resign() {
  // A rule that throws must not keep the save from being deleted.
  CatchAndLog([this] { rules->Resign(); });
  DeleteSaveGame();
  co_return;
}

Steps<Wait> KavonVarneMatch::LeavePlaymatWithoutResigning() {
  rules->matchDisposed = true;  // stops the rules, so that the match later continues from what is saved now
  if (!keepsSave) co_return;
  noteWhatWasSeen();
  // The host may be destroyed while the file is being written, so its members may be read
  // afterwards only if this reference still holds.
  const Ref<KavonVarneMatch> self = this;
  co_yield SaveGame();
  if (!self || Saved()) co_return;
  co_yield Finder::FindOrThrow<SaveFailureAlert>().Tell();
}

RoutineHandle KavonVarneMatch::SaveGame() {
  if (!keepsSave) return {};
  if (!rules->saveData) {
    LogError("Tried to save game but SaveData was null!");
    return {};
  }
  const RoutineHandle writing = savedGames().SaveGame(*rules->saveData, rules->matchInitData->options);
  // Cleared before the file is complete, so that a change during writing can set it again. Saved()
  // therefore asks IsWritten() too.
  saveIsStale = false;
  if (saveIcon.Ended()) {
    saveIcon = Execute(untilWritten(writing) | WithSpinner(KavonModalScope::Curtain,
                                                           std::make_shared<FlavoredSpinner>(PromptFlavors::SaveIcon)));
  }
  return writing;
}

void KavonVarneMatch::DeleteSaveGame() {
  if (!keepsSave || !rules->saveData) return;
  savedGames().DeleteSaveGame(*rules->saveData);
  saveIsStale = true;
}

bool KavonVarneMatch::Saved() const { return !saveIsStale && savedGames().IsWritten(rules->gameID); }

void KavonVarneMatch::onUpdate() {
  if (Platform::Main().Input().keys.Pressed(Key::F5) && !Leaving() && !rules->forceGameOver && !Saved()) SaveGame();
  VarneMatch::onUpdate();
}

void KavonVarneMatch::onDestroy() {
  rules->matchDisposed = true;
  // The callbacks capture `this`, so the rules must not keep them beyond the host's end.
  rules->host = {};
}

}  // namespace client::match
