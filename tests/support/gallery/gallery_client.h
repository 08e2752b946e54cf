#pragma once

// What the gallery shows of the client.

namespace gallery {

// Registers every class that a file of content/ may name: those of all rooms, and the gallery's own.
void RegisterAll();

// Does that, and makes the console, which outlives all pages.
void StartClient();

}  // namespace gallery
