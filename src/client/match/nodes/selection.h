#pragma once

#include <memory>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "runtime/component.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

namespace client::match {

// The service that holds the question that the player is being asked. Its answer goes to the scene's IAnswerWriter.
class Selection : public Component {
 public:
  static Selection& Get();

  // All three return nullptr while no question is open.
  const std::shared_ptr<RootSelection>& CurrentOffer() const { return offer; }
  SelectionNode* CurrentChoice() const { return offer ? &offer->Current() : nullptr; }
  const SelectionMessage* OfferMessage() const { return offer ? &offer->Request() : nullptr; }

  // Opens a question, which may already be answered when this call returns. Throws std::logic_error while another
  // question is open. If making the question's nodes or calling Enter() fails, no question is left open.
  void BeginOffer(const std::shared_ptr<const SelectionMessage>& request);
  // Both close the question, if one is open. Only EndOffer() raises SelectionEnded.
  void EndOffer();
  void EndOfferSilently();

  // Raised when a question was opened, before its first step is entered.
  Event<RootSelection&> SelectionBegan;
  // Raised each time a node begins to wait for the player, including the first one.
  Event<SelectionNode&> NodeEntered;
  // Raised when the question was answered or withdrawn.
  Event<RootSelection&> SelectionEnded;

  RECORD(Selection);

 private:
  void onDestroy() override { EndOfferSilently(); }

  std::shared_ptr<RootSelection> offer;
  std::vector<Subscription> listening;
};

// Opens a question. If another one is still open, closes that first and waits for a frame, so that its views can
// disappear.
Steps<Wait> SelectionOffer(std::shared_ptr<const SelectionMessage> request);

}  // namespace client::match
