/*
 * Draws a clearing's ruler, building room, priority, presents and hints, and the pictures of
 * wanderers, from the attributes of entities. Each renderer works out its whole display again when
 * its data changes. Two of them also remember something between updates: RuleBannerRenderer the
 * ruler it shows, to animate real changes only, and WandererPicture the player it observes.
 */
#include "client/match/board/clearing_renderers.h"

#include <algorithm>
#include <cstddef>
#include <map>
#include <utility>

#include "client/match/layouts/slot_layouts.h"
#include "client/match/model/kavon_entities.h"
#include "game/attributes.h"
#include "game/factions/fenlow/fenlow_turn.h"
#include "game/records/hint_strength.h"
#include "game/rules/rule_numbers.h"
#include "game/setup/faction_utils.h"
#include "platform/animation/tween.h"
#include "platform/content/palette.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// Accepts nullptr, so callers can pass the result of a player lookup unchecked and get Invalid.
Factions factionOf(const EntityComponent* entity) {
  return entity ? entity->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid) : Factions::Invalid;
}

// Counts the warriors of each faction separately and stops as soon as one faction reaches the
// limit. If the limit is 3, two warriors each of two factions aren't enough, but a third of either
// is. The alliance's own warriors are left out before the count goes up.
bool isUnderMartialLaw(const EntityComponent& clearing) {
  std::map<Factions, int> warriors;
  return std::ranges::any_of(clearing.Children(), [&](const EntityComponent* piece) {
    return Is(*piece, KavonEntityFlags::Warrior) && factionOf(piece) != Factions::FenlowAlliance &&
           ++warriors[factionOf(piece)] == WarriorsForMartialLaw;
  });
}

}  // namespace

void RuleBannerRenderer::versionChanged() {
  const Factions ruler = Model()->Faction().value_or(Factions::Invalid);
  // `shown` is empty before the first call, so that call gets past the comparison even if nobody
  // rules the clearing.
  const std::optional<Factions> before = std::exchange(shown, ruler);
  if (before == ruler) return;
  // A name that isn't a color leaves the wash transparent.
  wash->SetTint(ParseColor(EnumUtil::ToString(ruler)).value_or(Color{.a = 0}));
  factionBannerImage->SetEnabled(ruler != Factions::Invalid);
  if (ruler == Factions::Invalid) return;
  factionBannerImage->SetShown(Content::Main().Load<Picture>("art/banners/" + EnumUtil::ToString(ruler)));
  // The first banner appears at once. A later change unfurls, even from no ruler, because `before`
  // then holds Invalid rather than nothing.
  if (!before) return;
  // Two running tweens would both set the scale.
  unfurling.Stop();
  // Only the width grows. OutBack carries it slightly past full size before it settles.
  const auto unfurl = [this](float way) { TransformOf(*factionBannerImage).SetLocalScale({way, 1, 1}); };
  unfurling = Start(Tween(0.3, unfurl, Ease::OutBack));
}

void BuildingSlotsRenderer::DirtyUpdate() {
  if (!Data()) return;
  const int room = Data()->GetAttributeValue(KavonAttributes::BuildableSpots, 0);
  // With room for 2 buildings and 3 slots, slots 0 and 1 are active and slot 2 isn't. Room beyond
  // the number of slots has no effect.
  for (int index = 0; const Ref<SceneObject>& slot : layout->slots) slot->SetActive(index++ < room);
}

void ClearingPriorityBannerRenderer::versionChanged() {
  // A missing marker reads as -1 and hides the banner, while 0 is a priority that is shown.
  const int priority = Model()->GetAttributeValue(KavonAttributes::PriorityMarker, -1);
  const bool matters = std::ranges::any_of(MatchEntities().AllPlayers(), FactionUtils::IsTickwellFaction, factionOf);
  clearingPriorityBanner->SetActive(matters && priority >= 0);
  clearingPriorityText->SetText(std::to_string(priority));
}

void PresentsRenderer::versionChanged() {
  present->SetActive(Model()->Presents() > 0);
  // A single present needs no number, so the text begins at 2.
  count->SetText(Model()->Presents() > 1 ? std::to_string(Model()->Presents()) : "");
}

