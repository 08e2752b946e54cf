/*
 * Turns a question into a tree of nodes through two tables, one for requests and one for later
 * steps, whose rows pair a class description with a function that makes the node. rowFor() picks
 * the row from the runtime class of the object, and the row's function casts the object to that
 * class and constructs the node. MakeTargetChain() and the constructor of TargetInfoNode call each
 * other by way of MakeTargetNode(), so making one step builds the rest of its chain below it.
 */
#include "client/match/nodes/node_factory.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_roots.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/nodes/multiple_selection.h"
#include "client/match/pump/match_messages.h"

namespace client::match {
namespace {

template <class Make>
struct NodeRow {
  const ClassInfo& asked;
  Make* make;
};

using RootRow = NodeRow<std::shared_ptr<RootSelection>(const std::shared_ptr<const SelectionMessage>&, IAnswerWriter&)>;
using StepRow = NodeRow<std::unique_ptr<TargetInfoNode>(const TargetInformation&, const TargetInfoNode::Place&)>;

template <class Message, class Node>
RootRow rootRow() {
  // The unchecked cast relies on rowFor(), which returns this row only for `Message` itself or a
  // class derived from it.
  return {Message::Description(), [](const auto& request, auto& writer) -> std::shared_ptr<RootSelection> {
            return std::make_shared<Node>(std::static_pointer_cast<const Message>(request), writer);
          }};
}

template <class Info, class Node>
StepRow stepRow() {
  return {Info::Description(), [](const auto& step, const auto& place) -> std::unique_ptr<TargetInfoNode> {
            return std::make_unique<Node>(static_cast<const Info&>(step), place);
          }};
}

template <class Row>
const Row& rowFor(std::span<const Row> table, const ClassInfo& asked) {
  for (const Row& row : table) {
    // An exact match wins before base classes are considered.
    // RevealDetailedEntityListTargetInformation derives from EntityListTargetInformation, which
    // has a row too, and still gets its own node.
    if (&row.asked == &asked) return row;
  }
  const Row* found = nullptr;
  for (const Row& row : table) {
    if (!asked.DerivesFrom(row.asked)) continue;
    // Two matching rows are an error even if one of their classes is a base of the other, since
    // nothing here weighs which is nearer. Such a class needs a row of its own.
    if (found) {
      throw std::invalid_argument(
          fmt::format("Ambiguous factories found for {}: {} and {}", asked.name, found->asked.name, row.asked.name));
    }
    found = &row;
  }
  if (found) return *found;
  throw std::invalid_argument(
      fmt::format("Target Information was of an unsupported type! Target Information: {}", asked.name));
}

}  // namespace

std::shared_ptr<RootSelection> MakeSelection(const std::shared_ptr<const SelectionMessage>& request,
                                             IAnswerWriter& writer) {
  static const RootRow roots[] = {
      rootRow<SelectionWithTargetsRequired, SelectionWithTargetsNode>(),
      rootRow<CustomChoiceRequired, CustomChoiceNode>(),
      rootRow<ArchetypeCustomChoiceRequired, ArchetypeCustomChoiceNode>(),
      rootRow<IntChoiceRequired, IntChoiceRequiredNode>(),
      rootRow<EbblingPricesRequired, EbblingPricesRequiredNode>(),
      rootRow<SelectionWithTargetsAndActionsRequired, SelectionWithTargetsAndActionsNode>(),
      rootRow<CustomChoiceWithTargetsRequired, CustomChoiceWithTargetsNode>(),
      {MultipleSelectionWithTargetsRequired::Description(),
       [](const auto& request, auto& writer) {
         return MakeMultipleSelection(std::static_pointer_cast<const MultipleSelectionWithTargetsRequired>(request),
                                      writer);
       }},
      rootRow<MulliganChoiceRequired, MulliganChoiceNode>(),
  };
  if (const auto* choice = dynamic_cast<const ArchetypeCustomChoiceRequired*>(request.get()))
    RequireAll(choice->buttons);
  return rowFor<RootRow>(roots, request->Class()).make(request, writer);
}

// Doesn't look at `step.selected`, unlike MakeTargetChain(). A node for a step that the player
// isn't asked about passes itself over in Enter().
std::unique_ptr<TargetInfoNode> MakeTargetNode(const TargetInformation& step, const TargetInfoNode::Place& place) {
  static const StepRow steps[] = {
      stepRow<EntityListTargetInformation, EntityListTargetNode>(),
      stepRow<KnapsackEntityListTargetInformation, KnapsackEntityListTargetNode>(),
      stepRow<EntityGroupingTargetInformation, EntityGroupingTargetNode>(),
      stepRow<RevealEntityListTargetInformation, RevealEntityListTargetInfoNode>(),
      stepRow<RevealDetailedEntityListTargetInformation, RevealDetailedEntityListTargetInfoNode>(),
      stepRow<CustomChoiceTargetInformation, CustomChoiceInfoNode>(),
      stepRow<XTargetInformation, XTargetNode>(),
  };
  return rowFor<StepRow>(steps, step.Class()).make(step, place);
}

std::unique_ptr<TargetInfoNode> MakeTargetChain(std::span<const std::shared_ptr<TargetInformation>> steps,
                                                SelectionNode& parent, bool mayCancel) {
  RequireAll(steps);
  // Each node makes the next one in its constructor, so a very long list would overflow the stack.
  if (steps.size() > 100) throw std::invalid_argument("A question has too many steps.");
  while (!steps.empty() && !steps.front()->selected) steps = steps.subspan(1);
  // The loop drops leading steps only; the new node drops later ones when it makes its own chain.
  // If only the second and fourth of four steps are selected, the second gets a node with the last
  // two as `subsequent`, and that node's constructor skips the third and makes the fourth.
  return steps.empty() ? nullptr : MakeTargetNode(*steps.front(), {&parent, mayCancel, steps.subspan(1)});
}

}  // namespace client::match
