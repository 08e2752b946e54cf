#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "client/ui/entities/entities.h"
#include "framework/match/match.h"

namespace framework::match {

// Adds to new entities the data components that some views need; this base class adds none. The attributes of a new
// entity have no values yet, so give the components references to the attributes instead of values.
class ISimpleEntityConfigurator {
 public:
  virtual ~ISimpleEntityConfigurator() = default;
  virtual void ConfigurePlaymat(EntityComponent&) {}
  virtual void ConfigurePlayer(EntityComponent&, int /*playerIndex*/) {}
  virtual void ConfigureEntity(EntityComponent&) {}
};

// An entity tree for any board game: it finds players by the accounts in their seats, and piles by their names.
class SimpleEntities final : public Entities {
 public:
  using Configurator = std::shared_ptr<ISimpleEntityConfigurator>;

  // The accounts are in the order of the seats.
  SimpleEntities(std::vector<AccountID> playerAccounts, const SerializedEntity& playmat,
                 Configurator configurator = std::make_shared<ISimpleEntityConfigurator>());
  // Copies another tree as it is now, and doesn't follow its later changes.
  SimpleEntities(std::vector<AccountID> playerAccounts, const Entities& other, Configurator configurator);

  EntityComponent* GetPlayerByIndex(int playerIndex) const override;
  // Returns -1 for an account without a seat.
  int GetPlayerIndexForAccountID(AccountID account) const;
  EntityComponent* GetPlayerPile(int playerIndex, std::string_view pile) const override;
  EntityComponent* GetPlaymatPile(std::string_view pile) const override;

 private:
  void createEntity(EntityComponent& entity, EntityComponent* parent) override;
  void introduce(EntityComponent& entity) override;

  const std::vector<AccountID> playerAccounts;
  std::vector<EntityComponent*> players;
  const Configurator configurator;
};

}  // namespace framework::match
