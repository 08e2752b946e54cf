#include "framework/menus/service/server_words.h"

#include <memory>
#include <string_view>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/account/achievements.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/line/game_server.h"
#include "runtime/log.h"

namespace framework::menus {
namespace {

constexpr std::string_view telling = "card ", forgetting = "forget card ";

ArchetypeDB& knownCards() { return Finder::FindOrThrow<DroskArchetypesSource>().Database(); }

void askForQuests() {
  auto& server = Finder::FindOrThrow<GameServer>();
  if (!server.Initialized()) return LogInfo("There is no session with the game server.");
  server.Write(std::make_shared<GetDailyQuests>());
}

void tellOfCard(const ArchetypeID& id) {
  const ArchetypePtr card = knownCards().TryGetArchetype(id);
  LogInfo(card ? JSON::ToJSON(card->Attributes()) : "No such card is known.");
}

void forgetCard(const ArchetypeID& id) {
  if (!knownCards().DoesArchetypeIDExist(id)) return LogInfo("No such card is known.");
  knownCards().DeleteArchetypes({id});
  knownCards().Clear();
}

}  // namespace

bool ServerWords::Run(const std::string& word) {
  if (word == "quests")
    askForQuests();
  else if (word.starts_with(telling))
    tellOfCard(ArchetypeID(word.substr(telling.size())));
  else if (word.starts_with(forgetting))
    forgetCard(ArchetypeID(word.substr(forgetting.size())));
  else
    return false;
  return true;
}

}  // namespace framework::menus
