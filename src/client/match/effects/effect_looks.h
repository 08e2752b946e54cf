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
  // The flavour of its path and its unit. Without one nothing is seen.
  std::string_view flavor = {};
  // Below content/art/. One that ends in "/" is completed by the effect's first tag.
  std::string_view picture = {};
  // A localization key, for an effect that brings no text of its own.
  std::string_view caption = {};
  std::string_view sound = {};
};

// All effects that the rules send to the table; those of a battle's scene are not among them.
std::span<const EffectLook> EffectLooks();
// None for another name. Such an effect is shown only if some path asks for that name.
const EffectLook* FindEffectLook(std::string_view name);

// In an effect's unit: shows the picture and the text of its data, and hides what it has none for.
class EffectRenderer final : public Observer {
 public:
  Ref<Image> picture;
  Ref<Label> caption;
  Ref<SceneObject> captionFrame;

  void DirtyUpdate() override;

  RECORD(EffectRenderer);
};

}  // namespace client::match
