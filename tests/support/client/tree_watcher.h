#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/match/match.h"
#include "foundation/messages/match_state.h"
#include "runtime/event.h"

namespace game {
class KavonMatch;
}
namespace client::ui {
class EntityComponent;
}

namespace client::match {

// Compares the client's tree with that of the rules after every sequence that the client plays: entities, their places
// and their attributes. By then, the rules are often several sequences further, so the watcher copies their tree at the
// end of each sequence. Create one watcher for each match, before it starts.
class TreeWatcher {
 public:
  TreeWatcher();
  // Compares the client's tree once with that of rules that run elsewhere. The client must have played all messages of
  // these rules.
  static std::vector<std::string> DifferencesFrom(KavonMatch& rules);
  static std::vector<std::string> DifferencesFrom(const SerializedEntity& playmat);

  int SequencesCompared() const { return compared; }
  // Returns each kind of difference once, with the sequence after which it was first seen.
  const std::vector<std::string>& Differences() const { return differences; }

 private:
  // The attributes of one entity in both trees when they were last compared.
  struct Compared {
    std::shared_ptr<const ReadOnlyAttributes> rules;
    std::uint64_t clientVersion = 0;
  };

  void hear(const IGameMessage& message);
  void compare(const SerializedEntity& rules);
  void compareChildren(const SerializedEntity& rules, const EntityComponent& client);
  void compareAttributes(const SerializedEntity& rules, const EntityComponent& client);
  void differ(const SerializedEntity& entity, const std::string& how, const std::string& details = {});

  Subscription hearing;
  Subscription watching;
  int depth = 0;
  std::deque<SerializedEntity> told;
  std::unordered_map<EntityID, Compared> known;
  std::string sequenceName;
  int compared = 0;
  std::set<std::string> kinds;
  std::vector<std::string> differences;
};

}  // namespace client::match
