/*
 * Plans and runs the camera's flights over the board. Locations register themselves with the
 * manager when they awake, and the manager looks them up by entity and flavor. The functions that
 * return commands choose the goal at the time of the call, by testing poses with SeesWell() and
 * searching with nearestView(). Only when the command runs does RunCameraFendril check the
 * restrictions, interrupt the flight before it, and move the camera frame by frame. The manager
 * keeps a weak pointer to the latest flight. It also remembers where players left the camera and
 * where something was last chosen, which FlightBack() combines.
 */
#include "client/match/camera/camera_locations.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/data/playmat_data.h"
#include "client/match/magnifier/beside.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/kavon_move_context.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "client/shell/chat/chat_view.h"
#include "client/ui/pools/pool_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/noop.h"
#include "game/attributes.h"
#include "platform/animation/easing.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// Returns how much of the window's right side the open chat covers, in pixels.
float coveredByChat() {
  const auto* chat = Finder::TryFind<ChatView>();
  if (!chat || !chat->chatPanel->ActiveInHierarchy()) return 0;
  // In a window 1920 pixels wide, with a panel that begins at x = 1500, this returns 420.
  return Camera::Main()->PixelRect().Max().x - ScreenAreaOf(*chat->chatPanel).Min().x;
}

CommandPtr stay() { return std::make_shared<Noop>(); }

double secondsBetween(const CameraLocationManager& manager, const CameraPose& start, const CameraPose& end) {
  // The focus is a point on the ground, so its y is the z of the scene, and the height of the
  // camera takes the place of y.
  const auto placeOf = [](const CameraPose& pose) { return vec3(pose.focus.x, pose.height, pose.focus.y); };
  const TemplatePtr flight =
      ChooseTemplate(manager, "match/flights", WithCameraMoveContext({}, placeOf(start), placeOf(end)));
  return OrThrow(PoolManager::Get().Prototype(flight).Find<CameraFlight>()).seconds;
}

}  // namespace

void RunCameraFendril::Interrupt() {
  // A flight that has already ended must not count as interrupted afterwards. The flag is set
  // before MarkCompleted(), so whatever that call sets off can already read it.
  if (Completed()) return;
  interrupted = true;
  MarkCompleted();
}

Steps<Wait> RunCameraFendril::execute() {
  const Ref<CameraControlProvider> control = Finder::TryFind<CameraControlProvider>();
  if (!control) co_return;
  // These checks come before the interruption, so a flight that isn't allowed leaves the current
  // one alone.
  if (!control->AutoCameraMovementAllowed() && !ignoreAutoRestrictions) co_return;
  if (control->InStrategicView && !ignoreStrategicViewRestrictions) co_return;
  CameraLocationManager& locations = CameraLocationManager::Get();
  // This must precede the comparison with the destination. Otherwise, a flight in progress could
  // carry the camera away from a destination that it is just passing.
  locations.InterruptTransition();
  const CameraPose start = control->Pose();
  if (start.Near(destination)) co_return;

  const double seconds = secondsBetween(locations, start, destination);
  locations.flight = std::static_pointer_cast<RunCameraFendril>(shared_from_this());
  control->InStrategicView = control->MovedByPlayer = false;
  control->Place(start);  // ends a zoom in progress, which would interrupt this flight
  for (double flown = 0; flown < seconds;) {
    co_yield NextFrame{};
    // The camera's control may have been destroyed while this waited for the frame, so the
    // reference is tested again.
    if (!control) co_return;
    flown += Clock::Main().DeltaTime();
    // Without the limit of 1, the last frame would overshoot: if 0.39 of 0.4 seconds have passed
    // and the next frame takes 0.02, the quotient is 1.025. With it, the flight ends at the
    // destination. The easing starts and ends slowly: after a quarter of the time, an eighth of
    // the way is done.
    const float way = Eased(Ease::InOutQuad, static_cast<float>(std::min(flown / seconds, 1.0)));
    control->Place({glm::mix(start.focus, destination.focus, way), glm::mix(start.height, destination.height, way)});
  }
}

