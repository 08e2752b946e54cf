#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/actions/action.h"
#include "foundation/attributes/attribute.h"
#include "foundation/attributes/object_attributes.h"
#include "game/match/presentation_names.h"

namespace engine {
class PlayerEntity;
}

// What the rules show besides the changes themselves. The names of effects are in presentation_names.h.
namespace game {

class KavonMatch;
class KavonPlayerEntity;

// Shows an effect at a node, a piece or a player. Attributes say more about it:
//
//   co_yield PlayFXAt(FXNames::WarTax, player, ObjectAttributes().Has(KavonAttributes::VictoryPoints, left));
ActionPtr PlayFXAt(std::string fxName, Entity& place, const ObjectAttributes& attributes = ObjectAttributes());

// Shows an effect in the scene of the battle, at one of its players; with the number of hits, where it stands for some.
ActionPtr PlayBattleFXAt(std::string fxName, KavonPlayerEntity& player, std::optional<int> hits = {});

// Shows an entity to the players: a card that is played, an item that is repaired. That may be a sequence of its own,
// and in one the entity may seem to come from a player.
ActionPtr PresentEntity(Entity& entity, std::string sequenceName = {}, const Entity* sourcePlayer = nullptr);

struct CameraOptions {
  std::string flavor;                         // tells the client what the move is for
  PlayerEntity* suppressForPlayer = nullptr;  // whose camera stays: mostly who has just chosen the place
  PlayerEntity* sendToOnePlayer = nullptr;
  bool recordPosition = false;  // the client remembers where the camera was
};
// Looks at a place: `co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});`
ActionPtr MoveCameraTo(Entity& place, CameraOptions options = {});

// Shows a player's hand to another one. The prompt is a key.
ActionPtr ShowHand(KavonPlayerEntity& playersHandToShow, PlayerEntity& toPlayer, std::string_view prompt = {});

// Sets a truth value of the entity that its context is aimed at. Undone, it leaves the opposite.
class SetBoolAction : public Action {
 public:
  SetBoolAction(const BoolKey& attribute, bool value, Match& match)
      : Action(match), attribute(attribute), value(value) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context context) override;

  const BoolKey& attribute;
  bool value;
};

}  // namespace game
