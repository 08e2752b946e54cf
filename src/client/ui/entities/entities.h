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

// The client's mirror of the entities of a match: built from the first state, then changed message by message. A game
// derives its own tree, which gives the nodes their data components.
//
// What would corrupt the tree is thrown and changes nothing; what only loses one change is logged.
class Entities {
 public:
  Entities() = default;
  Entities(const Entities&) = delete;
  Entities& operator=(const Entities&) = delete;
  virtual ~Entities();

  // The top of the tree.
  EntityComponent* Playmat() const { return playmat; }
  const VersionedMap<EntityID, EntityComponent*>& All() const { return all; }
  // None for an id that is not in the tree.
  EntityComponent* Find(EntityID id) const;
  // Throws for such an id.
  EntityComponent& operator[](EntityID id) const;

  // Adds an entity that is not introduced yet, without a parent where that id is none. One that is there already is
  // moved, and keeps its owner.
  EntityComponent& Add(EntityID id, AccountID owner, EntityID parentID, std::optional<int> positionInParent = {});
  // Adds one that the rules don't know: it stands for something in a prompt or a log. Whoever makes one removes it.
  EntityComponent& AddTemporary(AccountID owner);
  EntityComponent& Introduce(EntityID id, std::string entityName, const ReadOnlyAttributes& attributes);
  // With all that is below it. An unknown id is passed over.
  void Remove(EntityID id);
  // Puts a new entity in the place of one that is not the top, with its attributes and children.
  void MapEntityID(EntityID oldID, EntityID newID);

  void ModifyAttribute(EntityID id, const IAttribute& attribute);
  void RemoveAttribute(EntityID id, const IAttributeDefinition& definition);
  void ResetAttributes(EntityID id);

  // None where there is no such entity.
  virtual EntityComponent* GetPlayerByIndex(int playerIndex) const = 0;
  virtual EntityComponent* GetPlayerPile(int playerIndex, std::string_view pile) const = 0;
  virtual EntityComponent* GetPlaymatPile(std::string_view pile) const = 0;

 protected:
  // For the constructor of a game's tree: adds and introduces the entity and all below it. The first is the playmat.
  void initialize(const SerializedEntity& entity);
  // The same for a node of another tree as it is now, with all below it.
  void initialize(const EntityComponent& other);

  // Gives a new node its first data components. It is not in the tree yet.
  virtual void createEntity(EntityComponent& /*entity*/, EntityComponent* /*parent*/) {}
  // After a new node was put into the tree.
  virtual void add(EntityComponent& /*entity*/) {}
  // After each introduction.
  virtual void introduce(EntityComponent& /*entity*/) {}
  bool isTemporary(const EntityComponent& entity) const { return temporary.contains(entity.ID()); }

 private:
  void forget(EntityComponent& entity);

  VersionedMap<EntityID, EntityComponent*> all;
  EntityComponent* playmat = nullptr;
  // Of removed entities too: views show them for a while longer.
  std::vector<DataCompositionPtr> compositions;
  std::unordered_set<EntityID> temporary;
  // Temporary ones that were removed: there are many, and they go some seconds later, when nobody shows them.
  std::vector<std::pair<double, DataCompositionPtr>> dismissed;
};

// The service that holds the tree of the running match.
class EntitiesProvider : public DataProvider {
 public:
  // Throws where the scenes have none.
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
