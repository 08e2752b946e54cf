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

// Holds the client's tree against the rules' after every sequence: entities, their places and their attributes. The
// rules run ahead, so their tree is noted as each sequence leaves them. Make one before the match starts; it is good
// for one match.
class TreeWatcher {
 public:
  TreeWatcher();
  // Compares once, with rules that run elsewhere and that the client has caught up with.
  static std::vector<std::string> DifferencesFrom(KavonMatch& rules);
  static std::vector<std::string> DifferencesFrom(const SerializedEntity& playmat);

  int SequencesCompared() const { return compared; }
  // Each kind of difference once, with the sequence after which it was first seen.
  const std::vector<std::string>& Differences() const { return differences; }

 private:
  // What two sets of attributes were when they were last compared.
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
