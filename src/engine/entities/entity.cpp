/*
 * Keeps the tree of entities in step with the match's index of them. Both constructors enter the
 * entity in `match.entities`, and the destructor takes it out. A move changes both sides of a
 * link, the entity's `parent` and the `children` of the old and new parent. Changing the owner and
 * serializing then follow `children` downwards.
 */
#include "engine/entities/entity.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/actions/message_action.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"
#include "foundation/util/shuffle.h"

namespace engine {

Entity::Entity(Match& match, PlayerEntity* owningPlayer, const ObjectAttributes* archetype, std::string name)
    : ObjectAttributes(archetype),
      match(match),
      entityID(EntityID::New()),
      name(std::move(name)),
      owningPlayer(owningPlayer) {
  match.entities[entityID] = this;
}

Entity::Entity(Match& match, const SerializedEntity& stored, Entity* parent)
    : ObjectAttributes(stored.attributes ? *stored.attributes : ReadOnlyAttributes()),
      match(match),
      entityID(stored.entityID),
      name(stored.entityName) {
  // try_emplace leaves an existing entry alone, so a repeated identifier is refused without
  // displacing the entity that holds it.
  if (!entityID || !match.entities.try_emplace(entityID, this).second) {
    throw std::invalid_argument("An entity \"" + name + "\" has no identifier of its own.");
  }
  this->parent = parent ? parent : match.entities.GetOrElse(stored.parentID, nullptr);
  // The children are rebuilt in stored order, each with this entity as its parent. Adding them to
  // `children` is left to this loop.
  for (const SerializedEntity& child : stored.children) children.push_back(&match.CreateEntity(child, this));
}

// An entity is only destroyed before its match ends if the constructor of its subclass has thrown an exception. Then
// the match must not keep a pointer to it.
Entity::~Entity() {
  if (match.entities.GetOrElse(entityID, nullptr) == this) match.entities.erase(entityID);
}

Entity* Entity::GetChild(std::string_view name) const {
  const auto found = std::ranges::find_if(children, [&](const Entity* child) { return child->name == name; });
  return found == children.end() ? nullptr : *found;
}

Steps<Entity*> Entity::Descendents() {
  std::vector<Entity*> ahead{this};
  while (!ahead.empty()) {
    Entity* next = ahead.back();
    ahead.pop_back();
    co_yield next;
    // The last entity pushed is the first one popped, hence the reverse order. With children A and
    // B, and A1 below A, the result is this entity, A, A1, B.
    for (Entity* child : std::views::reverse(next->children)) ahead.push_back(child);
  }
}

void Entity::leaveParent() {
  if (parent) std::erase(parent->children, this);
}

void Entity::MoveTo(Entity* newParent) {
  Entity* from = parent;
  // Leaving first also covers a move within the same parent: if A of A, B, C moves to the end, the
  // list becomes B, C, A, without a second A.
  leaveParent();
  parent = newParent;
  if (parent) parent->children.push_back(this);
  if (onMoveTo) onMoveTo(*this, from, parent);
}

void Entity::MoveTo(Entity& newParent, int position) {
  leaveParent();
  parent = &newParent;
  auto& siblings = newParent.children;
  if (position < 0 || position > std::ssize(siblings)) {
    // `parent` is already set here, so the entity joins the list before the exception leaves, and
    // both sides of the link agree.
    siblings.push_back(this);
    throw std::out_of_range("MoveTo: " + newParent.ToString() + " has no position " + std::to_string(position));
  }
  // A position equal to the size appends. In A, B, C, moving A to 1 gives B, A, C, and moving it
  // to 2 gives B, C, A.
  siblings.insert(siblings.begin() + position, this);
}

void Entity::SetPlayer(PlayerEntity* player) {
  for (Entity* entity : Descendents()) entity->owningPlayer = player;
}

ActionPtr Entity::Shuffle() {
  ShuffleChildren(0, match.selectionRandom.Next());
  auto message = Make<Shuffled>();
  message->entityID = entityID;
  return Send(message, match);
}

void Entity::ShuffleChildren(int startingIndex, int seed) { foundation::Shuffle(children, startingIndex, seed); }
void Entity::ShuffleChildren() { foundation::Shuffle(children); }

const std::string& Entity::EntityName() {
  // An empty `entityName` means that no name has been found yet.
  if (!entityName.empty()) return entityName;
  if (const auto text = GetAttributeValue(TCAttributes::Name)) return entityName = text->id;
  SetAttribute(TCAttributes::Name, Make<LocalizableText>(name));
  return entityName = name;
}

SerializedEntity Entity::Serialize() {
  for (Entity* above = parent; above; above = above->parent) {
    // Without this check, the recursion over the children would never end in such a cycle.
    if (above == this) throw std::runtime_error("Serializing Entity " + name + " that is it's own ancestor");
  }
  SerializedEntity stored;
  stored.entityID = entityID;
  stored.entityName = name;
  if (parent) stored.parentID = parent->entityID;
  if (owningPlayer) stored.owningPlayerID = owningPlayer->accountID;
  stored.attributes = Snapshot();
  stored.children.reserve(children.size());
  for (Entity* child : children) stored.children.push_back(child->Serialize());
  return stored;
}

std::string Entity::ToString() const {
  const auto text = GetAttributeValue(TCAttributes::Name);
  // Without the attribute Name, an entity called Deck gives "Deck []".
  return name + " [" + (text ? text->DisplayText() : "") + "]";
}

}  // namespace engine
