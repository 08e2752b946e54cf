#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "client/core/data/data_provider.h"
#include "client/core/data/versioned_map.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/json/class_info.h"

namespace foundation {
struct SerializedEntity;
}

namespace client::ui {

// The client's copy of the entities of a match. It is built from the first state, and then each message changes it. A
// game derives its own tree, which gives the nodes their data components.
//
// Calls that would corrupt the tree throw, and change nothing. Less serious errors are only logged, for example when
// ModifyAttribute() is called for an unknown entity.
class Entities {
 public:
  Entities() = default;
  Entities(const Entities&) = delete;
  Entities& operator=(const Entities&) = delete;
  virtual ~Entities();

  // The top of the tree.
  EntityComponent* Playmat() const { return playmat; }
  const VersionedMap<EntityID, EntityComponent*>& All() const { return all; }
  // Returns nullptr if no entity in the tree has this id.
  EntityComponent* Find(EntityID id) const;
  // Like Find(), but throws if there is no such entity.
  EntityComponent& operator[](EntityID id) const;

  // Adds an entity. Introduce() sets its name and attributes. If `parentID` is empty, it has no parent. An entity that
  // is already in the tree is moved instead, and keeps its owner.
  EntityComponent& Add(EntityID id, AccountID owner, EntityID parentID, std::optional<int> positionInParent = {});
  // Adds an entity that the rules don't know, to stand for something in a prompt or a log. The caller must remove it.
  EntityComponent& AddTemporary(AccountID owner);
  EntityComponent& Introduce(EntityID id, std::string entityName, const ReadOnlyAttributes& attributes);
  // Also removes everything below the entity. Does nothing for an unknown id.
  void Remove(EntityID id);
  // Replaces an entity, which must have a parent, by a new one with its attributes and children.
  void MapEntityID(EntityID oldID, EntityID newID);

  void ModifyAttribute(EntityID id, const IAttribute& attribute);
  void RemoveAttribute(EntityID id, const IAttributeDefinition& definition);
  void ResetAttributes(EntityID id);

  // These return nullptr if there is no such entity.
  virtual EntityComponent* GetPlayerByIndex(int playerIndex) const = 0;
  virtual EntityComponent* GetPlayerPile(int playerIndex, std::string_view pile) const = 0;
  virtual EntityComponent* GetPlaymatPile(std::string_view pile) const = 0;

 protected:
  // Adds the entity and everything below it to the tree. If an entity's name and attributes are known, also calls
  // Introduce() with them. Called by the constructor of a game's tree. The first entity becomes the playmat.
  void initialize(const SerializedEntity& entity);
  // Like initialize(const SerializedEntity&), but copies a node of another tree in its current state.
  void initialize(const EntityComponent& other);

  // Called before a new node is put into the tree. Adds the first data components to the node.
  virtual void createEntity(EntityComponent& /*entity*/, EntityComponent* /*parent*/) {}
  // Called after a new node was put into the tree.
  virtual void add(EntityComponent& /*entity*/) {}
  // Called at the end of Introduce(), so that a game's tree can use the entity's name and attributes.
  virtual void introduce(EntityComponent& /*entity*/) {}
  bool isTemporary(const EntityComponent& entity) const { return temporary.contains(entity.ID()); }

 private:
  void forget(EntityComponent& entity);

  VersionedMap<EntityID, EntityComponent*> all;
  EntityComponent* playmat = nullptr;
  // Removed entities are kept as well, because views show them for a while longer.
  std::vector<DataCompositionPtr> compositions;
  std::unordered_set<EntityID> temporary;
  // Temporary entities that were removed, each with the time of its removal. There are many, so they are destroyed some
  // seconds later, once no view shows them.
  std::vector<std::pair<double, DataCompositionPtr>> dismissed;
};

// The service that holds the entity tree of the running match.
class EntitiesProvider : public DataProvider {
 public:
  // Throws if the loaded scenes have no EntitiesProvider.
  static EntitiesProvider& Find();

  void Initialize(std::shared_ptr<ui::Entities> tree);
  void Clear();
  // Throws while it is not initialized.
  ui::Entities& Entities() const;

  RECORD(EntitiesProvider);

 private:
  std::shared_ptr<ui::Entities> entities;
};

}  // namespace client::ui
