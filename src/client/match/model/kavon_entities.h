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

// What a temporary copy stands for: it has an IDComponent of this.
using ReferencedEntityID = ID<struct ReferencedEntityIDKind>;

// The client's tree of this game. An entity gets the data components of its kind (entity_data.cpp has the table) when
// it is first introduced. Every look-up answers none for what isn't there.
class KavonEntities : public Entities {
 public:
  // `localAccount` is whom an online client plays. Without one, the person whose turn it is gets the device, or else
  // the first person.
  explicit KavonEntities(const SerializedEntity& playmat, AccountID localAccount = {});

  // With the seat and its player, while the tree is being built.
  static inline Event<int, EntityComponent&> PlayerCreated;

  // In the order of the seats.
  const std::vector<EntityComponent*>& AllPlayers() const { return allPlayers; }
  EntityComponent* GetPlayerByIndex(int playerIndex) const override;
  EntityComponent* GetPlayerByFaction(Factions faction) const;
  EntityComponent* GetPlayerByAccount(AccountID account) const;

  EntityComponent* GetPlayerPile(int playerIndex, std::string_view pile) const override;
  EntityComponent* GetPlayerPile(Factions faction, std::string_view pile) const;
  // Or that of the board.
  EntityComponent* GetPlaymatPile(std::string_view pile) const override;

  EntityComponent* Board() const { return board; }
  const std::vector<EntityComponent*>& Clearings() const { return clearings; }
  const std::vector<EntityComponent*>& Forests() const { return forests; }
  EntityComponent* SelectionFilters() const { return selectionFilters; }
  // A temporary entity, for effects that stand at the camera.
  EntityComponent* Camera() const { return camera; }

  // Whom this client shows and plays. Where there is nobody, the entity is that of the first seat.
  AccountID GetActiveLocalPlayerID() const;
  EntityComponent* GetActiveLocalPlayer() const;
  void SetActiveLocalPlayer(AccountID account);

  // An entity that the rules don't know, without a parent. Its name gives it a kind like any other. Whoever makes one
  // removes it.
  EntityComponent& CreateTemporaryEntity(std::string entityName, const ReadOnlyAttributes& attributes = {},
                                         AccountID owner = {});
  // With the attributes and the owner of another, to which it refers.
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

// The entity that a temporary copy stands for; of any other, its own identifier.
EntityID RealID(const EntityComponent& entity);

// The service that holds the tree of the running match. It is initialized once the match has arrived.
class KavonEntitiesProvider : public EntitiesProvider {
 public:
  // Throws while it is not initialized.
  match::KavonEntities& KavonEntities() const { return dynamic_cast<match::KavonEntities&>(Entities()); }

  RECORD(KavonEntitiesProvider);
};

// The tree of the running match. The first throws, and the second answers none, where there is no match yet.
KavonEntities& MatchEntities();
KavonEntities* TryMatchEntities();

}  // namespace client::match
