#pragma once

#include <memory>
#include <vector>

#include "engine/engine.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/localization/localizable_text.h"

namespace engine {

// What a StackModifier adds to one attribute.
struct StackModifierItem {
  int amount = 0;
  int attribute = 0;  // the key of the attribute
  bool persist = false;

  RECORD(StackModifierItem);
};

// What one source adds to some attributes of an entity.
struct StackModifier {
  EntityID source;
  std::shared_ptr<LocalizableTextVariables> description;
  std::vector<StackModifierItem> modifiers;

  // Returns the first item for an attribute, or nullptr if there is none.
  const StackModifierItem* GetModifierForAttribute(const IAttributeDefinition& definition) const;

  // Modifiers are equal if they have the same source, whatever they add.
  friend bool operator==(const StackModifier& left, const StackModifier& right) { return left.source == right.source; }
  RECORD(StackModifier);
};

}  // namespace engine
