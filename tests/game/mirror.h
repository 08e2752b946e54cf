#pragma once

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/match/match.h"
#include "foundation/attributes/attributes.h"
#include "game/game.h"

namespace game {

// The tree of entities that a client can build from nothing but the messages of a match.
class Mirror {
 public:
  void See(const MessagePtr& message);

  // Returns whether this is the tree of the rules, and all messages have made sense: none named an unknown entity,
  // sequences nest, and a battle began once, showed no step twice, and was over before the next.
  testing::AssertionResult Shows(Entity& playmat);

 private:
  struct Node {
    EntityID parent;
    std::vector<EntityID> children;
    std::string name;
    // The entity's attributes when it was introduced, and the texts of those that have changed since.
    std::shared_ptr<const ReadOnlyAttributes> introduced;
    std::map<int, std::string> changed;
    // The attributes of the rules that were compared last; nullptr after a change.
    std::shared_ptr<const ReadOnlyAttributes> agreesWith;
  };

  void take(const SerializedEntity& entity, const EntityID& parent);
  void seeSequence(const std::string& name);
  Node& find(const EntityID& id);
  void leaveParent(const EntityID& id);
  void compare(Entity& entity);
  void compareAttributes(Entity& entity, Node& node);

  std::map<EntityID, Node> nodes;
  std::vector<std::string> openSequences;
  std::set<std::string> battleSteps;  // of the battle in progress
  std::vector<std::string> faults;
};

}  // namespace game
