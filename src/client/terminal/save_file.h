#pragma once

#include <filesystem>
#include <memory>

#include "client/terminal/room.h"

namespace engine {
struct SaveData;
}

namespace game {
class KavonMatchInitData;
}

// A match's save file: the JSON text of its save record, named after its game id. All of these throw a Refusal.
namespace client::terminal {

// Makes the folder where it is missing.
void PrepareSaveFolder(const std::filesystem::path& folder);

// Writes the file whole or not at all.
void WriteSaveFile(const std::filesystem::path& folder, const SaveData& record);

// The settings that go on with a saved match. A damaged file is refused here, before anything is played or written.
std::shared_ptr<KavonMatchInitData> ReadSaveFile(const std::filesystem::path& file);

}  // namespace client::terminal
