#pragma once

#include <optional>

#include "client/match/online/pbm_host.h"

// Drafts of turns in games that are played by mail. They were begun on this device, and the service doesn't know them
// yet. They are kept in files, so they survive if the program is killed.

namespace client::match {

// Saves `game`, and returns whether that worked. `game` must have the current state, but still the `lastMove` that the
// game service sent. If the service sends another one later, FindDraft() knows that the game has gone on elsewhere.
bool KeepDraft(AccountID user, const ActiveGameState& game);

// Returns the draft of the turn, or nullopt if there is none or its file is damaged. If the game has gone on elsewhere
// since, deletes the draft and returns nullopt. Throws if the file can't be opened. The draft is kept then, because a
// later attempt may succeed.
std::optional<ActiveGameState> FindDraft(AccountID user, const ActiveGameState& handedOut);

void DeleteDraft(AccountID user, GameID game);

}  // namespace client::match
