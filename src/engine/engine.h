#pragma once

// Opens the room beneath for the whole of this one.

namespace foundation {}

namespace engine {
using namespace foundation;
}
