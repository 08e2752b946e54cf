#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/entities/entities.h"
#include "game/enums.h"
#include "runtime/event.h"

namespace client::match {

// The ID of the original entity. A temporary copy that can be chosen stores it in an IDComponent, and has an EntityID
// of its own.
using ReferencedEntityID = ID<struct ReferencedEntityIDKind>;

// The client's entity tree for this game. An entity gets the data components of its kind (entity_data.cpp has the
// table) when it is first introduced. Lookups return null for what doesn't exist.
class KavonEntities : public Entities {
 public:
  // `localAccount` is the user of an online match. If it is empty, the match is shown for the person whose turn it is.
  // If it is no person's turn, the match is shown for the first person.
  explicit KavonEntities(const SerializedEntity& playmat, AccountID localAccount = {});

  // Raised for each player while the tree is being built, with the index of the seat.
  static inline Event<int, EntityComponent&> PlayerCreated;

  // In the order of the seats.
  const std::vector<EntityComponent*>& AllPlayers() const { return allPlayers; }
  EntityComponent* GetPlayerByIndex(int playerIndex) const override;
  EntityComponent* GetPlayerByFaction(Factions faction) const;
  EntityComponent* GetPlayerByAccount(AccountID account) const;

  EntityComponent* GetPlayerPile(int playerIndex, std::string_view pile) const override;
  EntityComponent* GetPlayerPile(Factions faction, std::string_view pile) const;
  // Returns the playmat's pile with this name. If the playmat has none, returns the board's.
  EntityComponent* GetPlaymatPile(std::string_view pile) const override;

  EntityComponent* Board() const { return board; }
  const std::vector<EntityComponent*>& Clearings() const { return clearings; }
  const std::vector<EntityComponent*>& Forests() const { return forests; }
  EntityComponent* SelectionFilters() const { return selectionFilters; }
  // An entity that stands for the camera, for effects that appear there. The rules don't know it.
  EntityComponent* Camera() const { return camera; }

  // The player for whom this client shows the match. If the ID is empty, GetActiveLocalPlayer() returns the player of
  // the first seat.
  AccountID GetActiveLocalPlayerID() const;
  EntityComponent* GetActiveLocalPlayer() const;
  void SetActiveLocalPlayer(AccountID account);

  // Creates an entity that exists only in the client, without a parent. Its KavonEntityFlags are set by Classify(). The
  // caller must remove it.
  EntityComponent& CreateTemporaryEntity(std::string entityName, const ReadOnlyAttributes& attributes = {},
                                         AccountID owner = {});
  // Creates a copy with the attributes and the owner of `other`. RealID() of the copy returns the ID of `other`.
  EntityComponent& CreateTemporaryEntity(std::string entityName, const EntityComponent& other);

 private:
  void createEntity(EntityComponent& entity, EntityComponent* parent) override;
  void introduce(EntityComponent& entity) override;
  void seat(EntityComponent& player);
  AccountID firstToHoldTheDevice() const;

  std::multimap<int, EntityComponent*> seats;
  std::vector<EntityComponent*> allPlayers;
  std::vector<EntityComponent*> clearings;
  std::vector<EntityComponent*> forests;
  EntityComponent* board = nullptr;
  EntityComponent* selectionFilters = nullptr;
  EntityComponent* camera = nullptr;
};

// For a temporary copy, returns the ID of the entity for which it stands; for any other entity, its own ID.
EntityID RealID(const EntityComponent& entity);

// The service that holds the entities of the running match. It is initialized once the match has arrived.
class KavonEntitiesProvider : public EntitiesProvider {
 public:
  // Throws while it is not initialized.
  match::KavonEntities& KavonEntities() const { return dynamic_cast<match::KavonEntities&>(Entities()); }

  RECORD(KavonEntitiesProvider);
};

// The tree of the running match. If there is no match yet, the first throws and the second returns null.
KavonEntities& MatchEntities();
KavonEntities* TryMatchEntities();

}  // namespace client::match
