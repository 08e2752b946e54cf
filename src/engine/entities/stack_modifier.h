#pragma once

#include <memory>
#include <vector>

#include "engine/engine.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/localization/localizable_text.h"

namespace engine {

// What one source adds to some attributes of an entity.
struct StackModifierItem {
  int amount = 0;
  int attribute = 0;  // its key
  bool persist = false;

  RECORD(StackModifierItem);
};

struct StackModifier {
  EntityID source;
  std::shared_ptr<LocalizableTextVariables> description;
  std::vector<StackModifierItem> modifiers;

  // The first item for an attribute, or none.
  const StackModifierItem* GetModifierForAttribute(const IAttributeDefinition& definition) const;

  // Modifiers of one source are equal.
  friend bool operator==(const StackModifier& left, const StackModifier& right) { return left.source == right.source; }
  RECORD(StackModifier);
};

}  // namespace engine
