#include "client/terminal/save_file.h"

#include <fmt/format.h>

#include "client/terminal/terminal.h"
#include "engine/match/save_data.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "game/setup/match_init_data.h"

namespace client::terminal {
namespace {

namespace fs = std::filesystem;

void writeRecord(const fs::path& file, const SaveData& record, const System& system) {
  JsonWriter writer;
  Json<SaveData>::Write(writer, record);
  try {
    system.WriteFile(file, writer.View());
  } catch (const fs::filesystem_error& error) {
    throw Refusal(fmt::format("The match can't be saved as {}: {}.", file.string(), error.code().message()));
  }
}

// Returns the settings of a scenario, such as a challenge, or default settings if there is no such scenario. They
// contain the scenario's rules, which no save file has, but no seats, because the save file has those.
std::shared_ptr<KavonMatchInitData> settingsOf(std::string_view scenario, const System& system) {
  for (const fs::path& set : fs::directory_iterator(system.ContentFolder() / "presets")) {
    for (const auto& preset : JSON::Parse<std::vector<std::shared_ptr<KavonMatchInitData>>>(system.ReadFile(set))) {
      if (preset->scenarioName != scenario) continue;
      preset->kavonPlayers.clear();
      return preset;
    }
  }
  return Make<KavonMatchInitData>();
}

// Throws if the saved state is damaged, which a match notices when it rebuilds the state.
void checkItRebuilds(std::shared_ptr<KavonMatchInitData> saved) {
  KavonMatch match;
  match.Configure(std::move(saved));
  match.SetupMatch();
}

}  // namespace

Saving SaveInFolder(fs::path folder, const System& system) {
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) throw Refusal(fmt::format("Nothing can be saved in {}: {}.", folder.string(), error.message()));
  system.RemoveUnfinishedFiles(folder);
  return [folder, &system](const SaveData& record) {
    writeRecord(folder / (record.GetSaveFileName() + ".json"), record, system);
  };
}

Saving SaveInFile(fs::path file, const System& system) {
  // A window that has the match open holds the lock beside its file. When that window is closed, it writes its own
  // state over the file.
  const fs::path lock = fs::path(file).replace_extension(".lock");
  const bool isShared = fs::exists(lock);
  const std::shared_ptr<const void> claim = isShared ? system.TryLock(lock) : nullptr;
  if (isShared && !claim) {
    throw Refusal(fmt::format("The match in {} is open elsewhere. Leave it there first.", file.string()));
  }
  system.RemoveUnfinishedFiles(fs::absolute(file).parent_path());
  return [file, claim, &system](const SaveData& record) { writeRecord(file, record, system); };
}

std::shared_ptr<KavonMatchInitData> ReadSaveFile(const fs::path& file, const System& system) {
  try {
    const auto record = Make<SaveData>(JSON::Parse<SaveData>(system.ReadFile(file)));
    if (!record->gameID) throw std::runtime_error("It holds no match.");
    const std::shared_ptr<KavonMatchInitData> settings =
        GetSavedGameMatchInitData(record, settingsOf(record->scenarioKey, system));
    checkItRebuilds(settings);
    return settings;
  } catch (const fs::filesystem_error& error) {
    throw Refusal(fmt::format("{} can't be read: {}.", file.string(), error.code().message()));
  } catch (const std::exception& fault) {
    throw Refusal(fmt::format("{} is damaged, or no saved match. {}", file.string(), fault.what()));
  }
}

}  // namespace client::terminal
