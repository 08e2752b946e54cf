#pragma once

#include "client/match/pump/message_consumer.h"
#include "framework/match/match.h"
#include "runtime/ref.h"

namespace framework::match {

class FlavoredSelectionNodeCommandFactory;

// Beside the FlavoredSelectionNodeCommandFactory: while the player answers, and until what was shown meanwhile has
// left, the match shows nothing new. What comes waits, unless it ends the question, or the player has resigned.
class PredictPlayQueue final : public Component, public IPauseCommandQueue {
 public:
  bool PauseDequeue() const override;

  RECORD(PredictPlayQueue);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }

  Ref<const FlavoredSelectionNodeCommandFactory> selectionCommands;
  // The sequence that has brought the question is over.
  bool isAsked = false;
  std::vector<Subscription> listening;
};

}  // namespace framework::match
