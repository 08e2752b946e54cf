#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/match/pump/match_messages.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/paths/render_root.h"

// Effects that fly from one entity to another.

namespace client::match {

// Shows an effect that flies from one entity to another. Its templates are chosen by the keywords "Projectile",
// `flavor` and, on a phone, "Phone". The command ends when the game may go on, even if the effect is still flying.
class TargetedEffect final : public Command, public IKavonFXCommand {
 public:
  TargetedEffect(EntityID source, EntityID target, std::string flavor)
      : source(source), target(target), flavor(std::move(flavor)) {}
  // Shows an attack that a game service has sent.
  explicit TargetedEffect(const AttackEffect& attack)
      : TargetedEffect(attack.attackerID, attack.defenderID, attack.effectType) {}

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const EntityID source, target;
  const std::string flavor;
};

// Turns the unit in the plane of the screen, so that its right side is ahead as it flies.
class FaceForwardRootModule final : public MirrelRootModule {
 public:
  FaceForwardRootModule() : MirrelRootModule(128) {}
  // If true, the left side of the unit points in the direction of the flight. If false, the right side does.
  bool backward = false;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(FaceForwardRootModule);

 private:
  std::optional<vec3> lastPosition;
};

// Belongs on the root object of a path's template. The path's animation clip can call these events to set booleans and
// triggers of the Animator in the unit that flies along the path. If that Animator isn't active yet, the events wait
// for it.
class SetAttachedUnitAnimParam final : public Component {
 public:
  void Event_SetTrue(std::string param) { Start(set(std::move(param), 1)); }
  void Event_SetFalse(std::string param) { Start(set(std::move(param), 0)); }

  RECORD(SetAttachedUnitAnimParam);

 private:
  Steps<Wait> set(std::string param, float value) const;
};

}  // namespace client::match
