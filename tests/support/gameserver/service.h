#pragma once

namespace standin {

class GameServer;
class Service;

// A message of the day, and some texts in English that are newer than the program.
void TellNews(GameServer& server);

// Has the game server tell what the others keep for its users: their notices, and how they wait for a match.
void TellOfService(GameServer& server, Service& service);

}  // namespace standin
