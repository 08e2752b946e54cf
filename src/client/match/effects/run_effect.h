#pragma once

#include <memory>
#include <vector>

#include "client/match/moves/kavon_move_context.h"
#include "foundation/commands/interruptable_command.h"

namespace client::match {

// An effect that goes on until it is told to end.
class IPersistentEffectCommand : public IInterruptable {
 public:
  virtual void TriggerOutro() = 0;
  virtual bool Completed() const = 0;
};

// The flight of one object that belongs to an effect. Such an object is called a unit.
struct EffectFlight;

// Plays an effect: units fly to the place that `moveContext` gives, along the path that is chosen for the move. The
// units are the views in `moveContext`. If it has no views, units are created from content/match/units/, chosen with
// the flavor "FXUnit". These show `fxData`.
//
// The command completes when all units have arrived, and at once if no path matches. A caller that doesn't want to wait
// that long starts it with Execute(), and waits only while Blocking().
class RunVFXFendril final : public Command, public IPersistentEffectCommand {
 public:
  explicit RunVFXFendril(std::shared_ptr<KavonMoveContext> moveContext, EntityComponent* fxData = nullptr);

  // Returns whether the game must still wait for a unit. It may go on before all units have arrived.
  bool Blocking() const;

  // Ends the flight of each unit. If the unit or its path has a HideVFXFendril component, the animation of that
  // component is played first.
  void TriggerOutro() override;
  // Ends the effect at once.
  void Interrupt() override;
  bool Interrupted() const override { return interrupted; }
  bool Completed() const override { return Command::Completed(); }

 private:
  Steps<Wait> execute() override;
  void spawnUnit(int slot);
  void sendOff(UnitView& unit);
  SceneObject* anchor() const;

  const std::shared_ptr<KavonMoveContext> moveContext;
  const std::shared_ptr<EntityComponent> fxData;
  const bool useFXUnit;
  std::vector<std::shared_ptr<EffectFlight>> flights;
  bool interrupted = false;
};

// Belongs on the same object as the animator of an effect's unit or path. Ends the effect with an animation: sets the
// animator's trigger "Hide". The clip that this starts calls "Event_HideComplete".
class HideVFXFendril final : public Component {
 public:
  // Returns false and logs an error if there is no animator with a trigger "Hide".
  bool PlayHideAnimation(std::weak_ptr<EffectFlight> toEnd);
  void Event_HideComplete();

  RECORD(HideVFXFendril);

 private:
  std::weak_ptr<EffectFlight> flight;
};

}  // namespace client::match
