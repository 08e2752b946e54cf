#pragma once

#include <string>

#include "client/shell/scenes/whereabouts.h"
#include "client/ui/prompts/prompt.h"

namespace client::shell {

// A prompt with a scene as its backdrop. The prompt behaviours on the top objects of that scene get the prompt, too. If
// UnloadOnResolve() returns true, the backdrop is unloaded when the prompt closes. Otherwise, it stays until the same
// KavonModalScope shows another IVignetteScenePrompt with a different backdrop or none.
class IVignetteScenePrompt {
 public:
  virtual ~IVignetteScenePrompt() = default;

  // Empty: no backdrop.
  virtual std::string SceneName() const { return {}; }
  virtual bool UnloadOnResolve() const { return false; }
  // The camera animation that plays once the backdrop is loaded, or empty.
  virtual std::string CameraAnimName() const { return {}; }

  // Whether the backdrop was loaded for this prompt; false if it was already loaded before.
  bool SceneLoaded = false;
};

// The service that moves the camera of a backdrop.
class IDollyGrip {
 public:
  virtual ~IDollyGrip() = default;
  virtual Steps<Wait> PlayDollyAnimation(std::string name) = 0;
};

// A whole screen of the menus. Any new prompt in the same KavonModalScope dismisses it. If the new prompt is a whole
// screen, too, it opens while this one closes.
class KavonTopLevelMenuPrompt : public DismissablePrompt, public IVignetteScenePrompt {
 public:
  bool YieldsTo(const IPrompt& newcomer) const override {
    return dynamic_cast<const KavonTopLevelMenuPrompt*>(&newcomer);
  }
  bool DismissOnYield() const override { return true; }
  // The place that is passed to Whereabouts::Arrive() when this screen has opened.
  virtual Place Location() const { return Place::Menu; }
};

// Replaces the backdrop scene `oldVignette` by that of `prompt`, behind a fade. `oldVignette` may be empty, and
// `prompt` may be nullptr or have no backdrop.
Steps<Wait> LoadPromptVignette(PromptPtr prompt, std::string oldVignette);

}  // namespace client::shell