// Returns the paths in the order of the icons. Old-style hints, if there are any, replace the new
// ones entirely. New ones list the scored suits, then the clearing's own suit for an outrage, then
// items, then one badge of the ruling faction per point of cost: a cost of 3 gives three equal
// badges, and a negative cost none.
std::vector<std::string> ClearingCostHintRenderer::pictures() const {
  std::vector<std::string> paths;
  const auto add = [&](const char* folder, auto value) { paths.push_back(folder + EnumUtil::ToString(value)); };
  if (Model()->HasOldStyleHints()) {
    for (const TargetStrength strength : Model()->GetOldStyleHints()) {
      const std::string name = KavonHintStrength(strength).ToString();
      // Among the old hints, Boot is the only one whose picture is with the items.
      paths.push_back((name == "Boot" ? "art/item_tiles/" : "art/suits/") + name);
    }
  } else if (const auto hints = Model()->GetNewStyleHints(Data()->ID())) {
    for (const Suits suit : hints->GetAttributeValue(KavonAttributes::ScoredSuits, {})) add("art/suits/", suit);
    const Suits own = Data()->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid);
    if (hints->GetAttributeValue(KavonAttributes::WillCauseOutrage, false) && own != Suits::Invalid)
      add("art/suits/", own);
    for (const ItemTypes item : hints->GetAttributeValue(KavonAttributes::ItemList, {})) add("art/item_tiles/", item);
    // A game service may send any cost, but more than 20 icons would never fit.
    for (int cost = std::min(hints->GetAttributeValue(KavonAttributes::Cost, 0), 20); cost > 0; --cost)
      add("art/badges/", Data()->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid));
  }
  return paths;
}

void ClearingCostHintRenderer::versionChanged() {
  using enum Factions;
  const std::vector<std::string> hinted = pictures();
  const EntityComponent* player = MatchEntities().GetActiveLocalPlayer();
  const Factions faction = factionOf(player);
  // Hints that are only risks show the warning even to the factions that otherwise see costs.
  const bool pays = !Model()->AreOnlyRisks() && (faction == FenlowAlliance || faction == Wendrik ||
                                                 faction == SecondWendrik || faction == EbblingCompany);
  // `player` can't be null on the right side, because the faction of nullptr is Invalid and the
  // left side fails first.
  const bool spreads = faction == FenlowAlliance &&
                       player->GetAttributeValue(KavonAttributes::PlayerTurnLocation) == FenlowCheckpoints::Sympathy;

  // The warning and the costs exclude each other, and without pictures both are hidden.
  outrage->SetActive(!hinted.empty() && !pays);
  costContainer->SetActive(!hinted.empty() && pays);
  martialLaw->SetActive(!hinted.empty() && spreads && isUnderMartialLaw(*Data()));
  for (std::size_t index = 0; index < icons.size(); ++index) {
    // With 5 icons, 7 pictures show the first five, and 2 pictures switch off the last three.
    icons[index]->Object().SetActive(index < hinted.size());
    if (index < hinted.size()) icons[index]->SetShown(Content::Main().Load<Picture>(hinted[index]));
  }
}

void WandererPicture::DirtyUpdate() {
  if (!Data()) return;
  const Factions faction = factionOf(Data());
  EntityComponent* player = MatchEntities().GetPlayerByFaction(faction);
  // The character is an attribute of the player, not of this entity, so the player must be
  // observed too. The exchange limits this to changes of player, and despawned() clears `followed`
  // so that a view that is used again observes anew.
  if (std::exchange(followed, player) != player) Parent()->ObserveEntity(player);
  const auto unknown = WendrikCharacters::Unknown;
  const auto character = player ? player->GetAttributeValue(KavonAttributes::WendrikCharacter, unknown) : unknown;
  // Without a player, the path ends in the name of Unknown, so each folder needs such a picture
  // for its factions.
  const std::string path = folder + "/" + EnumUtil::ToString(faction) + EnumUtil::ToString(character);
  OrThrow(Object().Find<Image>()).SetShown(Content::Main().Load<Picture>(path));
}

DESCRIBE_RECORD(RuleBannerRenderer, void, MEMBER(factionBannerImage, "factionBannerImage"), MEMBER(wash, "wash"))
DESCRIBE_RECORD(BuildingSlotsRenderer, void, MEMBER(layout, "layout"))
DESCRIBE_RECORD(ClearingPriorityBannerRenderer, void, MEMBER(clearingPriorityBanner, "clearingPriorityBanner"),
                MEMBER(clearingPriorityText, "clearingPriorityText"))
DESCRIBE_RECORD(PresentsRenderer, void, MEMBER(present, "present"), MEMBER(count, "count"))
DESCRIBE_RECORD(ClearingCostHintRenderer, void, MEMBER(icons, "icons"), MEMBER(costContainer, "costContainer"),
                MEMBER(outrage, "outrage"), MEMBER(martialLaw, "martialLaw"))
DESCRIBE_RECORD(WandererPicture, void, MEMBER(folder, "folder"))

}  // namespace client::match
