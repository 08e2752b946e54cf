#include "client/match/online/turn_draft.h"

#include <filesystem>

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

void KeepDraft(AccountID user, const ActiveGameState& game) {
  CatchAndLog([&] {
    const std::filesystem::path file = fileOf(user, game.gameID);
    std::filesystem::create_directories(file.parent_path());
    files::Write(file, JSON::ToJSON(game), files::Durable::No);
  });
}

std::optional<ActiveGameState> FindDraft(AccountID user, const ActiveGameState& handedOut) {
  const std::filesystem::path file = fileOf(user, handedOut.gameID);
  std::error_code ignored;
  if (!std::filesystem::exists(file, ignored)) return std::nullopt;
  std::optional<ActiveGameState> draft;
  CatchAndLog([&] { draft = JSON::Parse<ActiveGameState>(files::Read(file)); });
  if (draft && draft->gameState && draft->gameID == handedOut.gameID && draft->lastMove == handedOut.lastMove)
    return draft;
  DeleteDraft(user, handedOut.gameID);
  return std::nullopt;
}

void DeleteDraft(AccountID user, GameID game) {
  CatchAndLog([&] { std::filesystem::remove(fileOf(user, game)); });
}

}  // namespace client::match
