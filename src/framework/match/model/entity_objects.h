#pragma once

#include <string>

#include "client/ui/entities/entities.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"

// Components that bind an object of a scene file to one entity of the match, such as a player or a pile. The
// SubscriptionProvider on the same object gets the entity's data once the match has arrived.

namespace framework::match {

// Provides an entity tree of its own. The EntityObjects below this component look up their entities there, and not in
// the tree of the match.
class IEntitiesProvider {
 public:
  virtual ~IEntitiesProvider() = default;
  // Returns nullptr until the tree exists.
  virtual const Entities* Tree() const = 0;
};

class EntityObject : public Component {
 protected:
  virtual EntityComponent* getEntity(const Entities& entities) const = 0;

 private:
  void onStart() override { Start(publish()); }
  Steps<Wait> publish();
};

class PlayerObject final : public EntityObject {
 public:
  int PlayerIndex = -1;

  RECORD(PlayerObject);

 private:
  EntityComponent* getEntity(const Entities& entities) const override;
};

class PlayerPileObject final : public EntityObject {
 public:
  int PlayerIndex = -1;
  std::string PileName;

  RECORD(PlayerPileObject);

 private:
  EntityComponent* getEntity(const Entities& entities) const override;
};

class PlaymatObject final : public EntityObject {
 public:
  RECORD(PlaymatObject);

 private:
  EntityComponent* getEntity(const Entities& entities) const override;
};

class PlaymatPileObject final : public EntityObject {
 public:
  std::string PileName;

  RECORD(PlaymatPileObject);

 private:
  EntityComponent* getEntity(const Entities& entities) const override;
};

}  // namespace framework::match
