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

// A node of the client's entity tree. It is the first component of its composition; what else there is to know of the
// entity stands beside it: `entity.TryGetOne<SuitData>()`.
//
// Hold it by a plain pointer: it lives as long as its tree, also once it was removed from there. Only a temporary one
// goes some seconds after its removal, when no view shows it.
class EntityComponent final : public AttributeDataComponent {
 public:
  EntityComponent(EntityID id, AccountID owner) : id(id), owner(owner) {}

  EntityID ID() const { return id; }
  // None for what nobody owns.
  AccountID OwningPlayerID() const { return owner; }
  // The rules' name for it, such as "Hand"; empty until it is introduced.
  const std::string& EntityName() const { return name; }
  // Whether its name and attributes are known.
  bool Introduced() const { return introduced; }

  // Moves with its name, its introduction, its parent and its children; not with its attributes.
  std::uint64_t Version() const override { return version + children.Version(); }

  const ReadOnlyAttributes& Attributes() const { return attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes.FindAttribute(key); }
  // The attribute itself, made without a value if need be. It shows every later change, for as long as the node lives.
  template <class V>
  const Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) const {
    return attributes.GetAttribute(definition);
  }

  void Introduce(std::string entityName, const ReadOnlyAttributes& entityAttributes);
  // These two do nothing before it is introduced.
  void ModifyAttribute(const IAttribute& attribute);
  void RemoveAttribute(const IAttributeDefinition& definition);
  // It is unknown again.
  void ResetAttributes();

  EntityComponent* Parent() const { return parent; }
  const VersionedList<EntityComponent*>& Children() const { return children; }

  // Takes the child from wherever it is. The position counts the other children only; without one, or with one that
  // doesn't exist, it becomes the last. Throws when that would close a ring.
  void AddChild(EntityComponent& child, std::optional<int> position = {});
  void RemoveChild(EntityComponent& child);
  void RemoveAllChildren();

  // Whether the other one is strictly above it.
  bool HasAncestor(const EntityComponent* other) const;
  // The names from the top down to its own, each with a dot after it.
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
