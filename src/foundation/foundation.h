#pragma once

// Opens the room beneath for the whole of this one.

namespace runtime {}

namespace foundation {
using namespace runtime;
}
