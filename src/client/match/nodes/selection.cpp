/*
 * Holds the one open question and passes the events of its root on to its own listeners. When the
 * root has sent the answer, OnSelectionSent leads to EndOffer(), which releases the tree.
 */
#include "client/match/nodes/selection.h"

#include <stdexcept>
#include <utility>

#include "client/match/host/varne_match.h"
#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/node_factory.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"

namespace client::match {

DESCRIBE_RECORD(Selection, void)

Selection& Selection::Get() { return Finder::FindOrThrow<Selection>(); }

void Selection::BeginOffer(const std::shared_ptr<const SelectionMessage>& request) {
  if (offer) throw std::logic_error("Only one selection may be offered at one time.");
  // The local copy keeps the tree alive if Enter() answers the question at once and EndOffer()
  // resets `offer`.
  const auto root = offer = MakeSelection(request, Finder::FindOrThrow<IAnswerWriter>());
  listening = {root->OnSelectionSent.Listen([this] { EndOffer(); }),
               root->OnChoiceEntered.Listen([this](SelectionNode& node) { NodeEntered.Raise(node); })};
  try {
    SelectionBegan.Raise(*root);
    root->Enter(false);
  } catch (...) {
    EndOffer();
    throw;
  }
  // The root is entered directly and not through moveToNode(), so its event is raised here. Later
  // nodes have raised theirs already.
  if (!root->Closed() && root->Current().IsRoot()) NodeEntered.Raise(*root);
}

void Selection::EndOffer() {
  const auto ended = offer;
  EndOfferSilently();
  if (ended) SelectionEnded.Raise(*ended);
}

void Selection::EndOfferSilently() {
  listening.clear();
  if (const auto ended = std::exchange(offer, nullptr)) ended->Close();
}

Steps<Wait> SelectionOffer(std::shared_ptr<const SelectionMessage> request) {
  const Ref<Selection> selection = &Selection::Get();
  if (selection->CurrentOffer()) {
    selection->EndOfferSilently();
    co_yield NextFrame{};
  }
  try {
    if (selection) selection->BeginOffer(request);
  } catch (...) {
    ReportStuckMatch();
    throw;
  }
}

}  // namespace client::match
