#pragma once

namespace standin {

class GameServer;

// Makes the server keep each user's settings, and award two achievements for changing them.
void KeepAccounts(GameServer& server);

}  // namespace standin
