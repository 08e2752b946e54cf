#pragma once

#include "client/core/screen/resolution.h"
#include "client/core/settings/pref_definition.h"

namespace client::core {

// A size in pixels by itself. It stands under two keys, and one of them alone counts as none.
using ScreenResolutionPrefDefinition = PrefDefinition<ScreenResolution>;
extern template class PrefDefinition<ScreenResolution>;

}  // namespace client::core
