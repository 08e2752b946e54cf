#pragma once

// Prepares the gallery to show parts of the client.

namespace gallery {

// Registers every class that a file of content/ may name: those of all rooms, and the gallery's own.
void RegisterAll();

// Calls RegisterAll(), and creates the console, which stays when the page changes.
void StartClient();

}  // namespace gallery
