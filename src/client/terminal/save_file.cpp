#include "client/terminal/save_file.h"

#include <fmt/format.h>

#include "client/terminal/command_line.h"
#include "client/terminal/terminal.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "game/setup/match_init_data.h"
#include "platform/storage/files.h"

namespace client::terminal {
namespace {

namespace fs = std::filesystem;

void count(const SerializedEntity& entity, int step, OrderedMap<std::string, int>& byName) {
  byName[entity.entityName] += step;
  for (const SerializedEntity& child : entity.children) count(child, step, byName);
}

// The rules rely on their board, areas, pieces and cards, and nothing of these ever leaves a match: it has at least
// what a new match of its factions has.
void checkNothingIsMissing(const KavonMatchInitData& saved) {
  const auto settings = Make<KavonMatchInitData>(saved.gameID);
  settings->chosenMap = saved.chosenMap;
  for (const SerializedEntity& entity : saved.gameState->entities.children) {
    const auto seat =
        entity.attributes ? entity.attributes->GetAttributeValue(KavonAttributes::PlayerMatchInitData) : nullptr;
    if (!seat) continue;
    RequirePlayable(seat->faction);
    settings->kavonPlayers.push_back(seat);
  }
  if (settings->kavonPlayers.size() != saved.saveData->orderedPlayers.size())
    throw std::runtime_error("A seat is missing.");

  KavonMatch fresh;
  fresh.Configure(settings);
  fresh.SetupMatch();
  OrderedMap<std::string, int> missing;
  count(fresh.WholeState()->GetState()->entities, 1, missing);
  count(saved.gameState->entities, -1, missing);
  for (const auto& [name, number] : missing) {
    if (number > 0) throw std::runtime_error(fmt::format("An entity \"{}\" is missing.", name));
  }
}

void checkItRebuilds(std::shared_ptr<KavonMatchInitData> saved) {
  KavonMatch match;
  match.Configure(std::move(saved));
  match.SetupMatch();
  if (!match.CurrentPlayer() || !match.playmat->HasAttribute(KavonAttributes::PlayerTurnLocation) ||
      !match.GetPlayerEntity(match.playmat->GetAttributeValue(KavonAttributes::CurrentTurnPlayer))) {
    throw std::runtime_error("It doesn't tell where the game stands.");
  }
}

}  // namespace

void PrepareSaveFolder(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) throw Refusal(fmt::format("Nothing can be saved in {}: {}.", folder.string(), error.message()));
}

void WriteSaveFile(const fs::path& folder, const SaveData& record) {
  JsonWriter writer;
  Json<SaveData>::Write(writer, record);
  try {
    files::Write(folder / (record.GetSaveFileName() + ".json"), writer.View(), files::Durable::No);
  } catch (const fs::filesystem_error& error) {
    throw Refusal(fmt::format("The match can't be saved in {}: {}.", folder.string(), error.code().message()));
  }
}

std::shared_ptr<KavonMatchInitData> ReadSaveFile(const fs::path& file) {
  try {
    const auto record = Make<SaveData>(JSON::Parse<SaveData>(files::Read(file)));
    if (!record->gameID) throw std::runtime_error("It holds no match.");
    const std::shared_ptr<KavonMatchInitData> settings = GetSavedGameMatchInitData(record);
    checkNothingIsMissing(*settings);
    checkItRebuilds(settings);
    return settings;
  } catch (const Refusal&) {
    throw;
  } catch (const fs::filesystem_error& error) {
    throw Refusal(fmt::format("{} can't be read: {}.", file.string(), error.code().message()));
  } catch (const std::exception& fault) {
    throw Refusal(fmt::format("{} is damaged, or no saved match. {}", file.string(), fault.what()));
  }
}

}  // namespace client::terminal
