#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/data/attribute_data_component.h"
#include "foundation/ids/typed_id.h"
#include "framework/online/online.h"

namespace framework::online {

// A card or an ability as the server defines it. Copies share their attributes.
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

// These two interfaces create the ArchetypeComponents and AbilityComponents. The code that shows cards and abilities
// implements them, as components, and can add its own data to each object.
class IArchetypeFactory {
 public:
  virtual ~IArchetypeFactory() = default;
  // Returns which attributes of a card are stored in a file, so that they are available when the program starts again.
  virtual ArchetypeTable Table() const = 0;
  virtual ArchetypePtr Create(const ArchetypeID& id, ReadOnlyAttributes attributes) = 0;
};
class IAbilityFactory {
 public:
  virtual ~IAbilityFactory() = default;
  virtual AbilityPtr Create(const AbilityID& id, ReadOnlyAttributes attributes) = 0;
};

}  // namespace framework::online
