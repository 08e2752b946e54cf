#pragma once

#include <filesystem>
#include <functional>
#include <memory>

#include "client/terminal/system.h"

namespace engine {
struct SaveData;
}

namespace game {
class KavonMatchInitData;
}

// The save file of a match is the JSON text of its SaveData. If these functions fail, they throw a Refusal.
namespace client::terminal {

// A function that writes the save file of a match, completely or not at all. If the match isn't saved, the function is
// empty.
using Saving = std::function<void(const SaveData& record)>;

// Saves each match in a file of its own in this folder, named after the game's id. Creates the folder if it is missing.
Saving SaveInFolder(std::filesystem::path folder, const System& system);
Saving SaveInFile(std::filesystem::path file, const System& system);

// Returns the settings that continue a saved match. Refuses a damaged file, before anything is played or written.
std::shared_ptr<KavonMatchInitData> ReadSaveFile(const std::filesystem::path& file, const System& system);

}  // namespace client::terminal
