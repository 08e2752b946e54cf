#include "foundation/attributes/core_attributes.h"

#include "foundation/attributes/define_attributes.h"
#include "foundation/attributes/reward_definition.h"

namespace foundation::CoreAttributes {

DEFINE_ATTRIBUTES(CORE_ATTRIBUTES)

}  // namespace foundation::CoreAttributes