CameraPose EntityCameraLocation::Pose() const {
  const vec3 place = TransformOf(*this).Position();
  const CameraControlProvider& control = CameraControlProvider::Get();
  // The object's own height is ignored: at (3, 2, -5), it gives the focus (3, -5). The bounds may
  // then still change the pose.
  return control.Bounded({{place.x, place.z}, height.value_or(control.maxHeight)});
}

void EntityCameraLocation::onAwake() {
  // If there is no manager, the location stays unregistered, and no flight can find it.
  if (auto* manager = Finder::TryFind<CameraLocationManager>()) manager->Register(*this);
}

CameraLocationManager& CameraLocationManager::Get() { return Finder::FindOrThrow<CameraLocationManager>(); }

void CameraLocationManager::onStart() {
  listening = {
      KavonMatchHub::Get().MatchArrived.Listen([this] { setCameraStartLocation(); }),
      Selection::Get().SelectionEnded.Listen([this](const RootSelection& question) { noteChoice(question); }),
  };
}

void CameraLocationManager::setCameraStartLocation() {
  const std::string named = MatchEntities().Playmat()->GetAttributeValue(KavonAttributes::StartingCameraAnchor, {});
  // If the board has no location with this name, the camera stays where it is. Otherwise it jumps
  // there without a flight.
  if (const auto* start = findOnBoard(named.empty() ? "GameStart" : named))
    CameraControlProvider::Get().Place(start->Pose());
}

void CameraLocationManager::Register(EntityCameraLocation& location) { locations.emplace_back(&location); }

// Searches from the newest registration to the oldest, so that the later of two equal locations
// wins. Destroyed ones stay in the list, so each reference is tested before use. So is its data,
// which callers may therefore dereference in the result.
const EntityCameraLocation* CameraLocationManager::find(EntityID entity, const std::string& flavor) const {
  const auto found = std::find_if(locations.rbegin(), locations.rend(), [&](const Ref<EntityCameraLocation>& each) {
    return each && each->Data() && each->Data()->ID() == entity && std::ranges::count(each->flavors, flavor);
  });
  return found == locations.rend() ? nullptr : found->Get();
}

const EntityCameraLocation* CameraLocationManager::findOnBoard(const std::string& flavor) const {
  const KavonEntities* entities = TryMatchEntities();
  return entities ? find(entities->Board()->ID(), flavor) : nullptr;
}

// Climbs from the entity through its parents to the first clearing or forest, which may be the
// entity itself. If there is none, the result is nullptr.
const EntityCameraLocation* CameraLocationManager::findAround(EntityID entity) const {
  const EntityComponent* node = MatchEntities().Find(entity);
  while (node && !Is(*node, KavonEntityFlags::BoardNode)) node = node->Parent();
  return node ? find(node->ID(), "Default") : nullptr;
}

// Looks only at the direct children of each place on the board, so a pawn nested deeper isn't
// found. The result is also nullptr if the pawn's place has no location with this flavor.
const EntityCameraLocation* CameraLocationManager::findOwnPawn(const std::string& flavor) const {
  const KavonEntities& entities = MatchEntities();
  const auto isOwnPawn = [player = entities.GetActiveLocalPlayerID()](const EntityComponent* piece) {
    return piece->OwningPlayerID() == player && Is(*piece, KavonEntityFlags::Pawn);
  };
  for (const EntityComponent* node : entities.Board()->Children())
    if (std::ranges::any_of(node->Children(), isOwnPawn)) return find(node->ID(), flavor);
  return nullptr;
}

