#pragma once

namespace standin {

class GameServer;
class Service;

// Adds a message of the day, and some English texts that are newer than those of the program.
void TellNews(GameServer& server);

// Makes the game server pass on what `service` keeps for its users: their notices, their places in queues for a match,
// and their turn-by-turn matches.
void TellOfService(GameServer& server, Service& service);

}  // namespace standin
