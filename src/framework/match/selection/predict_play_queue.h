#pragma once

#include "client/match/pump/message_consumer.h"
#include "framework/match/match.h"
#include "runtime/ref.h"

namespace framework::match {

class FlavoredSelectionNodeCommandFactory;

// Holds back the match's messages while the player answers a question, and until everything that was shown for the
// question has disappeared. The messages continue if one of them ends the question, or if the player is leaving the
// match. Needs a FlavoredSelectionNodeCommandFactory on the same object.
class PredictPlayQueue final : public Component, public IPauseCommandQueue {
 public:
  bool PauseDequeue() const override;

  RECORD(PredictPlayQueue);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }

  Ref<const FlavoredSelectionNodeCommandFactory> selectionCommands;
  // Whether the client has played the whole sequence of messages that the question was a part of.
  bool isAsked = false;
  std::vector<Subscription> listening;
};

}  // namespace framework::match
