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

// A match's save file: the JSON text of its save record, named after its game id. All of these throw a Refusal.
namespace client::terminal {

// Writes the file of a match, whole or not at all. None for a match that isn't saved.
using Saving = std::function<void(const SaveData& record)>;

// Each match gets a file in this folder, which is made where it is missing.
Saving SaveInFolder(std::filesystem::path folder, const System& system);
Saving SaveInFile(std::filesystem::path file, const System& system);

// The settings that go on with a saved match. A damaged file is refused here, before anything is played or written.
std::shared_ptr<KavonMatchInitData> ReadSaveFile(const std::filesystem::path& file, const System& system);

}  // namespace client::terminal
