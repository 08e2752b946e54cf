/*
 * Rebuilds the tree of a match from its messages and compares it with the real one. See applies
 * the messages in the order they come, since each builds on the state before. What makes no sense
 * is noted in faults and doesn't stop the test. Shows walks the real tree, adds the differences to
 * the same list, then reports the list and empties it.
 */
#include "game/mirror.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/entities/entity.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/text.h"
#include "game/match/presentation_names.h"

namespace game {
namespace {

bool isOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, name) > 0;
}

// Values of all types are compared as JSON. A missing attribute and one without a value both give
// "nothing", so they count as equal.
std::string textOf(const IAttribute* attribute) {
  return attribute && attribute->HasValue() ? JSON::ToJSON(std::shared_ptr<IAttribute>(attribute->Clone())) : "nothing";
}

}  // namespace

void Mirror::See(const MessagePtr& message) {
  // For a message of another kind, told is null. All casts below then fail, and nothing changes.
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  const IGameMessage* told = sequence ? sequence->msg.get() : nullptr;
  // A scenario arranges the board before anybody sees it.
  if (nodes.empty() && !dynamic_cast<const SerializedGameState*>(told)) return;
  if (const auto* change = dynamic_cast<const AttributeModified*>(told)) {
    // The attributes of the introduction are const, so a change is kept beside them as text.
    Node& node = find(change->entityID);
    node.changed[change->attribute->Name()] = textOf(change->attribute.get());
    // Without this, the shortcut in compareAttributes could skip the node although its own side
    // has changed.
    node.agreesWith = nullptr;
  } else if (const auto* move = dynamic_cast<const EntityMoved*>(told)) {
    // Has to come first: it reads the old parent, and in a move within one parent the old entry
    // would shift the new position.
    leaveParent(move->entityID);
    find(move->entityID).parent = move->destinationID;
    std::vector<EntityID>& siblings = find(move->destinationID).children;
    // A position past the end means the end: 9 among 3 siblings inserts at 3.
    siblings.insert(siblings.begin() + std::min<std::size_t>(move->positionInParent, siblings.size()), move->entityID);
  } else if (const auto* added = dynamic_cast<const EntityAdded*>(told)) {
    if (!nodes.try_emplace(added->entityID, Node{.parent = added->parentEntityID}).second) {
      faults.push_back(find(added->entityID).name + " is added twice");
    }
    find(added->parentEntityID).children.push_back(added->entityID);
  } else if (const auto* introduction = dynamic_cast<const EntityIntroduced*>(told)) {
    Node& node = find(introduction->entityID);
    node.name = introduction->entityName;
    node.introduced = introduction->attributeMap;
  } else if (const auto* destroyed = dynamic_cast<const EntityDestroyed*>(told)) {
    // The parent is read from the node, so the node can only be erased afterwards.
    leaveParent(destroyed->entityID);
    nodes.erase(destroyed->entityID);
  } else if (const auto* state = dynamic_cast<const SerializedGameState*>(told)) {
    nodes.clear();
    take(state->entities, {});
  } else if (const auto* start = dynamic_cast<const StartSequence*>(told)) {
    seeSequence(start->name);
  } else if (const auto* stop = dynamic_cast<const StopSequence*>(told)) {
    // Sequences end in reverse order. If A and then B have begun, a stop of A is a fault and
    // leaves both open.
    if (openSequences.empty() || openSequences.back() != stop->name)
      return faults.push_back(stop->name + " isn't open");
    openSequences.pop_back();
  }
}

void Mirror::take(const SerializedEntity& entity, const EntityID& parent) {
  // The reference outlives the recursion below, because inserting into a std::map doesn't move its
  // nodes.
  Node& node = nodes[entity.entityID] = {.parent = parent, .name = entity.entityName, .introduced = entity.attributes};
  for (const SerializedEntity& child : entity.children) {
    node.children.push_back(child.entityID);
    take(child, entity.entityID);
  }
}

void Mirror::seeSequence(const std::string& name) {
  using namespace SequenceNames;
  openSequences.push_back(name);
  if (!isOneOf(name, {BattleStarted, BattleFight, BattleExtraHits, BattleAftermath, BattleResolved})) return;
  // The set holds the steps of one battle, so a second BattleFight before BattleResolved is a
  // fault.
  if (!battleSteps.insert(name).second) faults.push_back(name + " is shown twice");
  if (!battleSteps.contains(BattleStarted)) faults.push_back(name + " is shown without a battle");
  if (name == BattleResolved) battleSteps.clear();
}

// Gives an unknown id an empty node after reporting it, so that the caller can go on and later
// messages about it aren't reported again.
Mirror::Node& Mirror::find(const EntityID& id) {
  const auto [found, isUnknown] = nodes.try_emplace(id);
  if (isUnknown) faults.push_back("a message names the unknown entity " + id.ToString());
  return found->second;
}

void Mirror::leaveParent(const EntityID& id) {
  // The root has no parent, and looking up its empty id would be reported as unknown.
  if (const EntityID parent = find(id).parent) std::erase(find(parent).children, id);
}

testing::AssertionResult Mirror::Shows(Entity& playmat) {
  compare(playmat);
  if (faults.empty()) return testing::AssertionSuccess();
  // One missed message can cause many faults, so only the first 5 are told.
  faults.resize(std::min<std::size_t>(faults.size(), 5));
  return testing::AssertionFailure() << JoinString(std::exchange(faults, {}), "\n");
}

void Mirror::compare(Entity& entity) {
  Node& node = find(entity.entityID);
  // Also stops at an entity that was added but not introduced, whose attributes are still null and
  // mustn't reach compareAttributes.
  if (node.name != entity.name) return faults.push_back(entity.name + " was never introduced");
  // Nobody is told the order of what is shuffled, or of the steps that can be taken back.
  const bool isSame = isOneOf(entity.name, {"Deck", "QuestsDeck", "UndoStack", "UndoNode"})
                          ? std::ranges::is_permutation(node.children, entity.Children(), {}, {}, &Entity::entityID)
                          : std::ranges::equal(node.children, entity.Children(), {}, {}, &Entity::entityID);
  if (!isSame) {
    faults.push_back(fmt::format("{} has other children: {}, and {} by the rules", entity.name, node.children.size(),
                                 entity.Children().size()));
  }
  compareAttributes(entity, node);
  // Goes on even if the children differ: find then names each child that the mirror lacks.
  for (Entity* child : entity.Children()) compare(*child);
}

void Mirror::compareAttributes(Entity& entity, Node& node) {
  const std::shared_ptr<const ReadOnlyAttributes> real = entity.Snapshot();
  // Equal pointers mean the same snapshot, which saves writing all its attributes as text.
  if (node.agreesWith == real || (node.introduced == real && node.changed.empty())) return;
  // Set before the comparison, so that a difference is reported once and not again at each later
  // call.
  node.agreesWith = real;
  for (const IAttribute& attribute : *real) {
    const std::string_view name = attribute.Definition().Name();
    // The rules write these without a message. The log is sent as effects.
    if (isOneOf(name, {"GameLogs", "SelectionCounter", "ItemSource"})) continue;
    const auto changed = node.changed.find(attribute.Name());
    const std::string shown =
        changed != node.changed.end() ? changed->second : textOf(node.introduced->FindAttribute(attribute.Name()));
    if (const std::string text = textOf(&attribute); shown != text) {
      faults.push_back(
          fmt::format("{} has another {}: {:.300}, and {:.300} by the rules", entity.name, name, shown, text));
    }
  }
}

}  // namespace game
