/*
 * Builds one action that hands an event to the match's event reactor and one that appends to a
 * player's list of reactions. The factory functions only wrap their arguments; the reactor is
 * called and the list is read when the action runs.
 */
#include "engine/actions/events.h"

#include <utility>

#include "engine/actions/change_attribute.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"

namespace engine {
namespace {

class FiredEvent : public Action {
 public:
  FiredEvent(std::string event, Match& match) : Action(match), event(std::move(event)) {}

  std::string ToString() const override { return "FireEvent " + event; }

 private:
  Steps<ActionPtr> execute() override { co_yield match.eventReactor.FireEvent(event, *context); }

  std::string event;
};

class AddedReaction : public Action {
 public:
  AddedReaction(PlayerEntity& player, OpponentReaction reaction)
      : Action(player.match), player(player), reaction(std::move(reaction)) {}

 private:
  Steps<ActionPtr> execute() override {
    // This is a copy, empty if the player has no such attribute. The player's own list changes
    // only through the yielded ChangeAttribute.
    std::vector<OpponentReaction> reactions = player.GetAttributeValue(TCAttributes::Reactions, {});
    reactions.push_back(reaction);
    co_yield ChangeAttribute(player, TCAttributes::Reactions, std::move(reactions));
  }

  PlayerEntity& player;
  OpponentReaction reaction;
};

}  // namespace

ActionPtr FireEvent(std::string event, Match& match) { return Make<FiredEvent>(std::move(event), match); }

ActionPtr AddReaction(PlayerEntity& player, OpponentReaction reaction) {
  return Make<AddedReaction>(player, std::move(reaction));
}

}  // namespace engine
