/*
 * Lets the user set up an online game and has the lobby create it. The button starts createGame(),
 * which looks for a game in the way, asks about coop where that is possible, and leaves the
 * request in the prompt's Result. RunConfigureGameFlow() waits for the screen to close, sends that
 * request and opens the waiting room.
 */
#include "client/menus/lobby/configure_game.h"

#include "client/core/data/text_data.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"

namespace client::menus {

Steps<Wait> RunConfigureGameFlow() {
  const auto screen = std::make_shared<ConfigureGamePrompt>();
  co_yield Each(LobbyVisit::Find().Show(screen));
  if (!screen->Result) co_return;

  // Keeps the user's ID from before the wait, so that only an added game of this very account
  // counts as the answer.
  const auto makeRequest = [request = screen->Result, user = AccountProvider::ID()] {
    return std::make_shared<WriteToSessionAndAwaitResponse<LobbyGameAdded>>(
        LobbySession(), request, [user](const LobbyGameAdded& added) { return added.account.accountID == user; });
  };
  const auto created = [isLive = screen->Result->matchType == KavonMatchTypes::LiveType] {
    return LobbyGames().GameInTheWay(isLive);
  };
  // Success is judged by the list of games, not by the answer itself. The list is read once more
  // afterwards, and without a game there no waiting room opens.
  co_yield Each(RequestFromLobby(makeRequest, [created] { return created() != nullptr; }));
  if (const PendingGamePtr game = created()) co_yield Each(RunWaitingForPlayersFlow(game->ID()));
}

ConfigureGamePrompt::ConfigureGamePrompt() {
  PromptData = Compose(BasicName(L::LT("create.game.title")));
  PromptData->Add<OnlineGameSetup>(KavonMatchConfigData::LastOnline());
}

void ConfigureGamePromptBehaviour::Event_CreateGame() {
  // While createGame() is still waiting for an answer, further clicks are ignored, so they can't
  // stack up questions.
  if (!Prompt()->Resolved() && creating.Ended()) creating = Start(createGame());
}

Steps<Wait> ConfigureGamePromptBehaviour::createGame() {
  const bool live = Prompt()->Setup().Config().IsLive();
  if (const PendingGamePtr other = LobbyGames().GameInTheWay(live)) {
    co_yield ShowMessage(
        {live ? "create.game.error.cannotcreatesecondlivegame" : "create.game.error.cannotcreatesecondasyncgame",
         {AsPlainText(other->Title())}});
    // The prompt isn't dismissed, so the user is back on the screen with the setup.
    co_return;
  }
  if (ConfigureGameUtils::CouldPlayCoop(Prompt()->Setup().Seats())) {
    const auto question = std::make_shared<CoopOptionPrompt>();
    question->CoopMode = KavonPrefs().OnlineCoopMode.Get();
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (!question->Result) co_return;
    // Stored only if the question was confirmed, and before the request is built, which reads the
    // mode from this preference.
    KavonPrefs().OnlineCoopMode.Set(question->CoopMode);
  }
  if (!AccountProvider::ID()) co_return;  // the sign-in is lost, and the lobby about to close
  const std::string name = AccountProvider::Find().Account().GetAttributeValue(CoreAttributes::ScreenName, "");
  // Must be set before Dismiss(), because RunConfigureGameFlow() takes a missing Result for
  // leaving without a game.
  Prompt()->Result =
      Prompt()->Setup().Request(name, KavonPrefs().AdvancedMode.Get(), KavonPrefs().OnlineCoopMode.Get());
  Prompt()->Dismiss();
}

DESCRIBE_RECORD(ConfigureGamePromptBehaviour, void, OPERATION(Event_CreateGame, "Event_CreateGame"),
                OPERATION(Event_Back, "Event_Back"))

}  // namespace client::menus
