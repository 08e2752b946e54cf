/*
 * Draws the combatants of a battle in rows and animates their falls and charges.
 * BattleRank::Show() matches combatants to its figures by piece, creates those it lacks, and then
 * lets arrange() place the row. A charge is a tween that calls arrange() with a changing offset,
 * so both share one way of computing positions.
 */
#include "client/match/battle/battle_figures.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "client/match/model/kavon_entities.h"
#include "client/ui/views/entity_view.h"
#include "platform/animation/tween.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"

namespace client::match {
namespace {

constexpr double fallSeconds = 0.4;
constexpr float fallenOpacity = 0.35f;
// How far a charge goes, in heights of a figure.
constexpr float chargeReach = 0.45f;

}  // namespace

void BattleFigure::Bind(const Combatant& combatant, bool looksLeft) {
  piece = combatant.piece;
  EntityComponent* shown = MatchEntities().Find(piece);
  // Only the player's entity knows which character a pawn is.
  if (shown && combatant.kind == KavonEntityFlags::Pawn) {
    shown = MatchEntities().GetPlayerByAccount(shown->OwningPlayerID());
  }
  OrThrow(Object().Find<EntityView>()).Init(shown, nullptr);
  // Only warriors and pawns are mirrored to face the enemy; pictures of buildings, tokens and
  // items keep their orientation.
  if (looksLeft && combatant.Fights()) TransformOf(*picture).SetLocalScale({-1, 1, 1});
}

void BattleFigure::Fall() {
  // Show() calls this again for each fallen combatant on every update, so the animation must start
  // only the first time.
  if (std::exchange(fallen, true)) return;
  cross->SetActive(true);
  Start(Tween(fallSeconds, [this](float way) {
    picture->SetTint(Color().WithOpacity(glm::mix(1.0f, fallenOpacity, way)));
    puff->Object().SetActive(way < 1);
    puff->SetTint(Color().WithOpacity(1 - way * way));
    TransformOf(*puff).SetLocalScale(vec3(0.6f + 0.7f * way));
    TransformOf(*cross).SetLocalScale(vec3(glm::mix(1.8f, 1.0f, way)));
  }));
}

void BattleRank::Show(const std::vector<Combatant>& combatants, bool looksLeft) {
  facesLeft = looksLeft;
  std::vector<Ref<BattleFigure>> inOrder;
  for (const Combatant& combatant : combatants) {
    if (combatant.Fights() != holdsFighters) continue;
    inOrder.emplace_back(&figureFor(combatant));
    if (combatant.fallen) inOrder.back()->Fall();
    inOrder.back()->SetInjured(combatant.injured);
  }
  figures = std::move(inOrder);
  // While a charge runs, its next step arranges the new row anyway; placing it here would make the
  // figures jump back for a moment.
  if (charging.Ended()) arrange(0);
}

BattleFigure& BattleRank::figureFor(const Combatant& combatant) {
  // Searches the previous row, which Show() replaces only after its loop.
  for (const Ref<BattleFigure>& known : figures) {
    if (known->Piece() == combatant.piece) return *known;
  }
  BattleFigure& made = OrThrow(figure->Instantiate(&Object()).Find<BattleFigure>());
  // Figures that stand further back are drawn first.
  made.Object().SetSiblingIndex(0);
  made.Bind(combatant, facesLeft);
  return made;
}

void BattleRank::Clear() {
  // The tween uses the figures, so it must end before they are destroyed.
  charging.Stop();
  for (const Ref<BattleFigure>& each : std::exchange(figures, {})) each->Object().DestroyNow();
}

void BattleRank::Charge(double seconds) {
  charging.Stop();
  const auto rush = [this](float way) {
    // Half a sine wave: 0 at the start, 0.45 heights halfway, and exactly 0 at the end, free of
    // rounding.
    arrange(way < 1 ? chargeReach * std::sin(way * std::numbers::pi_v<float>) : 0);
  };
  charging = Start(Tween(seconds, rush, Ease::OutQuad));
}

void BattleRank::arrange(float advance) {
  const vec2 area = RectOf(*this).Size();
  const float gaps = static_cast<float>(std::max<std::size_t>(figures.size(), 2) - 1);
  // For an area of 500 by 100 and a spacing of 0.7, five figures stand 70 apart, but nine only 400
  // / 8 = 50.
  const float step = std::min(spacing * area.y, (area.x - area.y) / gaps);
  float x = (area.x - area.y) / 2;
  for (const Ref<BattleFigure>& each : figures) {
    const float ahead = x + (each->Fallen() ? 0 : advance * area.y);
    RectOf(*each).Place(vec2(0.5f), vec2(0.5f), {facesLeft ? -ahead : ahead, 0}, vec2(area.y));
    x -= step;
  }
}

DESCRIBE_RECORD(BattleFigure, void, MEMBER(picture, "picture"), MEMBER(puff, "puff"), MEMBER(cross, "cross"),
                MEMBER(plaster, "plaster"))
DESCRIBE_RECORD(BattleRank, void, MEMBER(figure, "figure"), MEMBER(holdsFighters, "holdsFighters"),
                MEMBER(spacing, "spacing"))

}  // namespace client::match
