#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/match/moves/kavon_move_context.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/moves/move_commands.h"

namespace client::match {

// Shows in one animation how entities move from one pile to another, or appear in a pile. The entity tree changes just
// before the animation. If the first pile has no view, the entities appear; if the second has none, they vanish.
class KavonMirrelGroupCommand : public MirrelMoveCommand, public ISequenceAttributeHandler {
 public:
  // `startId` is empty if the entities appear in the destination pile without coming from another pile.
  KavonMirrelGroupCommand(EntityID startId, EntityID destId);

  const EntityID startId;
  const EntityID destId;
  // These return null if the pile isn't in the tree.
  EntityComponent* StartingPile() const;
  EntityComponent* DestinationPile() const;

  // Adds an entity to show. `positionInParent` is its position in the destination pile. If this is -1, the entity's
  // position in the entity tree is used.
  void AddToCommand(EntityID entityID, int positionInParent = -1) { units.push_back({entityID, positionInParent}); }
  // Adds the entities of `other`, an earlier group of moves between the same two piles, to this one. `other` must not
  // be played afterwards.
  void TakeOver(const KavonMirrelGroupCommand& other) {
    units.insert(units.begin(), other.units.begin(), other.units.end());
  }
  bool IsMoveFor(EntityID id) const;
  // Returns whether the moves take cards or pieces from a player at this device.
  bool TakesFromPlayer() const;
  std::size_t EntityCount() const { return units.size(); }

  // Keeps `move`, a change of the entity tree, until ApplyMoves().
  void HoldBack(CommandPtr move) { moves.push_back(std::move(move)); }
  // Applies the moves from HoldBack() to the entity tree, each only once. By default, this happens when the group
  // plays.
  void ApplyMoves();
  // Applies the moves, and updates the piles at once, without an animation. Call this instead of playing the group.
  void SkipToEnd();
  // Leaves out entities that are no longer in the destination pile. Needed if the group plays long after ApplyMoves().
  void DropWhatHasMovedOn();

  void HandleAttributes(const std::string& sequenceName, const ReadOnlyAttributes& attributes) override;
  std::string ToString() const override;

 private:
  struct Unit {
    EntityID entity;
    int position;
  };
  using Remap = std::shared_ptr<const OrderedMap<EntityID, EntityID>>;

  Steps<Wait> execute() override;
  bool setsOff(UnitView& view) override;
  void aim(UnitView& view, Flight& flight) override;

  void sound() const;
  void gather(const Unit& unit, EntityComponent& entity);
  UnitView* viewThatMoves(EntityComponent& entity);
  void letVanish();
  SceneObject* anchorFor(const Remap& remap, EntityID entity) const;
  bool emptiesItsStack(const EntityComponent& entity) const;
  KavonMoveContext& move() const { return static_cast<KavonMoveContext&>(*context); }

  std::vector<Unit> units;
  std::vector<CommandPtr> moves;
  // Views that were created in the destination pile, each with the UnitPosition that hides it until it begins to fly.
  std::unordered_map<const UnitView*, UnitPositionPtr> hidden;
  Remap sources;
  Remap destinations;
  std::shared_ptr<const OrderedMap<EntityID, std::string>> sequenceNames;
};

}  // namespace client::match
