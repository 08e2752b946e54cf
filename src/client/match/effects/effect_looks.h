#pragma once

#include <span>
#include <string_view>

#include "client/match/match.h"
#include "client/ui/views/observer.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// How an effect of the rules looks and sounds.
struct EffectLook {
  std::string_view name;
  // The keyword by which the templates for the effect are chosen. If empty, nothing is seen.
  std::string_view flavor = {};
  // A path below content/art/. If it ends in "/", the effect's first tag is appended.
  std::string_view picture = {};
  // A localization key, for an effect that brings no text of its own.
  std::string_view caption = {};
  std::string_view sound = {};
};

// Returns the looks of all effects that the rules send, except those in the scene of a battle.
std::span<const EffectLook> EffectLooks();
// Returns nullptr for an unknown name. An effect with an unknown name is only shown if a template in
// content/match/paths/ has that name among its flavors.
const EffectLook* FindEffectLook(std::string_view name);

// Belongs in the view of an effect. Shows the picture and the text in the view's data. If the data has no picture or no
// text, hides the element for it.
class EffectRenderer final : public Observer {
 public:
  Ref<Image> picture;
  Ref<Label> caption;
  Ref<SceneObject> captionFrame;

  void DirtyUpdate() override;

  RECORD(EffectRenderer);
};

}  // namespace client::match