bool CameraLocationManager::SeesWell(vec3 point, std::optional<CameraPose> from, float rightMargin) const {
  const CameraControlProvider& control = CameraControlProvider::Get();
  const Camera& camera = control.TargetCamera();
  const vec2 window = camera.PixelRect().Size();
  // The smaller ratio scales the margins: in a window of 1280 by 720, a margin of 300 units covers
  // 200 pixels. `rightMargin` is already in pixels, so it isn't scaled.
  const float unit = std::min(window.x / 1920, window.y / 1080);
  const Rect open = Rect::Between(vec2(leftMargin, bottomMargin) * unit, window - vec2(rightMargin, topMargin * unit));
  const vec3 corner(reach.x, 0, reach.y);
  const auto isOpen = [&](vec3 place) {
    if (from) {
      const CameraStand stand = control.StandOf(*from);
      // WorldToScreen() projects from where the camera is now. So the place is first expressed
      // relative to the imagined stand, and then put in the same position relative to the real
      // camera. There it has the screen position that it would have from the imagined stand.
      place = TransformOf(camera).PointToWorld(glm::inverse(stand.rotation) * (place - stand.position));
    }
    return open.Contains(camera.WorldToScreen(place));
  };
  // Two opposite corners stand for the whole extent. With a reach of (2, 1), a place at (5, 0, 5)
  // is tested at (3, 0, 4) and (7, 0, 6), and for the hints at a point further along z.
  return isOpen(point - corner) && isOpen(point + corner) && isOpen(point + vec3(0, 0, hintReach));
}

CommandPtr CameraLocationManager::GoToLocationCommand(EntityID entity, const std::string& flavor,
                                                      bool ignoreAutoRestrictions,
                                                      bool ignoreStrategicViewRestrictions) {
  const bool isPlaymat = entity == MatchEntities().Playmat()->ID();
  const EntityCameraLocation* location = isPlaymat ? findOnBoard(flavor) : find(entity, flavor);
  if (!location && flavor == "Default") location = findAround(entity);  // for a building, use its clearing
  if (!location) return stay();
  const bool isNode = Is(*location->Data(), KavonEntityFlags::BoardNode);
  const vec3 place = TransformOf(*location).Position();
  // What others do may happen under the open chat, but not the player's own battle, or what a question offers.
  const float covered = ignoreAutoRestrictions ? coveredByChat() : 0;
  if (isNode && !ignoreStrategicViewRestrictions && SeesWell(place, std::nullopt, covered)) return stay();
  // Only a location with a height of its own is a close-up; others get their own pose as the goal.
  // The goal is fixed here, from the camera's pose at the time of the call, while the start of the
  // flight is read when the command runs.
  const bool mayPan = isNode && location->height && !ignoreStrategicViewRestrictions;
  const CameraPose goal = mayPan ? nearestView({place}, CameraControlProvider::Get().Pose()) : location->Pose();
  return std::make_shared<RunCameraFendril>(goal, ignoreAutoRestrictions, ignoreStrategicViewRestrictions);
}

CommandPtr CameraLocationManager::FlightTo(EntityID entity, const std::string& location) {
  const EntityCameraLocation* goal = find(entity, location);
  // For any other location there is no start, and the flight is passed on to GoToLocationCommand()
  // below.
  const EntityCameraLocation* start = location == "TutorialSelection" ? findOwnPawn(location) : nullptr;
  if (!goal || !start || start == goal) return GoToLocationCommand(entity, location, true);
  const auto isSeenWell = [&](const auto* end) { return SeesWell(TransformOf(*end).Position()); };
  if (isSeenWell(start) && isSeenWell(goal)) return stay();
  CameraPose between = goal->Pose();
  // The camera looks at the middle between the two, from the height of the goal: for (0, 0) and
  // (8, 4), at (4, 2).
  between.focus = glm::mix(start->Pose().focus, between.focus, 0.5f);
  return std::make_shared<RunCameraFendril>(between, true, false);
}

CommandPtr CameraLocationManager::PanTo(EntityID entity) {
  const EntityCameraLocation* location = findAround(entity);
  const vec3 place = location ? TransformOf(*location).Position() : vec3(0);
  // Without a location, `place` is only a filler, and the first condition keeps it from being
  // tested.
  if (!location || SeesWell(place)) return stay();
  const CameraControlProvider& camera = CameraControlProvider::Get();
  return std::make_shared<RunCameraFendril>(camera.Bounded({{place.x, place.z}, camera.Pose().height}), true, false);
}

