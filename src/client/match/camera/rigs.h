#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/ui/animation/scene_helpers.h"
#include "platform/scene/canvas.h"
#include "platform/scene/world_views.h"

namespace client::match {

// The cameras, lights, canvases and fog by which one scene is seen, such as the board: they are switched together. When
// it starts it is on or off as `isDefault` says.
class NamedRigging final : public Component {
 public:
  std::string rigName;
  std::vector<Ref<Light>> lights;
  std::vector<Ref<Camera>> cameras;
  std::vector<Ref<Canvas>> canvases;
  std::vector<Ref<AnimateFogSettings>> fogAnimators;
  // Not at the start.
  bool includeMainCamera = false;
  bool isDefault = false;

  void Activate(bool active, bool skipMain);
  // The last of its cameras that clears the screen, the main one among them; none where there is no such camera.
  Camera* RigClearCamera() const;

  RECORD(NamedRigging);

 private:
  void onStart() override;
};

// The service that knows the rigs by their names, and has one of them on.
class KeyGrip final : public Component {
 public:
  // The board's, also while it is switched off.
  Ref<Camera> MainCamera;

  // Throws outside of a match's scene.
  static KeyGrip& Get();

  // Throws for a name that is taken. A rig that is destroyed frees its name.
  void Register(NamedRigging& rig);
  // None for an unknown name.
  NamedRigging* GetRig(const std::string& rigName) const;
  // An unknown name is logged, and changes nothing.
  void ActivateRig(const std::string& rigName);

  RECORD(KeyGrip);

 private:
  std::map<std::string, Ref<NamedRigging>> namedRigs;
  Ref<NamedRigging> currentRig;
};

// Beside an animator: lets a clip change the rig.
class AnimationActivatedRigging final : public Component {
 public:
  void Event_ActivateRig(const std::string& rigName) { KeyGrip::Get().ActivateRig(rigName); }

  RECORD(AnimationActivatedRigging);
};

}  // namespace client::match
