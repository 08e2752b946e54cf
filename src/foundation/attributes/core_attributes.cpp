/*
 * Defines the keys of CORE_ATTRIBUTES; the includes supply the value types that the table's header
 * only forward-declares.
 */
#include "foundation/attributes/core_attributes.h"

#include "foundation/attributes/define_attributes.h"
#include "foundation/attributes/reward_definition.h"
#include "foundation/localization/localizable_text.h"

namespace foundation::CoreAttributes {

DEFINE_ATTRIBUTES(CORE_ATTRIBUTES)

}  // namespace foundation::CoreAttributes
