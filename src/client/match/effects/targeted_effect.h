#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/match/pump/match_messages.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/paths/render_root.h"

// What flies from one entity to another.

namespace client::match {

// Its path and its unit have the flavour "Projectile", and may have that of the effect; on a phone, "Phone" too. It
// ends when these let the game go on.
class TargetedEffect final : public Command, public IKavonFXCommand {
 public:
  TargetedEffect(EntityID source, EntityID target, std::string flavor)
      : source(source), target(target), flavor(std::move(flavor)) {}
  // A game service may tell of an attack in this way.
  explicit TargetedEffect(const AttackEffect& attack)
      : TargetedEffect(attack.attackerID, attack.defenderID, attack.effectType) {}

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const EntityID source, target;
  const std::string flavor;
};

// Turns the unit the way that it flies, its right side ahead, in the plane of the screen.
class FaceForwardRootModule final : public MirrelRootModule {
 public:
  FaceForwardRootModule() : MirrelRootModule(128) {}
  // The left side ahead.
  bool backward = false;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(FaceForwardRootModule);

 private:
  std::optional<vec3> lastPosition;
};

// At the top of a path's template: lets its clip set booleans and triggers of the unit's own animator, once that is
// awake.
class SetAttachedUnitAnimParam final : public Component {
 public:
  void Event_SetTrue(std::string param) { Start(set(std::move(param), 1)); }
  void Event_SetFalse(std::string param) { Start(set(std::move(param), 0)); }

  RECORD(SetAttachedUnitAnimParam);

 private:
  Steps<Wait> set(std::string param, float value) const;
};

}  // namespace client::match
