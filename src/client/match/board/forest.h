#pragma once

#include <optional>
#include <vector>

#include "client/match/match.h"
#include "foundation/util/enum_names.h"
#include "platform/content/picture.h"
#include "platform/drawing/drawable.h"

// The trees of a forest disappear while a wanderer stands in it or flies over it.

namespace client::match {

VORN_ENUM(CutoutID, Wendrik1 = 0, Wendrik2 = 1);

// Belongs on a wanderer's figure. Makes the trees around the figure disappear. They return when the figure is gone.
class ForestShaderCutoutPositionSetter final : public Component {
 public:
  CutoutID cutoutId = CutoutID::Wendrik1;
  // The position of a figure that is gone: far from every forest, so no trees disappear.
  static constexpr vec3 ResetPosition{999};

  RECORD(ForestShaderCutoutPositionSetter);

 private:
  void onLateUpdate() override;
  void onDisable() override;
  vec3 onGround() const;
};

// Belongs on the board. When a match begins, restores the trees that disappeared around a wanderer in an earlier match.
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
  // A picture of `kinds` different trees side by side.
  PicturePtr sheet;
  int kinds = 1;
  // The trees from back to front: x and y are the foot of a tree, z is the index of its kind.
  std::vector<vec3> trees;
  // If a wanderer is nearer to the forest's middle than `reach.x`, the trees are gone. If all wanderers are farther
  // away than `reach.y`, the trees have their full height.
  vec2 reach{0, 1};

  // Returns the height of the trees, from 0 (gone) to 1 (full height).
  float Height() const { return height.value_or(1); }

  RECORD(ForestCanopy);

 private:
  void onUpdate() override;
  void draw(Painter& painter) override;
  float wantedHeight() const;

  // Empty before the first frame.
  std::optional<float> height;
};

}  // namespace client::match
