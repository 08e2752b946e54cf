/*
 * Turns a saved record into the settings of a match that continues from it. Two checks run before
 * anything is written, so a record that fails them leaves `settings` as it was. After that the
 * saved state is read, and its options are laid over those that `settings` already has.
 */
#include "game/match/saved_game.h"

#include <algorithm>
#include <stdexcept>

#include "engine/match/save_data.h"
#include "game/setup/game_options.h"

namespace game {
namespace {

// Returns the settings for a player's seat. Everything else that the seat was started with is part of the saved state.
std::shared_ptr<KavonPlayerMatchInitData> seatOf(const PlayerInfoSaveData& player) {
  if (player.isHuman) return std::make_shared<KavonPlayerMatchInitData>(player.screenName, player.accountID);
  return std::make_shared<KavonPlayerMatchInitData>(player.aiLevel, player.accountID);
}

}  // namespace

std::shared_ptr<KavonMatchInitData> GetSavedGameMatchInitData(std::shared_ptr<SaveData> record,
                                                              std::shared_ptr<KavonMatchInitData> settings) {
  if (!record->currentState) throw std::invalid_argument("The saved game has no state");
  if (!std::ranges::count(record->orderedPlayers, record->activePlayer, &PlayerInfoSaveData::accountID)) {
    throw std::invalid_argument("It is nobody's turn in the saved game");
  }

  settings->gameID = record->gameID;
  settings->gameState = record->currentState.Read();
  settings->currentTurnPlayer = record->activePlayer;
  settings->createdAt = record->createdAt;
  if (settings->kavonPlayers.empty()) {
    std::ranges::transform(record->orderedPlayers, std::back_inserter(settings->kavonPlayers), seatOf);
  }
  // A saved option replaces one with the same key, and the record's match type then replaces any
  // GameType from either source.
  for (const auto& [key, value] : settings->gameState->gameOptions) settings->options[key] = value;
  settings->options[TCGameOptions::GameType] = record->matchType;
  // This lookup comes after the merge, so a saved map choice wins. Without the option, `chosenMap`
  // stays unchanged.
  if (const std::string* map = settings->options.Find(KavonGameOptions::ChosenMap)) {
    settings->chosenMap = *map == "Winter" ? MapLayout::Winter : MapLayout::Fall;
  }
  // The move empties `record`, so it must follow the last read from it.
  settings->saveData = std::move(record);
  return settings;
}

}  // namespace game
