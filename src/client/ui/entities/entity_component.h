#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "client/core/data/attribute_data_component.h"
#include "client/core/data/versioned_list.h"
#include "client/ui/ui.h"
#include "foundation/attributes/attributes.h"
#include "foundation/ids/typed_id.h"

namespace client::ui {

// A node of the client's entity tree. It belongs to a DataComposition, whose other components hold more data about the
// entity, such as its suit: `entity.TryGetOne<SuitData>()`. The node is always the first component.
//
// Hold it by a plain pointer: it lives as long as its tree, even after it was removed from the tree. Only a temporary
// entity is destroyed some seconds after its removal, once no view shows it.
class EntityComponent final : public AttributeDataComponent {
 public:
  EntityComponent(EntityID id, AccountID owner) : id(id), owner(owner) {}

  EntityID ID() const { return id; }
  // Returns an empty id if nobody owns the entity.
  AccountID OwningPlayerID() const { return owner; }
  // Returns the rules' name for the entity, such as "Hand". It is empty until the entity is introduced.
  const std::string& EntityName() const { return name; }
  // Whether its name and attributes are known.
  bool Introduced() const { return introduced; }

  // Changes with the entity's name, parent and children, and with Introduced(), but not with its attributes.
  std::uint64_t Version() const override { return version + children.Version(); }

  const ReadOnlyAttributes& Attributes() const { return attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes.FindAttribute(key); }
  // Returns a reference that stays valid and up to date as long as this component lives. A missing attribute is created
  // without a value.
  template <class V>
  const Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) const {
    return attributes.GetAttribute(definition);
  }

  void Introduce(std::string entityName, const ReadOnlyAttributes& entityAttributes);
  // ModifyAttribute() and RemoveAttribute() do nothing until the entity is introduced.
  void ModifyAttribute(const IAttribute& attribute);
  void RemoveAttribute(const IAttributeDefinition& definition);
  // Clears the attributes. The entity counts as not introduced until Introduce() is called again.
  void ResetAttributes();

  EntityComponent* Parent() const { return parent; }
  const VersionedList<EntityComponent*>& Children() const { return children; }

  // Moves `child` from its current parent to this entity. `position` is the index that the child will have among the
  // children. If it is missing or out of range, the child becomes the last one. Throws if `child` is this entity or one
  // of its ancestors.
  void AddChild(EntityComponent& child, std::optional<int> position = {});
  void RemoveChild(EntityComponent& child);
  void RemoveAllChildren();

  // Returns whether `other` is the parent of this entity or further up.
  bool HasAncestor(const EntityComponent* other) const;
  // Returns the names from the top of the tree down to this entity, each followed by a dot.
  std::string GetPath() const;

 private:
  template <class T>
  void change(T& field, T value);

  EntityID id;
  AccountID owner;
  std::string name;
  bool introduced = false;
  mutable MutableAttributes attributes;
  EntityComponent* parent = nullptr;
  VersionedList<EntityComponent*> children;
  std::uint64_t version = 1;
};

}  // namespace client::ui
