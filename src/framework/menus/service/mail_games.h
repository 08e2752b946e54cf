#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/match/save_data.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace platform {
class Button;
class Label;
}  // namespace platform

// The user's games that are played by mail.
namespace framework::menus {

// How one of them stands for the user.
struct ReconnectData {
  ReconnectData(const SaveMetaData& game, AccountID user);

  GameID gameID;
  // Of the others, ready to be shown.
  std::string names;
  // Whose turn it is; empty when it is the user's.
  std::string currentTurnPlayer;
  bool myTurn = false;
  bool isOver = false;
  std::int64_t minutesSinceLastPlay = 0;

  std::string ToText() const;
};

class MailGameRow final : public Component {
 public:
  Ref<Label> text;
  // The second takes the place of the first when the game is over.
  Ref<Button> play, dismiss;

  RECORD(MailGameRow);
};

// Whom the user wants to play with.
struct FriendGameRequest {
  std::vector<AccountID> accounts;
  std::string usernames;
  int numberOfAI = 0;
};

class MailGamesDialog final : public DialogRenderer {
 public:
  TemplatePtr rowTemplate;
  Ref<SceneObject> rows;
  // Why there are no rows.
  Ref<Label> remark;

  // With friends, whom the game server invites.
  void NewMatch();

  RECORD(MailGamesDialog);

 private:
  Steps<Wait> show() override;
  void add(const ReconnectData& game);
  void dismiss(GameID game, SceneObject& row);
  Steps<Wait> startMatch();

  std::vector<Subscription> clicks;
  RoutineHandle acting;
};

}  // namespace framework::menus
