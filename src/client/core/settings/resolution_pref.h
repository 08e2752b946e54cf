#pragma once

#include "client/core/screen/resolution.h"
#include "client/core/settings/pref_definition.h"

namespace client::core {

// A resolution without a window mode. It is stored under two keys; if one of them is missing, it counts as not stored.
using ScreenResolutionPrefDefinition = PrefDefinition<ScreenResolution>;
extern template class PrefDefinition<ScreenResolution>;

}  // namespace client::core
