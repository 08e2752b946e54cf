/*
 * Keeps each draft as a JSON file whose path is made from the user and the game, so two users of
 * one device never share a draft. KeepDraft() reports failure through its result, while
 * FindDraft() also decides whether a stored draft still fits the state that was handed out.
 */
#include "client/match/online/turn_draft.h"

#include <filesystem>
#include <stdexcept>
#include <string>

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::match {
namespace {

std::filesystem::path fileOf(AccountID user, GameID game) {
  return Device::Main().persistentFolder / "turns" / user.ToString() / (game.ToString() + ".json");
}

}  // namespace

bool KeepDraft(AccountID user, const ActiveGameState& game) {
  bool isKept = false;
  CatchAndLog([&] {
    const std::filesystem::path file = fileOf(user, game.gameID);
    std::filesystem::create_directories(file.parent_path());
    files::Write(file, JSON::ToJSON(game), files::Durable::No);
    // Set last, so an exception in any step above leaves it false.
    isKept = true;
  });
  return isKept;
}

std::optional<ActiveGameState> FindDraft(AccountID user, const ActiveGameState& handedOut) {
  ActiveGameState draft;
  const bool isWhole = files::ReadOrSetAside(fileOf(user, handedOut.gameID), [&](const std::string& text) {
    draft = JSON::Parse<ActiveGameState>(text);
    if (!draft.gameState || draft.gameID != handedOut.gameID) throw std::runtime_error("It is incomplete.");
  });
  if (!isWhole) return std::nullopt;
  if (draft.lastMove == handedOut.lastMove) return draft;
  DeleteDraft(user, handedOut.gameID);
  return std::nullopt;
}

void DeleteDraft(AccountID user, GameID game) {
  // Removing a file that doesn't exist isn't an error for std::filesystem, so this may be called
  // without a draft.
  CatchAndLog([&] { std::filesystem::remove(fileOf(user, game)); });
}

}  // namespace client::match
