/*
 * Fills patterns with an entity's values and shows the result as a text, picture, color or
 * visibility. Filling also collects the other entities that were read, and these are watched
 * afterwards, so the watched set follows the latest drawing.
 */
#include "client/match/renderers/value_renderers.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/content/palette.h"
#include "platform/content/picture.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {

// The order matters. Resetting `values` drops the dependencies of the previous drawing, draw()
// collects new ones, and only then can watch() take them over. Without an entity the list is
// empty, which ends the watching.
void ValueRenderer::DirtyUpdate() {
  values = {};
  if (Data()) draw();
  watch(values.Dependencies());
}

void ValueRenderer::watch(const std::vector<const EntityComponent*>& entities) {
  auto* updates = entities == watched ? nullptr : Finder::TryFind<UpdateManager>();
  if (!updates) return;
  // The old entities must be released before `watched` is overwritten, as it is the only record of
  // them here.
  for (const EntityComponent* entity : watched) updates->DontUpdateMeWhenThisIsDirty(*this, entity);
  watched = entities;
  for (const EntityComponent* entity : watched) updates->UpdateMeWhenThisIsDirty(*this, entity);
}

Patterns ValueRenderer::fill(Patterns patterns) {
  for (std::string& pattern : patterns) pattern = fill(pattern);
  return patterns;
}

std::string ValueRenderer::localize(const Patterns& keys, const Patterns& arguments) {
  // All keys are filled before the first is tested, so entities read by the later keys become
  // dependencies too.
  for (const std::string& key : fill(keys))
    if (L::Has(key)) return L::LT(key, fill(arguments));
  return {};
}

void EntityText::draw() {
  OrThrow(Object().Find<Label>()).SetText(keys.empty() ? fill(text) : localize(keys, arguments));
}

void EntityPicture::draw() {
  Patterns wanted = fill(paths);
  // The search for pictures is skipped while the filled paths stay the same.
  if (wanted == sought) return;
  sought = std::move(wanted);
  PicturePtr picture;
  for (auto path = sought.begin(); !picture && path != sought.end(); ++path)
    if (!path->ends_with('/')) picture = Content::Main().Find<Picture>(*path);
  if (optional) Object().SetActive(picture != nullptr);
  if (picture) OrThrow(Object().Find<Image>()).SetShown(std::move(picture));
}

void EntityTint::draw() {
  std::vector<std::string> names = fill(colors);
  // The index is limited to the last color: of three colors, 1 picks the second and 7 the third.
  // Without a number, all colors are tried in order.
  if (const auto place = TryParseNumber<std::size_t>(fill(number)); place && !names.empty())
    names = {names[std::min(*place, names.size() - 1)]};
  for (const std::string& name : names)
    if (const std::optional<Color> color = ParseColor(name)) return OrThrow(Object().Find<Graphic>()).SetTint(color);
}

// The first condition that is set decides, in the order `is`, `contains`, `atLeast`; the others
// are then ignored.
bool ShownWhile::holdsFor(const std::string& filled) const {
  if (!is.empty()) return std::ranges::count(is, filled) > 0;
  if (!contains.empty()) return filled.find(contains) != filled.npos;
  if (!atLeast) return !filled.empty() && filled != "0" && filled != "false";
  int number = 0;
  // Leading digits are enough, so "3 cards" counts as 3. A text that doesn't start with a number
  // fails the condition.
  return std::from_chars(filled.data(), filled.data() + filled.size(), number).ec == std::errc() && number >= *atLeast;
}

DESCRIBE_RECORD(EntityText, void, MEMBER(text, "text"), MEMBER(keys, "keys"), MEMBER(arguments, "arguments"))
DESCRIBE_RECORD(EntityTooltip, void, MEMBER(keys, "keys"), MEMBER(arguments, "arguments"))
DESCRIBE_RECORD(EntityPicture, void, MEMBER(paths, "paths"), MEMBER(optional, "optional"))
DESCRIBE_RECORD(EntityTint, void, MEMBER(colors, "colors"), MEMBER(number, "number"))
DESCRIBE_RECORD(ShownWhile, void, MEMBER(value, "value"), MEMBER(is, "is"), MEMBER(atLeast, "atLeast"),
                MEMBER(contains, "contains"), MEMBER(inverted, "inverted"))

}  // namespace client::match
