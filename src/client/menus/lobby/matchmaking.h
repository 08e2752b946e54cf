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

// The queues, beside the lobby: the service seats those who wait as soon as there are enough, and calls them. Who waits
// may go on to any other screen.

namespace client::menus {

// Signs in, and shows the queues.
Steps<Wait> RunMatchmakingFlow();
// Asks in which of them the user still waits.
Steps<Wait> RefreshQueues();

class MatchmakingPrompt final : public DismissablePrompt {
 public:
  // What has failed is told in front of it.
  bool YieldsTo(const IPrompt&) const override { return true; }
};

// The queue of the game service, for a table of any size. It tells how many wait, also in the others, and is asked
// every three seconds.
class CasualGameSelect final : public PromptBehaviour<> {
 public:
  Ref<Button> joinButton, leaveButton;
  Ref<Label> queueSizeLabel;
  // For tables of two, three and four.
  std::vector<Ref<Label>> tableSizeLabels;

  void JoinCasualQueue() { ask("joincasualgame"); }
  void LeaveCasualQueue() { ask("leavecasualqueue"); }
  // Asks at once how many wait now.
  void Recount();

  RECORD(CasualGameSelect);

 private:
  void initialize() override;
  void ask(std::string path);
  Steps<Wait> follow(std::string path);

  RoutineHandle following;
};

// The queues of the matchmaking service, each for tables of one size.
class RankedGameSelect final : public PromptBehaviour<> {
 public:
  void JoinQueue(QueueName queue);
  void LeaveQueue(std::string queue);

  RECORD(RankedGameSelect);

 private:
  void initialize() override;
  std::function<void()> recount();

  // Nobody waits for an answer before they press the next button.
  void ask(const std::string& queue, CommandPtr change);

  RoutineHandle refreshing;
  std::map<std::string, RoutineHandle> asking;
};

// Its object is there while the user waits in the queue; or only while they don't.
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

// For the screens to which who waits goes on: says so.
class QueueSign final : public Component {
 public:
  Ref<SceneObject> sign;

  RECORD(QueueSign);

 private:
  void onStart() override;
  void onUpdate() override;
};

}  // namespace client::menus
