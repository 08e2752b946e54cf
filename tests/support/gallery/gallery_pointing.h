#pragma once

namespace gallery {

// Registers the component of the page "pointing".
void RegisterPointer();

}  // namespace gallery
