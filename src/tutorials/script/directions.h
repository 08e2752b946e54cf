#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "engine/actions/change_attribute.h"
#include "tutorials/script/stage.h"

// Beats are the elements of a lesson's script. The beats in this file restrict the game, lift restrictions, and prepare
// the situations that the texts describe.
namespace tutorials {

using Names = std::vector<std::string>;

// Hide and show the parts of the match's screen that belong to a player. Their names are in TutorialConstants. Showing
// an element once is enough, however often it was hidden.
Beat HideVisualElements(Subject player, Names elements);
Beat ShowVisualElements(Subject player, Names elements);

// Switch off parts of the rules or the client, and switch them on again. Enabling an action once is enough, however
// often it was disabled. The actions, by the entity on which they are disabled:
//
//   the playmat   Tooltips
//   any player    PlayerTurn, InitialDraw, Undo, and CannotAttack_ with the number of a faction
//   Ostrel Bryx   Craft, Draw, BuildWorkshop, BuildSawmill, BuildRecruiter, FieldHospital
//   the Skerra    Draw, Turmoil
//   the cult      SetOutcast, SetInitialOutcast
//
// Any other name has no effect, but the lesson's filters can test for it.
Beat Disable(Subject whose, Names actions);
Beat Reenable(Subject whose, Names actions);

// From the first Offer() on, the learner is offered only abilities that were named in an Offer().
Beat Offer(std::vector<AbilityID> abilities);

// Makes everything that has happened so far final, so that the learner can't undo it.
ActionPtr ForgetUndo(const Stage& stage);

// Determines what the player rolls in the next battle, and in that one only.
Beat FixRoll(Subject player, int roll);

// Moves the camera to a place. `flavor` selects one of the client's views of it. After CameraKept(), the client
// remembers the view, and can return to it later.
Beat Camera(Subject place, std::string flavor = {});
Beat CameraKept(Subject place, std::string flavor = {});

template <class V>
Beat Set(Subject whose, const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
  return [=, &attribute](const Stage& stage) { return ChangeAttribute(Require(whose, stage), attribute, value); };
}

}  // namespace tutorials
