#pragma once

#include <functional>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"
#include "tutorials/tutorials.h"

namespace game {
class KavonMatch;
class KavonPlayerEntity;
}  // namespace game

// A script is written before its match exists. So it consists of functions, which look at the match when they are
// called.
namespace tutorials {

// The match in which a script runs, and its learner.
struct Stage {
  KavonMatch& match;
  KavonPlayerEntity& learner;
  bool isPrivate = false;  // steps go to the learner alone, not to everybody
};

// An element of a script. It shows something (steps.h) or changes the game (directions.h, objectives.h). It is called
// at the moment when this has to happen, and may return nullptr to do nothing.
using Beat = std::function<ActionPtr(const Stage&)>;

// Performs the beats one after the other.
ActionPtr Perform(std::vector<Beat> beats, const Stage& stage);

// ---- Entities that a beat is about

// Finds an entity, or returns nullptr.
using Subject = std::function<Entity*(const Stage&)>;

Entity* Learner(const Stage& stage);
Entity* Playmat(const Stage& stage);
Entity* Board(const Stage& stage);
Subject Seat(Factions faction);
// A clearing or a forest.
Subject Node(int index);
// The first card of this kind in the learner's hand.
Subject HandCard(ArchetypeID card);
// The first child with this name: `Within(Learner, EntityNames::MoveDecree)`.
Subject Within(Subject parent, const char* name);

// Returns the entity that `subject` finds. Throws std::logic_error if it finds none.
Entity& Require(const Subject& subject, const Stage& stage);

}  // namespace tutorials
