#pragma once

#include <optional>
#include <vector>

#include "client/match/match.h"
#include "foundation/util/enum_names.h"
#include "platform/content/picture.h"
#include "platform/drawing/drawable.h"

// The forest opens around a wanderer that stands in it, or flies over it.

namespace client::match {

VORN_ENUM(CutoutID, Wendrik1 = 0, Wendrik2 = 1);

// On a wanderer's figure: has the trees make room where it is. They close when it goes.
class ForestShaderCutoutPositionSetter final : public Component {
 public:
  CutoutID cutoutId = CutoutID::Wendrik1;
  // Where nothing grows.
  static constexpr vec3 ResetPosition{999};

  RECORD(ForestShaderCutoutPositionSetter);

 private:
  void onLateUpdate() override;
  void onDisable() override;
  vec3 onGround() const;
};

// On the board: no other match's wanderer is remembered.
class ForestShaderCutoutPositionReset final : public Component {
 public:
  static void Reset();

  RECORD(ForestShaderCutoutPositionReset);

 private:
  void onAwake() override { Reset(); }
};

// The trees of one forest.
class ForestCanopy final : public Drawable {
 public:
  // A sheet of so many trees side by side.
  PicturePtr sheet;
  int kinds = 1;
  // From the back to the front: where the foot of each is, and of which kind it is.
  std::vector<vec3> trees;
  // They are gone while a wanderer is nearer than the first of these distances, and whole beyond the second.
  vec2 reach{0, 1};

  // From 0, where the forest is open, to 1.
  float Height() const { return height.value_or(1); }

  RECORD(ForestCanopy);

 private:
  void onUpdate() override;
  void draw(Painter& painter) override;
  float wantedHeight() const;

  // None before the first frame.
  std::optional<float> height;
};

}  // namespace client::match
