/*
 * Shows the first picture that exists among `paths`, after filling in the names of the faction and
 * the flavor. The object is active only while the data has a faction.
 */
#include "client/match/sequences/faction_image.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/data/template_lookup.h"
#include "foundation/localization/localizer.h"
#include "platform/content/palette.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"

namespace client::match {

void PromptFactionImage::dataChanged() { Object().SetActive(Data()->Has<FactionData>()); }

void PromptFactionImage::dirtyUpdate() {
  Image& image = OrThrow(Object().Find<Image>());
  const std::string faction = EnumUtil::ToString(Model()->Faction().value_or(Factions::Invalid));
  if (const auto color = ParseColor(faction); color && tinted) image.SetTint(color);

  const auto* look = Data()->TryGetOne<TemplateLookupData>();
  std::string flavor = look && !look->Flavors().empty() ? *look->Flavors().begin() : "";
  // An empty first flavor counts as no flavor, so it can become "Cosmetic" too.
  if (flavor.empty() && HasCosmeticLook(Model()->Faction().value_or(Factions::Invalid))) flavor = "Cosmetic";
  // Paths without a picture are skipped, so a path for a special look must come before a general
  // one that would also match.
  for (const std::string& path : paths) {
    if (PicturePtr picture = Content::Main().Find<Picture>(FillPlaceholders(path, {faction, flavor}))) {
      return image.SetShown(std::move(picture));
    }
  }
}

DESCRIBE_RECORD(PromptFactionImage, void, MEMBER(paths, "paths"), MEMBER(tinted, "tinted"))

}  // namespace client::match
