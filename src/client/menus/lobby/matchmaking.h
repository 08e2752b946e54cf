#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "client/menus/lobby/play_queue.h"
#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

// The queues are another way to find a match, besides the lobby. The service starts a match as soon as enough players
// wait, and notifies them. Meanwhile they may go on to any other screen.

namespace client::menus {

// Signs in, and shows the queues.
Steps<Wait> RunMatchmakingFlow();
// Asks the services which queues the user is waiting in. `hasFoundMatch` is explained at PlayQueue::RefreshQueueList().
Steps<Wait> RefreshQueues(bool hasFoundMatch = false);

class MatchmakingPrompt final : public DismissablePrompt {
 public:
  // Lets error messages open on top of this prompt.
  bool YieldsTo(const IPrompt&) const override { return true; }
};

// The queue of the game service, for matches with any number of players. Asks the service every three seconds how many
// players wait in this queue and in the others.
class CasualGameSelect final : public PromptBehaviour<> {
 public:
  Ref<Button> joinButton, leaveButton;
  Ref<Label> queueSizeLabel;
  // How many players wait for matches of two, three and four.
  std::vector<Ref<Label>> tableSizeLabels;

  void JoinCasualQueue() { ask("joincasualgame"); }
  void LeaveCasualQueue() { ask("leavecasualqueue"); }
  // Asks the service at once how many players are waiting in the queues.
  void Recount();

  RECORD(CasualGameSelect);

 private:
  void initialize() override;
  void ask(std::string path);
  Steps<Wait> follow(std::string path);

  RoutineHandle following;
};

// Lets the user join the queues of the matchmaking service, each for matches with a certain number of players.
class RankedGameSelect final : public PromptBehaviour<> {
 public:
  void JoinQueue(QueueName queue);
  void LeaveQueue(std::string queue);

  RECORD(RankedGameSelect);

 private:
  void initialize() override;
  std::function<void()> recount();

  // Runs `change`, which joins or leaves `queue`, once the previous change for this queue has ended. Users may press
  // the next button before the service has answered.
  void ask(const std::string& queue, CommandPtr change);

  RoutineHandle refreshing;
  std::map<std::string, RoutineHandle> asking;
};

// Shows its object only while the user waits in the queue, or with `whileOutside` only while they don't.
class RankedQueueDisabler final : public Component {
 public:
  std::string queueName;
  bool whileOutside = false;

  RECORD(RankedQueueDisabler);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }

  Subscription listening;
};

// Shows `sign` while the user waits in a queue, or for a live game of the lobby. Used on other screens, where the user
// may go while waiting.
class QueueSign final : public Component {
 public:
  Ref<SceneObject> sign;

  RECORD(QueueSign);

 private:
  void onStart() override;
  void onUpdate() override;

  AccountID askedFor;  // the last user whose queues were requested after a sign-in
};

}  // namespace client::menus
