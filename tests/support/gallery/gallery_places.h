#pragma once

namespace gallery {

// Registers the component of the page "places".
void RegisterPlaces();

}  // namespace gallery
