#pragma once

#include "foundation/ids/typed_id.h"
#include "framework/online/online.h"

namespace framework::online {

using DeckID = ID<struct DeckIDKind>;                        // a deck
using DeckFormatID = ID<struct DeckFormatIDKind>;            // the rules that a deck is checked against
using DraftEntryID = ID<struct DraftEntryIDKind>;            // a player's part in a draft
using GuildID = ID<struct GuildIDKind>;                      // a guild
using TournamentEntryID = ID<struct TournamentEntryIDKind>;  // a player's part in a tournament

}  // namespace framework::online
