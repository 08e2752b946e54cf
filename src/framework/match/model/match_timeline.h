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
  // None before the first state.
  const TrueTimelineMatchData* Now() const { return timeline && timeline->Initialized() ? timeline.get() : nullptr; }
  const MatchEndModel& End() const { return end; }
  // Those of the match, as its first state has told them.
  const OrderedMap<std::string, std::string>& Options() const { return options; }

  // A message has come and isn't part of the timeline yet.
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

// Says whose turn it is: "Your turn" for a person at this device, or else the name. In the end it says how the match
// went for those here.
class TurnLabel final : public Component {
 public:
  Ref<Label> label;
  // Its group "Own" is seen while a person at this device has the turn.
  Ref<RendererHelper> signs;

  // Of whom it speaks; none before the match is there.
  EntityComponent* Seat() const { return shownSeat; }

  RECORD(TurnLabel);

 private:
  void onUpdate() override;

  std::optional<Outcomes> shownOutcome;
  EntityComponent* shownSeat = nullptr;
};

}  // namespace framework::match
