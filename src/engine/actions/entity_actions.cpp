/*
 * Carries out changes to entities and describes them in messages. A change is made directly on the
 * entity, and the message is filled in before the coroutine yields, so it describes the state
 * right after the change. Larger actions reuse smaller ones: DrawCard yields a Move, CreateEntity
 * yields an AddEntity, and the two actions that add to an attribute compute the new value and
 * leave the rest to ChangeAttribute().
 */
#include "engine/actions/entity_actions.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/message_action.h"
#include "engine/entities/archetype.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/match/match_init_data.h"
#include "foundation/messages/match_state.h"

namespace engine {

Steps<ActionPtr> AttributeChange::execute() {
  auto message = Make<AttributeModified>();
  message->entityID = entity().entityID;
  message->attribute = change(entity());
  co_yield Send(isShared() ? CopyOf(message) : message, match);
}

Steps<ActionPtr> AddEntity::execute() {
  Entity& added = entity();
  auto place = Make<EntityAdded>();
  place->entityID = added.entityID;
  if (added.Parent()) place->parentEntityID = added.Parent()->entityID;
  if (added.owningPlayer) place->owningPlayerID = added.owningPlayer->accountID;
  co_yield Send(place, match);

  auto introduction = Make<EntityIntroduced>();
  introduction->entityID = added.entityID;
  introduction->attributeMap = added.SerializeAttributes();
  introduction->entityName = added.name;
  co_yield Send(introduction, match);

  // Goes through a copy, because the list of children may change during a yield. Parents come
  // before their children, so the parent ID in a child's message refers to an entity that has
  // already been announced.
  for (Entity* child : std::vector(added.Children())) co_yield Make<AddEntity>(*child);
}

Steps<ActionPtr> CreateEntity::execute() {
  Entity& created = archetype.Build(match, nullptr, parent);
  // Runs before the announcement, so attributes set here are already part of the introduction.
  if (postCreate) postCreate(created);
  co_yield Make<AddEntity>(created);
}

Steps<ActionPtr> DestroyEntity::execute() {
  Entity& destroyed = entity();
  destroyed.MoveTo(nullptr);
  // `destroyed` is still read below, which relies on the entity outliving its entry in the map.
  match.entities.erase(destroyed.entityID);
  auto message = Make<EntityDestroyed>();
  message->entityID = destroyed.entityID;
  co_yield Send(message, match);
}

Steps<ActionPtr> Move::execute() {
  Entity& moved = entity();
  // Worked out in each run, so the destination can depend on the entity being moved.
  Entity& parent = destination(moved);
  if (positionInParent == End) {
    moved.MoveTo(parent);
  } else {
    moved.MoveTo(parent, positionInParent);
  }
  auto message = Make<EntityMoved>();
  message->entityID = moved.entityID;
  message->destinationID = parent.entityID;
  // Looked up after the move, because End is -1 and not a real index: an entity that joins three
  // others at the end gets position 3.
  message->positionInParent =
      static_cast<int>(std::ranges::find(parent.Children(), &moved) - parent.Children().begin());
  co_yield Send(message, match);
}

Steps<ActionPtr> DrawCard::execute() {
  // Takes whichever card is first at the time of the run. The check is needed because front()
  // requires a list that isn't empty.
  if (!from.Children().empty()) co_yield Make<Move>(*from.Children().front(), to, match);
}

Steps<ActionPtr> ShufflePile::execute() { co_yield pile.Shuffle(); }

Steps<ActionPtr> ModifyAttribute::execute() {
  // The old value is read when the action runs, so changes made one after another add up: 2 with
  // deltas of 3 and -1 becomes 5, then 4. The result isn't limited to a range.
  co_yield ChangeAttribute(entity(), attribute, entity().GetAttributeValue(attribute, 0) + delta);
}

Steps<ActionPtr> AddToIntListAttribute::execute() {
  // Appends to a copy and passes it on as a new value, so that the change is announced like any
  // other: {1, 2} with 5 becomes {1, 2, 5}.
  std::vector<int> list = entity().GetAttributeValue(attribute, {});
  list.push_back(delta);
  co_yield ChangeAttribute(entity(), attribute, std::move(list));
}

std::shared_ptr<SerializedGameState> SerializeGameState::GetState() const {
  auto state = Make<SerializedGameState>();
  state->gameID = match.gameID;
  state->entities = playmat.Serialize();
  state->playerAccounts = playerAccounts;
  // A match without init data leaves the options at their default.
  if (match.matchInitData) state->gameOptions = match.matchInitData->options;
  return state;
}

Steps<ActionPtr> SerializeGameState::execute() { co_yield Send(GetState(), match); }

}  // namespace engine
