#pragma once

namespace standin {

class GameServer;

// Settings, and the sample of two achievements that everybody has.
void KeepAccounts(GameServer& server);

}  // namespace standin
