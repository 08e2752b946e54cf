#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "client/match/log/action_log.h"
#include "client/match/match.h"
#include "client/match/pump/message_queue.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

// The service that lets the player follow a computer's turn. While the computer does something, the prompt line tells
// it in the words of the log, and the place on the map is marked. The next deed waits until the player has seen this
// one.
//
// The rules send most entries of the log only after the deed. So this service looks for the entry among the messages
// that have arrived and weren't played yet. If the entry hasn't arrived, the deed is told when it does. Nothing is told
// during a battle or in a lesson, because these explain themselves.
class DeedTeller final : public Component {
 public:
  static DeedTeller& Get();

  // Call this before `next` is played, which is a complete sequence or a single message, and wait for the returned
  // handle. If `next` begins a deed, a battle or the next turn, this waits until the player has seen the last deed.
  RoutineHandle Before(std::vector<GameMessagePtr> next) { return Start(follow(std::move(next))); }
  // Tells what hasn't been told yet, such as the points that were won in the battle that has just ended.
  RoutineHandle TellRest() { return Start(tellRest()); }

  RECORD(DeedTeller);

 private:
  Steps<Wait> follow(std::vector<GameMessagePtr> next);
  // Looks among the waiting messages for the entry about a deed that begins or goes on now. `changed` is the clearing
  // or forest where it changes something, or an empty ID. Returns nullopt if the deed isn't worth telling, or if its
  // entry has already been played or hasn't arrived.
  std::optional<SerializedGameLog> entryAhead(EntityID changed) const;
  // If `marksPlace` is false, the next deed doesn't wait until the sentence has been read, either.
  void tell(const SerializedGameLog& deed, bool marksPlace);
  // Adds the entries about points for what the messages remove to `untold`.
  void keepSpoils(const std::vector<GameMessagePtr>& messages);
  Steps<Wait> mark(EntityID clearing, double seconds) const;
  Steps<Wait> tellRest();
  // Waits until the player has had the time to see the last deed.
  Steps<Wait> untilSeen() const;

  // The index of the entry that was told last, and the clearing or forest that it is about.
  int told = -1;
  EntityID place;
  // Whether anything has changed at `place` since the entry was told.
  bool hasBegun = false;
  // Runs until the last sentence has stood long enough.
  RoutineHandle standing;
  std::vector<SerializedGameLog> untold;
  // Whether what is being played changes something that the player sees, and when such a change ended last, as
  // AnimationTime(). The points that it has brought are still flying to their panel then.
  bool isChanging = false;
  double changed = 0;
};

}  // namespace client::match
