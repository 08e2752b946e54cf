/*
 * Builds the tooltip texts anew on each call, so they follow the present viewer and ruin. The
 * fixed tooltip translates its key, or returns an empty text if it has none. The ruin's tooltip
 * starts with a general text and adds a list of items if the viewer has seen them.
 */
#include "client/match/tooltips/sources.h"

#include <algorithm>

#include "client/match/model/kavon_entities.h"
#include "client/match/sequences/watching.h"
#include "client/ui/views/entity_view.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"

namespace client::match {

std::string KavonTooltip::GetLocalizedTooltip() { return localizationKey.empty() ? "" : L::LT(localizationKey); }

std::string RuinsTooltipSource::GetLocalizedTooltip() {
  std::string text = L::LT("tooltip.playmat.ruin");
  const auto* view = Object().FindAbove<EntityView>();
  const EntityComponent* ruin = view ? view->Data() : nullptr;
  const EntityComponent* viewer = MatchEntities().GetActiveLocalPlayer();
  // While a computer plays on a shared device, everybody may be watching. So the items aren't listed then.
  if (!ruin || !viewer || IsComputer(*viewer) ||
      !std::ranges::count(ruin->GetAttributeValue(KavonAttributes::ContentsSeenByPlayers, {}), viewer->ID()))
    return text;

  text += L::LT("tooltip.playmat.ruin.availableitems");
  // A child without an item type is skipped, so two typed items and one other child give two
  // entries.
  for (const EntityComponent* item : ruin->Children())
    if (const auto type = item->GetAttributeValue(KavonAttributes::ItemType))
      text += L::LT("tooltip.playmat.ruin.itementry." + EnumUtil::ToString(*type));
  return text;
}

DESCRIBE_RECORD(KavonTooltip, void, MEMBER(localizationKey, "localizationKey"))
DESCRIBE_RECORD(RuinsTooltipSource, void)

}  // namespace client::match