CommandPtr CameraLocationManager::GoToFullBoardCommand(const std::string& flavor) {
  const EntityCameraLocation* board = findOnBoard(flavor);
  // This flight takes place even if the player has just moved the camera, but not in the strategic
  // view.
  return board ? std::make_shared<RunCameraFendril>(board->Pose(), true, false) : stay();
}

CommandPtr CameraLocationManager::EnsureVisible(const std::vector<EntityID>& entities) {
  const auto isOutOfSight = [&](EntityID id) {
    const EntityCameraLocation* location = findAround(id);
    return location && !SeesWell(TransformOf(*location).Position());
  };
  // Entities without a place on the board don't count as out of sight, so a list that is empty or
  // has only such entities moves nothing.
  if (std::ranges::none_of(entities, isOutOfSight)) return stay();
  return GoToLocationCommand(MatchEntities().Board()->ID());
}

CommandPtr CameraLocationManager::BringIntoView(const std::vector<EntityID>& entities) {
  std::vector<vec3> places;
  for (const EntityID entity : entities)
    if (const EntityCameraLocation* place = findAround(entity)) places.push_back(TransformOf(*place).Position());
  const CameraPose now = CameraControlProvider::Get().Pose();
  // If none of the entities lie on the board, `places` is empty and nearestView() returns `now`,
  // so the camera stays.
  const CameraPose view = nearestView(places, now);
  return view.Near(now) ? stay() : std::make_shared<RunCameraFendril>(view, true, false);
}

CameraPose CameraLocationManager::nearestView(const std::vector<vec3>& places, CameraPose from) const {
  const float chat = coveredByChat();
  const auto seesAll = [&](const CameraPose& pose) {
    return std::ranges::all_of(places, [&](vec3 place) { return SeesWell(place, pose, chat); });
  };
  // This also handles empty `places`, for which all_of() is true. The code below needs at least
  // one place.
  if (seesAll(from)) return from;
  vec3 low = places[0], high = low;
  for (const vec3 place : places) low = glm::min(low, place), high = glm::max(high, place);
  // This is the middle of the box around the places, not their average: x values of 0, 2 and 10
  // give 5.
  const vec3 middle = glm::mix(low, high, 0.5f);
  const CameraControlProvider& control = CameraControlProvider::Get();
  constexpr float step = 0.125f;
  // At rest, the bounds would keep the eastern clearings under the chat. So the camera may then go further east, but no
  // further than the land fills the window.
  const float furthestEast = chat > 0 ? 3.5f : 0;
  // The order of the loops sets the preference: first no shift to the east, then the least rise,
  // then the shortest pan. From height 10 with a maximum of 18, the heights 10, 11, 12 and so on
  // up to 17 are tried. The steps are exact in binary, so `way` reaches 1 precisely.
  for (float east = 0; east <= furthestEast; east += 0.25f) {
    for (float rise = 0; rise < 1; rise += step) {
      for (float way = 0; way <= 1; way += step) {
        CameraPose pose = control.Bounded(
            {glm::mix(from.focus, vec2(middle.x, middle.z), way), glm::mix(from.height, control.maxHeight, rise)});
        // The shift is added after Bounded(), because the bounds could take it back.
        pose.focus.x += east;
        if (seesAll(pose)) return pose;
      }
    }
  }
  return OrThrow(findOnBoard("Default")).Pose();
}

