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

// One unit of an effect on its way.
struct EffectFlight;

// Plays an effect: sends units along the path that suits a move, to the move's anchor. They are the move's own views;
// or, where it has none, units of content/match/units/ that show `fxData`, chosen with the flavour "FXUnit".
//
// It completes when all have arrived, and at once where no path suits. Who doesn't want to wait that long starts it
// with Execute() and watches Blocking().
class RunVFXFendril final : public Command, public IPersistentEffectCommand {
 public:
  explicit RunVFXFendril(std::shared_ptr<KavonMoveContext> moveContext, EntityComponent* fxData = nullptr);

  // Whether it has started and some unit has not yet come to where the game may go on.
  bool Blocking() const;

  // Each unit hides, by the HideVFXFendril in it or in its path, or else is gone at once.
  void TriggerOutro() override;
  // All are gone at once.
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

// Beside the animator of an effect's unit or path: lets it end by the trigger "Hide", whose clip calls
// "Event_HideComplete".
class HideVFXFendril final : public Component {
 public:
  // Answers false, with an error in the log, where the animator has no such trigger.
  bool PlayHideAnimation(std::weak_ptr<EffectFlight> toEnd);
  void Event_HideComplete();

  RECORD(HideVFXFendril);

 private:
  std::weak_ptr<EffectFlight> flight;
};

}  // namespace client::match
