#include "framework/menus/service/queue_button.h"

#include <memory>

#include "client/menus/lobby/play_queue.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/lobby.h"
#include "framework/online/service/queues.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void LeaveQueueButton::onStart() {
  server = Finder::TryFind<GameServer>();
  if (!server) return;
  listening = {server->AddListener<QueueList>([this](const QueueList& list) {
                 queues.clear();
                 for (const QueueInformation& queue : list.queues) queues.push_back(queue.name);
                 button->SetActive(!queues.empty());
               }),
               server->AddListener<SpecificQueueLeft>([this](const SpecificQueueLeft& left) { leave(left.queueName); }),
               server->AddListener<MatchQueueEntered>([this](const MatchQueueEntered&) { ask(); }),
               server->AddListener<MatchFound>([this](const MatchFound&) { ask(); }),
               server->AddListener<SessionProvider::Connected>([this] { ask(); }),
               server->AddListener<SessionProvider::Disconnected>([this] { button->SetActive(false); })};
  if (server->Initialized()) ask();
}

void LeaveQueueButton::ask() const { server->Write(std::make_shared<GetQueuesAccountIsIn>()); }

void LeaveQueueButton::LeaveQueues() {
  for (const std::string& queue : queues) server->Write(std::make_shared<LeaveSpecificQueue>(queue));
}

// Called when the user has left a queue. If PlayQueue knows the queue, SetInQueue() raises OnQueueUpdated. Otherwise,
// the event is raised here: PlayQueue may not know a queue that the user has entered on another device.
void LeaveQueueButton::leave(const std::string& queue) {
  std::erase(queues, queue);
  button->SetActive(!queues.empty());
  auto& known = Finder::FindOrThrow<PlayQueue>();
  known.ContainsQueue(queue) ? known.SetInQueue(queue, false) : known.OnQueueUpdated.Raise();
}

DESCRIBE_RECORD(LeaveQueueButton, void, MEMBER(button, "button"), OPERATION(LeaveQueues, "LeaveQueues"))

}  // namespace framework::menus
