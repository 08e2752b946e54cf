#pragma once

#include <memory>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "runtime/component.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

namespace client::match {

// The service that holds the one open question. Its answer goes to the scene's IAnswerWriter.
class Selection : public Component {
 public:
  static Selection& Get();

  // All three are none while no question is open.
  const std::shared_ptr<RootSelection>& CurrentOffer() const { return offer; }
  SelectionNode* CurrentChoice() const { return offer ? &offer->Current() : nullptr; }
  const SelectionMessage* OfferMessage() const { return offer ? &offer->Request() : nullptr; }

  // Opens a question, which may answer itself inside this call. Throws std::logic_error while another one is open; one
  // whose tree can't be built or entered is not left open.
  void BeginOffer(const std::shared_ptr<const SelectionMessage>& request);
  // These do nothing while no question is open. The second doesn't raise SelectionEnded.
  void EndOffer();
  void EndOfferSilently();

  // Before the root is entered.
  Event<RootSelection&> SelectionBegan;
  // With every node that comes to wait for the player, the first one included, and once each time.
  Event<SelectionNode&> NodeEntered;
  // The question is answered or withdrawn.
  Event<RootSelection&> SelectionEnded;

  RECORD(Selection);

 private:
  void onDestroy() override { EndOfferSilently(); }

  std::shared_ptr<RootSelection> offer;
  std::vector<Subscription> listening;
};

// Opens a question. One that is still open is dropped first, a frame earlier, so that its views can go.
Steps<Wait> SelectionOffer(std::shared_ptr<const SelectionMessage> request);

}  // namespace client::match
