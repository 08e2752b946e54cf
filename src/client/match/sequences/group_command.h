#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/match/moves/kavon_move_context.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/moves/move_commands.h"

namespace client::match {

// Entities that go from one pile to another, or appear in one, as one animation. The tree changes just before it
// plays. Piles are looked up then: from one without a view the units appear, in one without they vanish.
class KavonMirrelGroupCommand : public MirrelMoveCommand, public ISequenceAttributeHandler {
 public:
  // `startId` is none for entities that are introduced.
  KavonMirrelGroupCommand(EntityID startId, EntityID destId);

  const EntityID startId;
  const EntityID destId;
  // None for what isn't in the tree.
  EntityComponent* StartingPile() const;
  EntityComponent* DestinationPile() const;

  // One more to show. Without a position it goes where the tree has it.
  void AddToCommand(EntityID entityID, int positionInParent = -1) { units.push_back({entityID, positionInParent}); }
  // Shows those of an earlier group between the same piles as well. That one is then not to be played.
  void TakeOver(const KavonMirrelGroupCommand& other) {
    units.insert(units.begin(), other.units.begin(), other.units.end());
  }
  bool IsMoveFor(EntityID id) const;
  // Whether somebody at this device loses what it shows.
  bool TakesFromPlayer() const;
  std::size_t EntityCount() const { return units.size(); }

  // Keeps a change of the tree until the group plays.
  void HoldBack(CommandPtr move) { moves.push_back(std::move(move)); }
  // For sequences that want the tree changed earlier than that. Each move is made once.
  void ApplyMoves();
  // Makes the moves, and has the piles show them without a flight. The group is not to be played then.
  void SkipToEnd();
  // For a group that plays long after that: what is no longer at its destination isn't shown going there.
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
  // What appears waits unseen for its turn.
  std::unordered_map<const UnitView*, UnitPositionPtr> hidden;
  Remap sources;
  Remap destinations;
  std::shared_ptr<const OrderedMap<EntityID, std::string>> sequenceNames;
};

}  // namespace client::match
