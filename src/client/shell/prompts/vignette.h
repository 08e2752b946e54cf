#pragma once

#include <string>

#include "client/shell/scenes/whereabouts.h"
#include "client/ui/prompts/prompt.h"

namespace client::shell {

// A prompt that brings a scene with it as its backdrop. The prompt behaviours at the top of that scene get the prompt,
// too. The backdrop stays until a prompt of the same scope brings another.
class IVignetteScenePrompt {
 public:
  virtual ~IVignetteScenePrompt() = default;

  // Empty: no backdrop.
  virtual std::string SceneName() const { return {}; }
  virtual bool UnloadOnResolve() const { return false; }
  // The move that the camera makes once the backdrop is there, or empty.
  virtual std::string CameraAnimName() const { return {}; }

  // The backdrop was loaded for this prompt, and wasn't there before it.
  bool SceneLoaded = false;
};

// The service that moves the camera of a backdrop.
class IDollyGrip {
 public:
  virtual ~IDollyGrip() = default;
  virtual Steps<Wait> PlayDollyAnimation(std::string name) = 0;
};

// A whole screen of the menus. Any newcomer of its scope dismisses it; another such screen opens while it closes.
class KavonTopLevelMenuPrompt : public DismissablePrompt, public IVignetteScenePrompt {
 public:
  bool YieldsTo(const IPrompt& newcomer) const override {
    return dynamic_cast<const KavonTopLevelMenuPrompt*>(&newcomer);
  }
  bool DismissOnYield() const override { return true; }
  // Where the user is while it shows.
  virtual Place Location() const { return Place::Menu; }
};

// Swaps the backdrop scene `oldVignette` for that of a prompt, behind a fade. Either may be none.
Steps<Wait> LoadPromptVignette(PromptPtr prompt, std::string oldVignette);

}  // namespace client::shell