CommandPtr CameraLocationManager::FlightBack(AccountID player) {
  const EntityComponent* turnPlayer = MatchEntities().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  const bool othersPlay = turnPlayer && !IsPlayedHere(turnPlayer->OwningPlayerID());
  const CameraPose now = CameraControlProvider::Get().Pose();
  const auto recorded = playerLocations.find(player);
  const CameraPose left = recorded == playerLocations.end() ? OrThrow(findOnBoard("Default")).Pose() : recorded->second;

  std::vector<vec3> needed;
  const auto need = [&](const EntityCameraLocation* place) {
    if (place) needed.push_back(TransformOf(*place).Position());
  };
  SelectionNode* question = Selection::Get().CurrentChoice();
  if (const auto* list = question ? question->As<IEntityListSelection>() : nullptr)
    for (const EntityID offered : list->AvailableSelections()) need(findAround(offered));
  // The last choice only matters if the question offers nothing on the board.
  if (needed.empty()) need(findAround(lastChosen));
  need(findOwnPawn("Default"));  // wanderers act only where they stand
  // The search may start from where the player left the camera, but its result is compared with
  // where the camera is now. So the camera returns even if everything needed is already in sight.
  const CameraPose view = nearestView(needed, othersPlay ? now : left);
  return view.Near(now) ? stay() : std::make_shared<RunCameraFendril>(view, true, false);
}

void CameraLocationManager::noteChoice(const RootSelection& question) {
  // In a battle, declining only means that the player uses no card, so nothing was taken back.
  if (question.Declined() && !MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle()) lastChosen = {};
  // Goes from the current step of the question up through its parents, and stops at the first
  // choice that lies on the board. If there is none, the earlier value stays.
  for (const SelectionNode* node = &question.Current(); node; node = node->Parent()) {
    const auto* list = node->As<IEntityListSelection>();
    for (const EntityID chosen : list ? list->PreviousSelections() : std::vector<EntityID>()) {
      const EntityCameraLocation* place = findAround(chosen);
      if (!place) continue;
      // The ID of the clearing or forest is stored, not that of the chosen piece, so it still
      // names the same place after the piece has moved.
      lastChosen = place->Data()->ID();
      return;
    }
  }
}

CommandPtr CameraLocationManager::GoToPlayerChangedLocation(AccountID lastPlayer, AccountID newPlayer) {
  // This is cleared even if the camera stays, because a choice counts only within its turn.
  lastChosen = {};
  return IsPlayedHere(lastPlayer) && !IsPlayedHere(newPlayer) ? GoToFullBoardCommand() : stay();
}

CommandPtr CameraLocationManager::RunGameStart() {
  if (MatchEntities().Playmat()->GetAttributeValue(KavonAttributes::SkipCameraIntro, false)) return stay();
  return GoToLocationCommand(MatchEntities().Board()->ID());
}

bool CameraLocationManager::MoveCommandRunning() const {
  // The pointer is empty once the command has been destroyed, and such a flight counts as ended.
  const auto last = flight.lock();
  return last && !last->Completed();
}

void CameraLocationManager::InterruptTransition() {
  if (const auto last = flight.lock()) last->Interrupt();
}

void CameraLocationManager::RecordPlayerLocation() {
  // This comes before the check of the strategic view, so the last choice is forgotten even when
  // no pose is recorded.
  lastChosen = {};
  // Outside of the strategic view, the player can't zoom out as far.
  if (CameraControlProvider::Get().InStrategicView) return;
  if (const KavonEntities* entities = TryMatchEntities())
    playerLocations[entities->GetActiveLocalPlayerID()] = CameraControlProvider::Get().Pose();
}

void CameraLocationManager::ForgetPlayerLocation() { playerLocations.erase(MatchEntities().GetActiveLocalPlayerID()); }

bool CameraLocationManager::IsWherePlayerLeftIt() const {
  const auto recorded = playerLocations.find(MatchEntities().GetActiveLocalPlayerID());
  // Without a recorded pose, the answer is false.
  return recorded != playerLocations.end() && recorded->second.Near(CameraControlProvider::Get().Pose());
}

DESCRIBE_RECORD(CameraFlight, void, MEMBER(seconds, "seconds"))
DESCRIBE_RECORD(EntityCameraLocation, void, MEMBER(flavors, "flavors"), MEMBER(height, "height"))
DESCRIBE_RECORD(CameraLocationManager, void, MEMBER(leftMargin, "leftMargin"), MEMBER(topMargin, "topMargin"),
                MEMBER(bottomMargin, "bottomMargin"), MEMBER(reach, "reach"), MEMBER(hintReach, "hintReach"))

}  // namespace client::match
