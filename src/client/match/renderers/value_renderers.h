#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/match/renderers/entity_values.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"

// The renderers that most templates need. What they show is said by patterns: see entity_values.h.

namespace client::match {

using Patterns = std::vector<std::string>;

// Draws again when its view's entity has changed, or any other that its patterns have asked.
class ValueRenderer : public Observer {
 public:
  void DirtyUpdate() final;

 protected:
  // There is an entity.
  virtual void draw() = 0;

  std::string fill(const std::string& pattern) { return values.Fill(*Data(), pattern); }
  Patterns fill(Patterns patterns);
  // The text of the first of these keys that has one, or empty.
  std::string localize(const Patterns& keys, const Patterns& arguments);

  void despawned() override { watch({}); }

 private:
  void watch(const std::vector<const EntityComponent*>& entities);

  EntityValues values;
  std::vector<const EntityComponent*> watched;
};

// Writes the label on its object: `"text": "+{Draws}"`, or `"keys": ["hand.{#Hand}", "hand"], "arguments":
// ["{#Hand}"]`.
class EntityText final : public ValueRenderer {
 public:
  std::string text;
  Patterns keys, arguments;

  RECORD(EntityText);

 private:
  void draw() override;
};

// Offers such a text as the tooltip of its object.
class EntityTooltip final : public ValueRenderer, public IKavonTooltipSource {
 public:
  Patterns keys, arguments;

  std::string GetLocalizedTooltip() override { return Data() ? localize(keys, arguments) : ""; }

  RECORD(EntityTooltip);

 private:
  void draw() override {}
};

// Gives the image on its object the first of some pictures that exists: "art/buildings/{BuildingType}{Suit}",
// "art/buildings/{BuildingType}". Where none does the image stays, or with `optional` the object is switched off.
class EntityPicture final : public ValueRenderer {
 public:
  Patterns paths;
  bool optional = false;

  RECORD(EntityPicture);

 private:
  void draw() override;

  Patterns sought;
};

// Gives the image or label on its object the first of some colours that the palette has: "{Faction}", "ink".
class EntityTint final : public ValueRenderer {
 public:
  Patterns colors;
  // With a number in here, such as "{#}", it is the color at that place instead, or the last one.
  std::string number;

  RECORD(EntityTint);

 private:
  void draw() override;
};

// Keeps its object active while a value is one of `is`, or a number from `atLeast` up, or has `contains` in it; without
// any of these, while it is anything but empty, "0" or "false". `inverted` turns that around.
class ShownWhile final : public ValueRenderer {
 public:
  std::string value;
  std::vector<std::string> is;
  std::optional<int> atLeast;
  std::string contains;
  bool inverted = false;

  RECORD(ShownWhile);

 private:
  void draw() override { Object().SetActive(holdsFor(fill(value)) != inverted); }
  bool holdsFor(const std::string& filled) const;
};

}  // namespace client::match
