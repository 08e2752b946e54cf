#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/ui/animation/scene_helpers.h"
#include "platform/scene/canvas.h"
#include "platform/scene/world_views.h"

namespace client::match {

// The cameras, lights, canvases and fog with which one scene is shown, such as the board. They are switched on and off
// together. At the start, they are on if `isDefault` is true.
class NamedRigging final : public Component {
 public:
  std::string rigName;
  std::vector<Ref<Light>> lights;
  std::vector<Ref<Camera>> cameras;
  std::vector<Ref<Canvas>> canvases;
  std::vector<Ref<AnimateFogSettings>> fogAnimators;
  // If true, Activate() also switches the main camera on and off, unless `skipMain` is true.
  bool includeMainCamera = false;
  bool isDefault = false;

  void Activate(bool active, bool skipMain);
  // Returns the last of `cameras` that clears the screen. If none does, returns the main camera if the rig includes it,
  // else nullptr.
  Camera* RigClearCamera() const;

  RECORD(NamedRigging);

 private:
  void onStart() override;
};

// The service that finds each NamedRigging (a set of cameras and lights) by its name, and switches from one to another.
class KeyGrip final : public Component {
 public:
  // The board's camera, even while it is disabled.
  Ref<Camera> MainCamera;

  // Throws outside of a match's scene.
  static KeyGrip& Get();

  // Throws for a name that is taken. A rig that is destroyed frees its name.
  void Register(NamedRigging& rig);
  // Returns nullptr for an unknown name.
  NamedRigging* GetRig(const std::string& rigName) const;
  // Switches to this rig. An unknown name is logged, and changes nothing.
  void ActivateRig(const std::string& rigName);

  RECORD(KeyGrip);

 private:
  std::map<std::string, Ref<NamedRigging>> namedRigs;
  Ref<NamedRigging> currentRig;
};

// Lets the clips of the animator on the same object switch to another set of cameras and lights (a NamedRigging).
class AnimationActivatedRigging final : public Component {
 public:
  void Event_ActivateRig(const std::string& rigName) { KeyGrip::Get().ActivateRig(rigName); }

  RECORD(AnimationActivatedRigging);
};

}  // namespace client::match
