#pragma once

#include "client/core/data/data_composition.h"
#include "foundation/attributes/attributes.h"

namespace client::core {

// A facet that is a set of attributes: an entity, an account. It answers FindAttribute() and Version().
class AttributeDataComponent : public DataComponent, public IHasAttributes, public IVersionedModel {};

}  // namespace client::core
