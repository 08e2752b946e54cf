#pragma once

namespace standin {

class Accounts;
class GameServer;

// Adds a leaderboard of many strangers, on which the user who asks for it has rank 25.
void KeepRankings(GameServer& server, Accounts& accounts);

}  // namespace standin
