#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "client/ui/entities/entities.h"
#include "framework/match/match.h"

namespace framework::match {

// Gives new entities the data components that somebody's views need: of itself, none. Their attributes have no values
// yet, and show them when they come.
class ISimpleEntityConfigurator {
 public:
  virtual ~ISimpleEntityConfigurator() = default;
  virtual void ConfigurePlaymat(EntityComponent&) {}
  virtual void ConfigurePlayer(EntityComponent&, int /*playerIndex*/) {}
  virtual void ConfigureEntity(EntityComponent&) {}
};

// The tree of any board game: it knows the seats by their accounts, and piles by their names.
class SimpleEntities final : public Entities {
 public:
  using Configurator = std::shared_ptr<ISimpleEntityConfigurator>;

  // The accounts are in the order of the seats.
  SimpleEntities(std::vector<AccountID> playerAccounts, const SerializedEntity& playmat,
                 Configurator configurator = std::make_shared<ISimpleEntityConfigurator>());
  // As another tree is now: it doesn't change with that.
  SimpleEntities(std::vector<AccountID> playerAccounts, const Entities& other, Configurator configurator);

  EntityComponent* GetPlayerByIndex(int playerIndex) const override;
  // -1 for whoever has no seat.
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
