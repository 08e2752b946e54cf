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

// What the rules show to the players in addition to changes of the game, such as effects and camera movements. The
// names of common effects are in presentation_names.h.
namespace game {

class KavonMatch;
class KavonPlayerEntity;

// Shows an effect at a node, a piece, a card or a player. Attributes say more about it:
//
//   co_yield PlayFXAt(FXNames::WarTax, player, ObjectAttributes().Has(KavonAttributes::VictoryPoints, left));
ActionPtr PlayFXAt(std::string fxName, Entity& place, const ObjectAttributes& attributes = ObjectAttributes());

// Shows an effect in the battle scene, at one of its players. If `hits` is given, the effect shows this number.
ActionPtr PlayBattleFXAt(std::string fxName, KavonPlayerEntity& player, std::optional<int> hits = {});

// Shows an entity to the players, such as a card that is played or an item that is repaired. If `sequenceName` is
// given, this is shown as a separate event with that name. Then `sourcePlayer` can also be given, and the entity seems
// to come from there.
ActionPtr PresentEntity(Entity& entity, std::string sequenceName = {}, const Entity* sourcePlayer = nullptr);

struct CameraOptions {
  std::string flavor;  // tells the client what the move is for
  // This player's camera doesn't move, usually because the player has just chosen the place.
  PlayerEntity* suppressForPlayer = nullptr;
  PlayerEntity* sendToOnePlayer = nullptr;
  bool recordPosition = false;  // the client can return to this position later
};
// Moves the players' cameras to a place: `co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});`
ActionPtr MoveCameraTo(Entity& place, CameraOptions options = {});

// Shows a player's hand to another player. `prompt` is the localization key of a text that is shown with the hand.
ActionPtr ShowHand(KavonPlayerEntity& playersHandToShow, PlayerEntity& toPlayer, std::string_view prompt = {});

// Sets a boolean attribute of `context->Target()`. Undoing this sets the opposite value, whatever the attribute was
// before.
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
