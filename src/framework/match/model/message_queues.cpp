/*
 * Buffers messages about matches in one queue per match, in order of arrival. GameMessageListener
 * passes on what its session receives, and other code takes messages out with Dequeue() or asks
 * for counts. OtherMatchesNews polls the count of other matches on each update and redraws its
 * sign when the number changes.
 */
#include "framework/match/model/message_queues.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/pump/match_hub.h"
#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

// The limits for the number of matches, and for the messages about each match. Without them, a server could fill the
// memory.
constexpr std::size_t mostGames = 100, mostMessages = 100;

}  // namespace

GameMessageQueue& GameMessageQueue::Find() { return Finder::FindOrThrow<GameMessageQueue>(); }

void GameMessageQueue::Enqueue(GameMessagePtr message) {
  const GameID game = message->Game();
  // A match that already has a queue gets past this test even at the limit. A queue emptied by
  // Dequeue() keeps its place in the map, so it still counts towards the limit until Clear().
  if (queues.size() >= mostGames && !queues.contains(game)) return;
  std::deque<GameMessagePtr>& queue = queues[game];
  queue.push_back(std::move(message));
  // The new message is already in the queue here, so the 101st pushes out the first and 100
  // remain.
  if (queue.size() > mostMessages) queue.pop_front();
  markDirty();
}

GameMessagePtr GameMessageQueue::Dequeue(GameID game) {
  // Calling front() on an empty deque is undefined, so GetCount() must be above 0 for this match.
  std::deque<GameMessagePtr>& queue = queues.at(game);
  GameMessagePtr oldest = std::move(queue.front());
  queue.pop_front();
  markDirty();
  return oldest;
}

std::size_t GameMessageQueue::GetCount(GameID game) const {
  // Find() is used because the subscript in Enqueue() would add an empty queue for an unknown
  // match.
  const auto* queue = queues.Find(game);
  return queue ? queue->size() : 0;
}

std::size_t GameMessageQueue::OtherGames(GameID game) const {
  // Queues that have been emptied stay in the map, so they must be left out here.
  return std::ranges::count_if(queues, [game](const auto& each) { return each.first != game && !each.second.empty(); });
}

void GameMessageQueue::Clear() {
  queues.clear();
  markDirty();
}

void GameMessageListener::onStart() {
  listening = OrThrow(Object().Find<SessionProvider>())
                  .AddListener<NetworkMessageEvent>([](const std::shared_ptr<NetworkMessageEvent>& heard) {
                    // The cast gives nullptr for network messages that aren't about a match, and
                    // these are skipped.
                    if (auto message = std::dynamic_pointer_cast<IGameMessage>(heard))
                      GameMessageQueue::Find().Enqueue(std::move(message));
                  });
}

// Deletes earlier messages, because the menus have already shown them.
void OtherMatchesNews::onStart() {
  GameMessageQueue::Find().Clear();
  sign->SetActive(false);
}

void OtherMatchesNews::onUpdate() {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  const std::size_t games = hub && hub->MatchData() ? GameMessageQueue::Find().OtherGames(hub->Game()) : 0;
  // Stores the new count and compares the old one with it, so an unchanged count costs no redraw.
  // The initial 0 agrees with the sign that onStart() hides.
  if (std::exchange(shown, games) == games) return;
  sign->SetActive(games > 0);
  label->SetText(games == 1 ? L::LT("framework.matches.news.one")
                            : L::LT("framework.matches.news", {std::to_string(games)}));
}

DESCRIBE_RECORD(GameMessageQueue, void)
DESCRIBE_RECORD(GameMessageListener, void)
DESCRIBE_RECORD(OtherMatchesNews, void, MEMBER(sign, "sign"), MEMBER(label, "label"))

}  // namespace framework::match
