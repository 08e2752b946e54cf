#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/ui/views/named_groups.h"
#include "framework/match/model/match_end.h"
#include "framework/match/model/timeline.h"
#include "game/records/game_messages.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {
class Label;
}

namespace framework::match {

// The service that follows the match on the table as its messages arrive.
class MatchTimeline final : public Component {
 public:
  // Returns nullptr until the first state of the match has arrived.
  const TrueTimelineMatchData* Now() const { return timeline && timeline->Initialized() ? timeline.get() : nullptr; }
  const MatchEndModel& End() const { return end; }
  // Returns the options of the match, which arrive with its state.
  const OrderedMap<std::string, std::string>& Options() const { return options; }

  // Raised when a message has arrived, before Now() takes it into account. Not raised for the state of the match.
  runtime::Event<const IGameMessage&> OnMessage;

  RECORD(MatchTimeline);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  void hear(const IGameMessage& message);

  std::unique_ptr<TrueTimelineMatchData> timeline;
  MatchEndModel end;
  OrderedMap<std::string, std::string> options;
  std::vector<Subscription> listening;
};

// Shows whose turn it is: "Your turn" for a person at this device, or else the player's name. At the end it shows how
// the match went for the people at this device.
class TurnLabel final : public Component {
 public:
  Ref<Label> label;
  // The group "Own" of `signs` is visible while a person at this device has the turn.
  Ref<RendererHelper> signs;

  // Returns the player whom the text is about, or nullptr until the match has arrived.
  EntityComponent* Seat() const { return shownSeat; }

  RECORD(TurnLabel);

 private:
  void onUpdate() override;

  std::optional<Outcomes> shownOutcome;
  EntityComponent* shownSeat = nullptr;
};

}  // namespace framework::match
