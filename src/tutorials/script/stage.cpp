/*
 * Joins beats into a single action and finds the entities that they are about. Subjects search the
 * match when they are called and report a miss as nullptr, which Require() turns into an exception
 * for callers that can't go on without the entity.
 */
#include "tutorials/script/stage.h"

#include <algorithm>
#include <stdexcept>

#include "engine/actions/decorators.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace tutorials {

ActionPtr Perform(std::vector<Beat> beats, const Stage& stage) {
  // The captures of a coroutine lambda live in the lambda object, not in the coroutine's frame, so
  // that object has to outlive the steps it creates.
  const auto performance = [beats = std::move(beats), stage]() -> Steps<ActionPtr> {
    for (const Beat& beat : beats) {
      // A beat is called only when its turn comes, so it can react to what earlier beats have
      // changed.
      if (const ActionPtr action = beat(stage)) co_yield action;
    }
  };
  return AsAction(performance, stage.match);
}

Entity* Learner(const Stage& stage) { return &stage.learner; }
Entity* Playmat(const Stage& stage) { return stage.match.playmat; }
Entity* Board(const Stage& stage) { return stage.match.playmat->board; }

Subject Seat(Factions faction) {
  return [faction](const Stage& stage) { return stage.match.GetPlayerForFaction(faction); };
}

Subject Node(int index) {
  return [index](const Stage& stage) { return stage.match.playmat->board->GetEntityWithIndex(index); };
}

Subject HandCard(ArchetypeID card) {
  return [card](const Stage& stage) {
    const std::vector<Entity*>& hand = stage.learner.hand->Children();
    const auto found = std::ranges::find(hand, card, [](const Entity* held) { return ArchID(*held); });
    return found == hand.end() ? nullptr : *found;
  };
}

Subject Within(Subject parent, const char* name) {
  // Only a missing parent throws here. `name` is kept as a pointer, so its characters must live as
  // long as the subject.
  return [parent = std::move(parent), name](const Stage& stage) { return Require(parent, stage).GetChild(name); };
}

Entity& Require(const Subject& subject, const Stage& stage) {
  if (Entity* entity = subject(stage)) return *entity;
  throw std::logic_error("A lesson speaks of something that its match doesn't have");
}

}  // namespace tutorials
