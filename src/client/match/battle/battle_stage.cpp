/*
 * Opens, fills, fades and closes the stage on which a battle is shown, and marks the battle's
 * clearing on a small map. Open() leaves the stage active but transparent, so a Fade(true) has to
 * follow before the player sees it. While it is open, Show() updates both sides and the caption.
 * Close() deactivates it at once, without fading.
 */
#include "client/match/battle/battle_stage.h"

#include <algorithm>
#include <cmath>

#include "client/match/board/board_view.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/moves/spaces.h"
#include "client/ui/views/entity_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/animation/tween.h"
#include "platform/content/picture.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

constexpr double stageFadeSeconds = 0.15;
// How far the pieces of a clearing reach from its middle.
constexpr vec2 clearingReach{130, 70};

}  // namespace

void BattlePlace::Show(EntityID clearing) {
  const auto* board = Scenes::Main().Find<BoardView>();
  if (!board) return Object().SetActive(false);
  const auto& nodes = MatchEntities().Board()->Children();
  // The index of a clearing among the board's children links it to its node on the drawn map, so
  // both must use the same order.
  const auto index = std::ranges::find(nodes, clearing, &EntityComponent::ID) - nodes.begin();
  const MapPlaces places = board->Places();
  const auto drawn = std::ranges::find(places.nodes, index, &MapPlaces::Node::index);
  Object().SetActive(drawn != places.nodes.end());
  // Past this line, `drawn` points to a node and may be dereferenced.
  if (!Object().ActiveSelf()) return;
  land->SetShown(Content::Main().Load<Picture>("art/maps/" + EnumUtil::ToString(board->map)));
  // Anchors are fractions of the map, counted from the bottom, while the node's position counts
  // from the top. On a map of 1000 by 800, the node (250, 200) gives (0.25, 0.75). As both anchors
  // are the same point, the mark stays on its clearing at any size of the map.
  const vec2 at{drawn->position.x / places.size.x, 1 - drawn->position.y / places.size.y};
  RectOf(*mark).SetAnchors(at, at);
}

void BattleStage::Open(const BattleReport& report) {
  // Transparent before it becomes active, so that the contents of the previous battle don't flash
  // up.
  OrThrow(Object().Find<CanvasGroup>()).alpha = 0;
  Object().SetActive(true);
  suit->SetShown(Content::Main().Load<Picture>("art/suits/" + EnumUtil::ToString(report.suit)));
  LeaveFree(report.clearing);
  if (place) place->Show(report.clearing);
  // An open tooltip or enlarged card would hide part of the battle.
  if (auto* magnifier = Finder::TryFind<ZarqManager>()) magnifier->PutAway();
  Show(report);
}

void BattleStage::LeaveFree(EntityID clearing) {
  if (!dodge) return;
  RectTransform& rect = RectOf(*window);
  // The home position is remembered once, before the first move. The window returns there before
  // each measurement, because the clearing is measured relative to the window. Measured from a
  // lowered window, the same clearing could seem uncovered, and repeated calls would give changing
  // results.
  if (!home) home = rect.AnchoredPosition();
  rect.SetAnchoredPosition(*home);
  const EntityView* view = ViewManager::Get().Find(clearing);
  if (!view) return;
  const vec3 middle = PlaceUnder(view->Object(), *window).position;
  const Rect& area = rect.Area();
  // With area.y = -150 and a width of 400, a clearing at (250, -200) makes the window move: -200 +
  // 70 is above -150, and 250 - 130 is less than 200. At (250, -230) it stays, because -160 is
  // below -150.
  if (middle.y + clearingReach.y > area.y && std::abs(middle.x) - clearingReach.x < area.width / 2) {
    rect.SetAnchoredPosition(*home - vec2(0, *dodge));
  }
}

void BattleStage::Show(const BattleReport& report) {
  attacker->Show(report.attacker);
  defender->Show(report.defender);
  caption->SetText(report.caption);
}

Steps<Wait> BattleStage::Fade(bool visible) {
  CanvasGroup* group = &OrThrow(Object().Find<CanvasGroup>());
  // Input changes at once, not at the end of the fade, so a stage that is fading out already
  // ignores clicks.
  group->interactable = group->blocksRaycasts = visible;
  fading.Stop();
  // The fade starts from the present alpha, so one that reverses another halfway doesn't jump. If
  // the alpha is already right, there is nothing to wait for.
  const float from = group->alpha;
  const float to = visible ? 1 : 0;
  if (from == to) co_return;
  // The tween captures copies, because it may still run when this routine and its local variables
  // are gone.
  fading = Start(Tween(stageFadeSeconds, [=](float way) { group->alpha = glm::mix(from, to, way); }));
  co_yield fading;
}

void BattleStage::Close() {
  // Show() doesn't reset a flashing blow, so without this a flash cut off here would still be
  // visible in the next battle.
  attacker->Clear();
  defender->Clear();
  Object().SetActive(false);
}

DESCRIBE_RECORD(BattlePlace, void, MEMBER(land, "land"), MEMBER(mark, "mark"))
DESCRIBE_RECORD(BattleStage, void, MEMBER(window, "window"), MEMBER(attacker, "attacker"), MEMBER(defender, "defender"),
                MEMBER(suit, "suit"), MEMBER(caption, "caption"), MEMBER(place, "place"), MEMBER(pace, "pace"),
                MEMBER(dodge, "dodge"))

}  // namespace client::match
