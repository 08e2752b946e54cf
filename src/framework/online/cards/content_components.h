#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/data/attribute_data_component.h"
#include "foundation/ids/typed_id.h"
#include "framework/online/online.h"

namespace framework::online {

// A piece of content as the server defines it. Copies share their attributes.
template <class Key>
class ContentComponent : public AttributeDataComponent {
 public:
  ContentComponent(Key id, ReadOnlyAttributes attributes)
      : ContentID(id), attributes(std::make_shared<const ReadOnlyAttributes>(std::move(attributes))) {}

  const Key ContentID;

  const ReadOnlyAttributes& Attributes() const { return *attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes->FindAttribute(key); }
  std::uint64_t Version() const override { return 1; }

 private:
  std::shared_ptr<const ReadOnlyAttributes> attributes;
};

using ArchetypeComponent = ContentComponent<ArchetypeID>;  // a card
using AbilityComponent = ContentComponent<AbilityID>;      // what cards can do
using ArchetypePtr = std::shared_ptr<ArchetypeComponent>;
using AbilityPtr = std::shared_ptr<AbilityComponent>;

struct ArchetypeTable;

// Who shows content gives it the other facets that this needs. These are components.
class IArchetypeFactory {
 public:
  virtual ~IArchetypeFactory() = default;
  // What is kept of a card between two runs.
  virtual ArchetypeTable Table() const = 0;
  virtual ArchetypePtr Create(const ArchetypeID& id, ReadOnlyAttributes attributes) = 0;
};
class IAbilityFactory {
 public:
  virtual ~IAbilityFactory() = default;
  virtual AbilityPtr Create(const AbilityID& id, ReadOnlyAttributes attributes) = 0;
};

}  // namespace framework::online
