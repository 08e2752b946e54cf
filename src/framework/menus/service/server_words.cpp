/*
 * Supplies console words that ask the game server for quests and inspect or clear the known cards.
 * Words() pairs each word with a function that looks up its service when it is called, so the
 * table itself can be built without them.
 */
#include "framework/menus/service/server_words.h"

#include <memory>
#include <string>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/account/achievements.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/line/game_server.h"
#include "runtime/log.h"

namespace framework::menus {
namespace {

ArchetypeDB& knownCards() { return Finder::FindOrThrow<DroskArchetypesSource>().Database(); }

void askForQuests() {
  auto& server = Finder::FindOrThrow<GameServer>();
  // Without a session the request is dropped, not kept for later.
  if (!server.Initialized()) return LogInfo("There is no session with the game server.");
  server.Write(std::make_shared<GetDailyQuests>());
}

void tellOfCard(const ArchetypeID& id) {
  const ArchetypePtr card = knownCards().TryGetArchetype(id);
  LogInfo(card ? JSON::ToJSON(card->Attributes()) : "No such card is known.");
}

// An unknown ID returns early and leaves the database untouched. For a known one, Clear() goes
// beyond the named card, which is why all cards are asked for anew.
void forgetCard(const ArchetypeID& id) {
  if (!knownCards().DoesArchetypeIDExist(id)) return LogInfo("No such card is known.");
  knownCards().DeleteArchetypes({id});
  knownCards().Clear();
}

}  // namespace

std::vector<client::menus::ConsoleWord> ServerWords::Words() {
  using Text = const std::string&;
  return {
      {"quests", "", "has the game server add the day's quests to the user's achievements",
       [](Text) { askForQuests(); }},
      {"card", "ID", "tells what is known of a card", [](Text id) { tellOfCard(ArchetypeID(id)); }},
      {"forget card", "ID", "takes it out of what is known, so that the next session asks for all cards anew",
       [](Text id) { forgetCard(ArchetypeID(id)); }},
  };
}

}  // namespace framework::menus
