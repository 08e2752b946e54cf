#pragma once

// Lets all code in namespace `foundation` use names of `runtime` without a prefix.

namespace runtime {}

namespace foundation {
using namespace runtime;
}
