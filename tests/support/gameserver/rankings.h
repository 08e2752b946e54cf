#pragma once

namespace standin {

class Accounts;
class GameServer;

// A leaderboard of many strangers, with whoever asks at rank 25.
void KeepRankings(GameServer& server, Accounts& accounts);

}  // namespace standin
