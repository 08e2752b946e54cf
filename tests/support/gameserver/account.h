#pragma once

namespace standin {

class GameServer;

// Everybody's settings, and two achievements that one gets for changing them.
void KeepAccounts(GameServer& server);

}  // namespace standin
