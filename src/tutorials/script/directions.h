#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "engine/actions/change_attribute.h"
#include "tutorials/script/stage.h"

// The beats by which a lesson narrows the game, widens it again, and arranges what its texts speak of.
namespace tutorials {

using Names = std::vector<std::string>;

// Parts of a player's screen; see TutorialConstants. Showing undoes any number of hidings.
Beat HideVisualElements(Subject player, Names elements);
Beat ShowVisualElements(Subject player, Names elements);

// What the rules and the client leave out while it is named. Enabling undoes any number of disablings.
//
//   of the playmat   Tooltips
//   of any player    PlayerTurn, InitialDraw, Undo, and CannotAttack_ with the number of a faction
//   of Ostrel Bryx   Craft, Draw, BuildWorkshop, BuildSawmill, BuildRecruiter, FieldHospital
//   of the Skerra    Draw, Turmoil
//   of the cult      SetOutcast, SetInitialOutcast
//
// Any other name is a mere note, which the lesson's filters can ask for.
Beat Disable(Subject whose, Names actions);
Beat Reenable(Subject whose, Names actions);

// From the first of these on, the learner is offered only the abilities that they have named.
Beat Offer(std::vector<AbilityID> abilities);

// Nothing that has happened so far can be taken back.
ActionPtr ForgetUndo(const Stage& stage);

// The player's die in the next battle, and in that one only.
Beat FixRoll(Subject player, int roll);

// A flavor tells the client how to look. It comes back to a view that it is told to keep.
Beat Camera(Subject place, std::string flavor = {});
Beat CameraKept(Subject place, std::string flavor = {});

template <class V>
Beat Set(Subject whose, const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
  return [=, &attribute](const Stage& stage) { return ChangeAttribute(Require(whose, stage), attribute, value); };
}

}  // namespace tutorials
