#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/core/data/versioned_view.h"
#include "client/menus/continue/games_provider.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/label.h"

// The user's games that are played by mail.
namespace framework::menus {

// What the user sees about a game that is played by mail.
struct ReconnectData {
  explicit ReconnectData(const ReconnectableGame& game);

  // The names of the other players, as plain text.
  std::string names;
  // The player whose turn it is; empty if it is the user's turn, or a computer's.
  std::string currentTurnPlayer;
  bool myTurn = false;
  bool isOver = false;
  std::int64_t minutesSinceLastPlay = 0;

  std::string ToText() const;
};

class MailGameRow final : public Subscriber<ReconnectableGameData> {
 public:
  Ref<Label> text;
  // The row's buttons. `dismiss` replaces `play` when the game is over.
  Ref<SceneObject> play, dismiss;

  void Event_Play();
  void Event_Dismiss();

  RECORD(MailGameRow);

 private:
  void modelChanged() override;
  void update() override;
};

// Shows in how many games by mail it is the user's turn.
class MailTurnsMark final : public VersionedView<const ReconnectableGamesData> {
 public:
  // Shown if it is the user's turn in at least one game.
  Ref<SceneObject> pip;
  Ref<Label> count;

  RECORD(MailTurnsMark);

 private:
  void start() override { SetModel(&ReconnectableGamesProvider::Find().Data); }
  void dirtyUpdate() override;
};

// The players whom the user wants to play with.
struct FriendGameRequest {
  std::vector<AccountID> accounts;
  std::string usernames;
  int numberOfAI = 0;
};

class MailGamesDialog final : public DialogRenderer {
 public:
  Ref<ProviderInstantiator> rows;
  // Says why there are no rows.
  Ref<Label> remark;

  // Starts a match with friends, whom the game server invites.
  void NewMatch();
  void Play(GameID game);
  // Removes a finished game from the list.
  void Dismiss(GameID game);

  RECORD(MailGamesDialog);

 private:
  Steps<Wait> show() override;
  void onUpdate() override;
  Steps<Wait> startMatch();

  std::optional<std::uint64_t> shownVersion;
  bool isEmpty = true;
  std::string_view shownRemark;
  RoutineHandle acting;
};

}  // namespace framework::menus
