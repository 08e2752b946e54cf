#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>

#include "client/core/data/data_composition.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/entities/entity_commands.h"

namespace foundation {
struct PlayFXUnit;
}
namespace game {
struct KavonPlayFX;
}

namespace client::match {

class KavonMoveContext;
struct EffectLook;

// Shows a named effect at an entity, with its look from effect_looks.cpp. The command ends when the effect lets the
// game go on; the effect itself may last longer. If the entity has no view, only the sound is played. The exception is
// "PresentEntity", for which a view is created.
class KavonPlayFXUnit final : public Command, public IKavonFXCommand {
 public:
  explicit KavonPlayFXUnit(const KavonPlayFX& message);
  explicit KavonPlayFXUnit(const PlayFXUnit& message);

  const EntityID Location;
  const std::string FXName;

  void HandleAttributes(const std::string& name, const ReadOnlyAttributes& attributes) override;

 private:
  Steps<Wait> execute() override;
  Steps<Wait> present(std::shared_ptr<KavonMoveContext> context);
  DataCompositionPtr describe(const EffectLook* look) const;
  void sendToScore() const;
  std::optional<std::size_t> coinsOnTrack() const;

  std::shared_ptr<const ReadOnlyAttributes> details;
  std::string sequenceName;
  // What coinsOnTrack() returned before the moves of the sequence.
  std::optional<std::size_t> coinsBefore;
  // Only for "PresentEntity": the entity from which the presented one seems to come.
  EntityID source;
};

// A change of an attribute that waits for its turn among the animations of its sequence.
class AnimatedModifyAttribute final : public MirrelAttributeModifiedCommand, public IKavonFXCommand {
 public:
  using MirrelAttributeModifiedCommand::MirrelAttributeModifiedCommand;

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}
};

}  // namespace client::match
