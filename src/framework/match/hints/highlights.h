#pragma once

#include <string>
#include <vector>

#include "client/ui/animation/animator_parameters.h"
#include "client/ui/pools/effects.h"
#include "framework/match/match.h"
#include "platform/animation/easing.h"

// Components that register parts of a scene file with the HighlightRenderer, where the rules and cut-scenes find them
// by their keys.

namespace framework::match {

// Registers all effects of an FXHelper with the HighlightRenderer, under the keys that they have in the FXHelper.
class RegisterFxAsHighlights final : public Component {
 public:
  Ref<FXHelper> highlights;

  RECORD(RegisterFxAsHighlights);

 private:
  void onAwake() override;

  Subscription spawning;
};

// Registers the view on this object with the HighlightRenderer, which finds it by `viewKey`.
class RegisterViewAsHighlight final : public Component {
 public:
  std::string viewKey;

  RECORD(RegisterViewAsHighlight);

 private:
  void onAwake() override;

  Subscription spawning;
};

// Lets buttons and animation clips set an animation parameter of one of the HighlightRenderer's views.
class FXPlayHighlight final : public Component {
 public:
  struct Highlight {
    std::string key;
    std::string highlightID;
    AnimationParameter param;

    RECORD(Highlight);
  };
  std::vector<Highlight> highlights;

  void PlayHighlightFX(std::string key) const;

  RECORD(FXPlayHighlight);
};

// Makes an effect fly to the HighlightRenderer's view `viewKey`. Must be on the effect's top object.
class FXFollow final : public Component {
 public:
  std::string viewKey;
  Ease easing = Ease::InOutQuad;
  float duration = 0.5f;
  bool transitionOutOnArrival = true;

  void Init(SceneObject& destination);

  RECORD(FXFollow);

 private:
  void onEnable() override;
};

}  // namespace framework::match
