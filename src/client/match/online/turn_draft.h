#pragma once

#include <optional>

#include "client/match/online/pbm_host.h"

// A turn by mail that was begun on this device, and that the service doesn't know yet. It is kept in a file, and so
// outlives a program that is killed.

namespace client::match {

// The game as it stands by now, but with the `lastMove` that the service handed out. Answers whether the device has it.
bool KeepDraft(AccountID user, const ActiveGameState& game);

// None where nothing was begun, or where the game has gone on elsewhere since: then the draft is deleted. Throws where
// it can't be opened, which may pass.
std::optional<ActiveGameState> FindDraft(AccountID user, const ActiveGameState& handedOut);

void DeleteDraft(AccountID user, GameID game);

}  // namespace client::match
