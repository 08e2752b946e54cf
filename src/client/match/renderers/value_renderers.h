#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/match/renderers/entity_values.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"

// Components that show an entity's values in most templates. What they show is given by patterns such as "+{Draws}"
// (see entity_values.h).

namespace client::match {

using Patterns = std::vector<std::string>;

// The base class of the components in this file. Calls draw() when the view's entity changes, or another entity from
// which a pattern takes a value, such as the card in "{ActiveLeader/CardImage}".
class ValueRenderer : public Observer {
 public:
  void DirtyUpdate() final;

 protected:
  // Only called while the view has an entity.
  virtual void draw() = 0;

  std::string fill(const std::string& pattern) { return values.Fill(*Data(), pattern); }
  Patterns fill(Patterns patterns);
  // Returns the text of the first key that has one, or an empty text.
  std::string localize(const Patterns& keys, const Patterns& arguments);

  void despawned() override { watch({}); }

 private:
  void watch(const std::vector<const EntityComponent*>& entities);

  EntityValues values;
  std::vector<const EntityComponent*> watched;
};

// Sets the text of the label on its object. Without `keys`, this is `text`, in which patterns are replaced by their
// values. With `keys`, it is the localized text of the first key that exists, with `arguments` in place of its {0}, {1}
// and so on. Examples, where {#Hand} is the number of cards in the hand:
//
//   "text": "+{Draws}"
//   "keys": ["hand.{#Hand}", "hand"], "arguments": ["{#Hand}"]
class EntityText final : public ValueRenderer {
 public:
  std::string text;
  Patterns keys, arguments;

  RECORD(EntityText);

 private:
  void draw() override;
};

// Shows a text as the tooltip of its object. This is the localized text of the first key in `keys` that exists, with
// `arguments` in place of its {0}, {1} and so on.
class EntityTooltip final : public ValueRenderer, public IKavonTooltipSource {
 public:
  Patterns keys, arguments;

  std::string GetLocalizedTooltip() override { return Data() ? localize(keys, arguments) : ""; }

  RECORD(EntityTooltip);

 private:
  void draw() override {}
};

// Shows a picture in the image on its object. The paths are tried one after the other, until a picture exists. Example:
//
//   "paths": ["art/buildings/{BuildingType}{Suit}", "art/buildings/{BuildingType}"]
//
// If none of the pictures exists, the image stays as it is. But if `optional` is true, the object becomes inactive
// instead.
class EntityPicture final : public ValueRenderer {
 public:
  Patterns paths;
  bool optional = false;

  RECORD(EntityPicture);

 private:
  void draw() override;

  Patterns sought;
};

// Sets the color of the image or label on its object. The colors are tried one after the other, until one exists. For
// example, ["{Suit}", "parchment"] gives a card the color of its suit, or "parchment" if there is no such color.
class EntityTint final : public ValueRenderer {
 public:
  Patterns colors;
  // A pattern such as "{#}", the number of the entity's children. If it yields a number, the color with that index is
  // used, or the last one if there are fewer colors.
  std::string number;

  RECORD(EntityTint);

 private:
  void draw() override;
};

// Keeps its object active while `value` meets a condition: it is one of the texts in `is`, it contains the text
// `contains`, or it is a number of at least `atLeast`. If none of these is set, the object is active unless `value` is
// empty, "0" or "false". `inverted` reverses the result.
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
