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

// A script is written before there is a match. It is made of functions that look at the match when their time comes.
namespace tutorials {

// Where a script plays, and for whom.
struct Stage {
  KavonMatch& match;
  KavonPlayerEntity& learner;
  bool isPrivate = false;  // steps go to the learner alone, not to everybody
};

// One thing that happens: a step that is shown (steps.h), or a change of the game (directions.h, objectives.h). It is
// called at the moment when it is to happen, and may answer none.
using Beat = std::function<ActionPtr(const Stage&)>;

// One after the other.
ActionPtr Perform(std::vector<Beat> beats, const Stage& stage);

// ---- What a beat is about

// Finds an entity, or none.
using Subject = std::function<Entity*(const Stage&)>;

Entity* Learner(const Stage& stage);
Entity* Playmat(const Stage& stage);
Entity* Board(const Stage& stage);
Subject Seat(Factions faction);
// A clearing or a forest.
Subject Node(int index);
// The first such card that the learner holds.
Subject HandCard(ArchetypeID card);
// The first child of that name: `Within(Learner, EntityNames::MoveDecree)`.
Subject Within(Subject parent, const char* name);

// For a beat that can't do without: throws where there is none.
Entity& Require(const Subject& subject, const Stage& stage);

}  // namespace tutorials
