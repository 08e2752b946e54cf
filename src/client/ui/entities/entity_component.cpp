/*
 * Keeps the links of the tree in both directions and counts changes. The methods that add or
 * remove children update the child's parent pointer together with the parent's list, so the two
 * agree. Fields that count in Version() are set through change().
 */
#include "client/ui/entities/entity_component.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "client/core/data/text_data.h"

namespace client::ui {

template <class T>
void EntityComponent::change(T& field, T value) {
  // Setting an equal value doesn't count as a change. On a new node with version 1, Introduce()
  // with a name raises it to 3, once for the name and once for `introduced`. Repeating the call
  // leaves it at 3.
  if (field == value) return;
  field = std::move(value);
  ++version;
}

void EntityComponent::Introduce(std::string entityName, const ReadOnlyAttributes& entityAttributes) {
  attributes.ReplaceWith(entityAttributes);
  change(name, std::move(entityName));
  change(introduced, true);
}

void EntityComponent::ModifyAttribute(const IAttribute& attribute) {
  if (introduced) attributes.SetAttribute(attribute);
}

void EntityComponent::RemoveAttribute(const IAttributeDefinition& definition) {
  if (introduced) attributes.ClearAttribute(definition);
}

void EntityComponent::ResetAttributes() {
  change(introduced, false);
  attributes.Clear();
}

void EntityComponent::AddChild(EntityComponent& child, std::optional<int> position) {
  // A cycle would make HasAncestor() and GetPath() run without end. This is checked before any
  // link changes.
  if (&child == this || HasAncestor(&child)) {
    const NameLookup* shown = child.TryGetOne<NameLookup>();
    throw std::invalid_argument(fmt::format("Entity can't be {}its own parent. {}:{}",
                                            &child == this ? "" : "the ancestor of ", child.id.ToString(),
                                            shown ? shown->Name() : child.name));
  }
  // The child leaves its old list before the count is taken, which matters if the parent stays the
  // same. Moving A to position 2 in A, B, C first leaves B, C with a count of 2, and then gives B,
  // C, A.
  if (child.parent) child.parent->children.Remove(&child);
  const int count = static_cast<int>(children.size());
  children.Insert(position && *position >= 0 && *position <= count ? *position : count, &child);
  child.change(child.parent, this);
}

void EntityComponent::RemoveChild(EntityComponent& child) {
  if (child.parent != this) return;
  children.Remove(&child);
  // The type is given explicitly, because `nullptr` alone would make the compiler deduce a second,
  // conflicting type for T.
  child.change<EntityComponent*>(child.parent, nullptr);
}

void EntityComponent::RemoveAllChildren() {
  for (EntityComponent* child : children) child->change<EntityComponent*>(child->parent, nullptr);
  children.Clear();
}

bool EntityComponent::HasAncestor(const EntityComponent* other) const {
  // Starts at the parent, so a node is not its own ancestor. AddChild() therefore tests for that
  // case separately.
  for (const EntityComponent* above = parent; above; above = above->parent)
    if (above == other) return true;
  return false;
}

std::string EntityComponent::GetPath() const { return (parent ? parent->GetPath() : "") + name + "."; }

}  // namespace client::ui
