/*
 * Keeps an entity tree and the active player in step with a match's messages. Initialize() has to
 * come first, as it builds the tree with the generator and reads whose turn it is. Apply() then
 * handles each message by its type, and types without a branch change nothing.
 */
#include "framework/match/model/timeline.h"

#include <stdexcept>
#include <utility>

#include "game/attributes.h"

namespace framework::match {

void TrueTimelineMatchData::Initialize(const SerializedGameState& state) {
  if (Initialized()) return;
  // Takes the generator out of its member, so that whatever it captured is released after this
  // single use.
  entities = std::exchange(entitiesGenerator, {})(state);
  ActivePlayer = entities->Playmat()->GetAttributeValue(KavonAttributes::CurrentTurnPlayer, AccountID());
}

Entities& TrueTimelineMatchData::Tree() const {
  if (!Initialized()) throw std::logic_error("Not Initialized.");
  return *entities;
}

void TrueTimelineMatchData::Apply(const IGameMessage& message) {
  Entities& tree = Tree();
  if (const auto* moved = dynamic_cast<const EntityMoved*>(&message)) {
    EntityComponent* entity = tree.Find(moved->entityID);
    EntityComponent* destination = tree.Find(moved->destinationID);
    // If the tree doesn't know one of the two entities, the move is ignored.
    if (entity && destination) destination->AddChild(*entity);
  } else if (const auto* added = dynamic_cast<const EntityAdded*>(&message)) {
    tree.Add(added->entityID, added->owningPlayerID, added->parentEntityID);
  } else if (const auto* introduced = dynamic_cast<const EntityIntroduced*>(&message)) {
    if (introduced->attributeMap)
      tree.Introduce(introduced->entityID, introduced->entityName, *introduced->attributeMap);
  } else if (const auto* turn = dynamic_cast<const ActivePlayerSet*>(&message)) {
    ActivePlayer = turn->accountID;
  } else if (const auto* change = dynamic_cast<const AttributeModified*>(&message)) {
    // This game announces whose turn it is by an attribute of the playmat.
    if (change->attribute && change->entityID == tree.Playmat()->ID() &&
        change->attribute->Name() == KavonAttributes::CurrentTurnPlayer.Key()) {
      // The tree must change first, because the next line reads the new player from it. Changes to
      // other attributes are not applied to this tree.
      tree.ModifyAttribute(change->entityID, *change->attribute);
      ActivePlayer = tree.Playmat()->GetAttributeValue(KavonAttributes::CurrentTurnPlayer, AccountID());
    }
  }
}

}  // namespace framework::match
