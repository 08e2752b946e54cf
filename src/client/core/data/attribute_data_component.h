#pragma once

#include "client/core/data/data_composition.h"
#include "foundation/attributes/attributes.h"

namespace client::core {

// A data component that is a set of attributes, such as an entity or an account. Subclasses implement FindAttribute()
// and Version().
class AttributeDataComponent : public DataComponent, public IHasAttributes, public IVersionedModel {};

}  // namespace client::core
