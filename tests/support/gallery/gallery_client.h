#pragma once

// What the gallery shows of the client.

namespace gallery {

// Registers the components of the page "client", and makes the console, which outlives all pages.
void StartClient();

}  // namespace gallery
