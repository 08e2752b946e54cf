#pragma once

#include <string>
#include <vector>

#include "client/ui/animation/animator_parameters.h"
#include "client/ui/pools/effects.h"
#include "framework/match/match.h"
#include "platform/animation/easing.h"

// What scene files make known to the HighlightRenderer, through which the rules and cut-scenes reach it by keys.

namespace framework::match {

// The effects of a helper, by their own keys.
class RegisterFxAsHighlights final : public Component {
 public:
  Ref<FXHelper> highlights;

  RECORD(RegisterFxAsHighlights);

 private:
  void onAwake() override;

  Subscription spawning;
};

// The view on this object.
class RegisterViewAsHighlight final : public Component {
 public:
  std::string viewKey;

  RECORD(RegisterViewAsHighlight);

 private:
  void onAwake() override;

  Subscription spawning;
};

// For buttons and clips: sets a parameter of such a view.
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

// At the top of an effect: it flies to such a view.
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
