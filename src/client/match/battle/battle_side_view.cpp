/*
 * Fills one half of the battle display from a BattleSide and animates its die, hits and blows.
 * Show() can be called again whenever the report changes, and sets texts, pictures and visibility
 * anew each time. The animations run on top of that as tweens, and the tumbling die leaves its
 * final face to Show(). Clear() ends the animations and empties the ranks.
 */
#include "client/match/battle/battle_side_view.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/match/model/kavon_entities.h"
#include "client/ui/views/entity_view.h"
#include "foundation/localization/localizer.h"
#include "game/setup/faction_utils.h"
#include "platform/animation/tween.h"
#include "platform/content/palette.h"
#include "platform/content/picture.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// Faces are numbered from 0, so a remainder of this number is a valid face.
constexpr int dieFaces = 4;
// A tumble passes through this many steps, 0 to 6, and shows the face (step * 3 + isDefender) %
// dieFaces, so it changes at every step and the two sides differ. At 0.5 of the way, the step is
// 3: the attacker shows 9 % 4 = 1, the defender 10 % 4 = 2.
constexpr int facesInATumble = 7;

}  // namespace

void BattleSideView::onAwake() {
  if (!isDefender) return;
  // Only the direct children are mirrored: one at (-120, 30) moves to (120, 30). What lies inside
  // them moves along and keeps its own layout. A second pass would undo the first.
  for (const auto& child : Object().Children()) {
    RectOf(*child).SetAnchoredPosition(RectOf(*child).AnchoredPosition() * vec2(-1, 1));
  }
}

void BattleSideView::Show(const BattleSide& side) {
  const std::string faction = EnumUtil::ToString(side.faction);
  plate->SetTint(ParseColor(faction));
  badge->SetShown(Content::Main().Load<Picture>("art/badges/" + faction));
  title->SetText(side.Name());
  role->SetText(L::LT(isDefender ? "battle.role.defender" : "battle.role.attacker"));
  // A faction without a text colour of its own gets cream, which the palette must therefore
  // contain.
  for (Label* onPlate : {title.Get(), role.Get()})
    onPlate->SetTint(ParseColor("on" + faction).value_or(*ParseColor("cream")));

  if (avatar) {
    avatar->Init(MatchEntities().Find(side.player), nullptr);
    // A side without any combatants is defenseless too, since none_of is true for an empty list.
    const bool isDefenseless = std::ranges::none_of(side.combatants, &Combatant::Fights);
    OrThrow(avatar->Object().Find<Image>()).SetTint(Color().WithOpacity(isDefenseless ? 0.4f : 1));
    TransformOf(*avatar).SetLocalScale({isDefender ? -1 : 1, 1, 1});
  }
  fighters->Show(side.combatants, isDefender);
  holdings->Show(side.combatants, isDefender);

  // The ambush card lies where the die will fall, so it is hidden as soon as there is a die.
  EntityComponent* card = side.die ? nullptr : MatchEntities().Find(side.ambushCard);
  ambushCard->Object().SetActive(card);
  if (card) ambushCard->Init(card, nullptr);

  // A rolled 0 is a die as well, so what counts is whether there is a value, not how high it is.
  die->Object().SetActive(side.die.has_value());
  if (side.die) showDie(*side.die);
  // Kept for the tooltip, which is requested later, without the report.
  isWanderer = FactionUtils::IsWanderer(side.faction) || side.faction == Factions::Wendbot;
  const int total = side.Hits();
  // The text stays empty until there is a die, and the tooltip relies on this to stay away as
  // well.
  hits->SetText(side.die ? L::LT(total == 1 ? "battle.hits.one" : "battle.hits", {std::to_string(total)}) : "");
  reasons->Object().Parent()->SetActive(!side.reasons.empty());
  reasons->SetText(reasonsText(side));
}

std::string BattleSideView::GetLocalizedTooltip() {
  if (hits->Text().empty()) return {};
  return L::LT(isWanderer ? "tooltip.battle.hits.wanderer" : "tooltip.battle.hits");
}

std::string BattleSideView::reasonsText(const BattleSide& side) const {
  std::string text;
  for (const HitReason& reason : side.reasons) {
    if (!text.empty()) text += separator;
    // The sign is always written: 1 becomes "+1" and -2 becomes "-2". A reason with the amount 0
    // gets no number, only its text.
    if (reason.amount != 0) text += fmt::format("<b>{:+}</b> ", reason.amount);
    text += L::LT("battle.reason." + reason.flavor);
  }
  return text;
}

void BattleSideView::Clear() {
  // The routines stop first, so that no running flash can raise the alpha again after it is set to
  // 0 below.
  StopRoutines();
  fighters->Clear();
  holdings->Clear();
  blow->alpha = 0;
}

void BattleSideView::showDie(int face) {
  die->SetShown(Content::Main().Load<Picture>(fmt::format("art/dice/{}", face)));
}

void BattleSideView::TumbleDie(double seconds) {
  ambushCard->Object().SetActive(false);
  die->Object().SetActive(true);
  Start(Tween(seconds, [this](float way) {
    const float direction = isDefender ? 1 : -1;
    // The die makes one full turn, in opposite directions for the two sides, and ends exactly
    // upright.
    TransformOf(*die).SetLocalRotation(way < 1 ? Euler({0, 0, direction * 360 * way}) : NoRotation);
    TransformOf(*die).SetLocalScale(vec3(glm::mix(1.5f, 1.0f, way)));
    // Show() sets the face on which the die comes to rest.
    if (way < 1) showDie((static_cast<int>(way * facesInATumble) * 3 + isDefender) % dieFaces);
  }));
}

void BattleSideView::StressHits(double seconds) {
  Start(Tween(seconds, [this](float way) { TransformOf(*hits).SetLocalScale(vec3(glm::mix(1.4f, 1.0f, way))); }));
}

void BattleSideView::TakeBlow(const std::string& text, double seconds) {
  blowText->SetText(text);
  // Two flashes at once would both write the same alpha and scale, so the earlier one ends here.
  // Other animations of this side continue.
  flashing.Stop();
  // The blow grows during the first third, a little beyond its full size and back, and fades
  // during the last third. At 0.5 of the way, 3 * 0.5 is capped to 1, so it is fully visible. The
  // tween is linear so that these are thirds of the real time.
  const auto flash = [this](float way) {
    blow->alpha = std::min(1.0f, 3 * (1 - way));
    TransformOf(*blow).SetLocalScale(vec3(glm::mix(0.4f, 1.0f, Eased(Ease::OutBack, std::min(1.0f, 3 * way)))));
  };
  flashing = Start(Tween(seconds, flash, Ease::Linear));
}

DESCRIBE_RECORD(BattleSideView, void, MEMBER(isDefender, "isDefender"), MEMBER(plate, "plate"), MEMBER(badge, "badge"),
                MEMBER(die, "die"), MEMBER(title, "title"), MEMBER(role, "role"), MEMBER(hits, "hits"),
                MEMBER(reasons, "reasons"), MEMBER(fighters, "fighters"), MEMBER(holdings, "holdings"),
                MEMBER(ambushCard, "ambushCard"), MEMBER(avatar, "avatar"), MEMBER(blow, "blow"),
                MEMBER(blowText, "blowText"), MEMBER(separator, "separator"))

}  // namespace client::match
