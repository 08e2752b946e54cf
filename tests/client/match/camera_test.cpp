/*
 * Checks where the camera over the board looks: after drags, keys, wheel and touch, on flights
 * that the game starts, and when it goes back to a player's own view. CameraControlProvider holds
 * the pose, a focus on the ground and a height, and keeps it within bounds. CameraLocationManager
 * makes the flights and remembers where a player left the camera. Most tests first zoom in on a
 * clearing to leave the rest position, then run a flight through Fly and judge by what is seen
 * well, by the pose or by the time it took, where 0 means that nothing had to move.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "client/match/board_fixture.h"
#include "client/match/camera/camera_commands.h"
#include "client/match/camera/camera_input.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/camera/camera_relative_root.h"
#include "client/match/camera/dolly.h"
#include "client/match/camera/rigs.h"
#include "client/match/camera/strategic_view.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/magnifier/beside.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/pump/command_tables.h"
#include "client/match/sequences/watching.h"
#include "client/shell/chat/chat_view.h"
#include "client/ui/entities/entity_commands.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/selection_request.h"
#include "game/entities/entity_names.h"
#include "game/records/game_messages.h"
#include "game/setup/game_options.h"
#include "platform/content/content.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/window/window.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

using enum Factions;

// Adds ways to move the camera and to judge what it shows. The helpers need a match that has
// begun, since they look up views by the index of their node.
class CameraTest : public BoardFixture {
 protected:
  static CameraControlProvider& Control() { return CameraControlProvider::Get(); }
  static CameraLocationManager& Locations() { return CameraLocationManager::Get(); }
  // At rest the camera has exactly its greatest normal height and sees the outer clearings well.
  // The strategic view is higher still and so doesn't count as rest.
  bool AtRest() const {
    const auto seen = [&](int node) { return SeesWell(node); };
    return Control().Pose().height == Control().maxHeight && std::ranges::all_of(std::array{0, 2, 8, 10, 11}, seen);
  }
  bool SeesWell(int node) const { return Locations().SeesWell(TransformOf(View(node)).Position()); }
  // Whether all clearings that the open question offers can be seen well.
  bool SeesOffered() const {
    const std::vector<EntityID> offered = Question()->As<IEntityListSelection>()->AvailableSelections();
    // Without the check for an empty offer, all_of would answer true for nothing at all. The open
    // question has to be one that offers entities.
    return !offered.empty() && std::ranges::all_of(offered, [](EntityID id) {
      return Locations().SeesWell(TransformOf(*ViewManager::Get().Find(id)).Position());
    });
  }

  static void ExpectOnlyLand() {
    // Sends a ray through each corner of the picture and finds where it meets the ground at height
    // 0. From a height of 10 with a direction of -0.5 in y, that is 20 along the ray. The land
    // reaches from -16 to 16 in x and from -10 to 10 in z.
    for (const vec2 corner : {vec2(0, 0), vec2(0, 1), vec2(1, 0), vec2(1, 1)}) {
      const Ray ray = Camera::Main()->ViewportRay(corner);
      const vec3 ground = ray.At(-ray.origin.y / ray.direction.y);
      EXPECT_TRUE(Rect(-16, -10, 32, 20).Contains({ground.x, ground.z})) << ground.x << ", " << ground.z;
    }
  }
  // As close as it goes.
  void ZoomInOn(int node) {
    // Five notches are more than the range holds, so the camera ends at its least height. The two
    // seconds let it come to rest, and they also outlast the time in which flights hold back after
    // the player's input.
    Script().Move(OnScreen(node)).Wheel({0, 5});
    Play(2);
  }
  // Answers how long it took.
  double Fly(const CommandPtr& flight) {
    // Measures in the time of the game. A flight that is complete as soon as it is executed takes
    // exactly 0, because no frame runs in between, and several tests rely on that.
    const double start = Clock::Main().Time();
    Execute(flight);
    EXPECT_TRUE(RunUntil([&] { return flight->Completed(); }, 2));
    return Clock::Main().Time() - start;
  }
  // As if the turn of this player had begun.
  void BeginTurnOf(AccountID player) {
    // Must be read before the attribute is changed, because the flight depends on who had the turn
    // before and who has it now.
    const AccountID last = Tree().Playmat()->GetAttributeValue(KavonAttributes::CurrentTurnPlayer, {});
    MutableAttributes turn;
    turn.SetAttribute(KavonAttributes::CurrentTurnPlayer, player);
    Tree().Playmat()->ModifyAttribute(turn.GetAttribute(KavonAttributes::CurrentTurnPlayer));
    Fly(Locations().GoToPlayerChangedLocation(last, player));
  }
};

// Tries narrow and wide windows on both maps. The wider the picture, the sooner its corners pass
// the edge of the land; the narrower, the harder it is to fit all clearings.
TEST_F(CameraTest, EveryWindowShowsAllClearingsAtRestAndNeverTheEdgeOfTheLand) {
  for (const MapLayout map : {MapLayout::Fall, MapLayout::Winter}) {
    Restart();
    Begin({Person(OstrelBryx), Computer(SkerraDynasties)}, map);
    for (const ivec2 size : {ivec2(1280, 720), ivec2(1024, 768), ivec2(1680, 720)}) {
      SCOPED_TRACE(size.x);
      Platform::Main().MainWindow().Resize(size, false);
      RunFor(0.1);
      for (const float zoom : {0.0f, 0.5f, 1.0f})
        for (const vec2 far : {vec2(-99, -99), vec2(-99, 99), vec2(99, -99), vec2(99, 99)}) {
          // The wished places lie far outside of the land in all four directions, so what is
          // tested is how Bounded pulls them back, at the least, middle and greatest height.
          Control().Place(Control().Bounded({far, glm::mix(Control().minHeight, Control().maxHeight, zoom)}));
          ExpectOnlyLand();
        }
      Fly(Locations().GoToFullBoardCommand("StrategicView"));
      ExpectOnlyLand();

      Fly(Locations().GoToFullBoardCommand());
      for (int node = 0; node < 19; ++node) EXPECT_TRUE(SeesWell(node)) << node;
      RunFor(0.1);
      // Looks at four points near the rim of each clearing and asks what the pointer would hit
      // there. The clearing has to come first, so no panel may lie over it.
      for (int node = 0; node < 12; ++node)
        for (const vec3 rim : {vec3(-1.3, 0, 0), vec3(1.3, 0, 0), vec3(0, 0, -0.8), vec3(0, 0, 0.8)}) {
          std::vector<PointerHit> hits;
          const vec3 point = TransformOf(View(node)).Position() + rim;
          EventSystem::Current()->RaycastAll(Camera::Main()->WorldToScreen(point), hits);
          EXPECT_TRUE(hits.at(0).object->IsBelow(View(node))) << hits[0].object->Name() << " covers " << node;
        }
    }
  }
}

TEST_F(CameraTest, TheGroundFollowsADragAndTheKeysAndComesToRest) {
  Begin();
  const vec2 start = OnScreen(5), pull(60, -30);
  Script().Drag(start, start + pull, 3);
  Play();
  // The map may glide on after the drag, so the pull of 60 is a lower bound here, less one pixel
  // for rounding. In y the pull is negative and the bound is turned round.
  EXPECT_GE(OnScreen(5).x, start.x + pull.x - 1);
  EXPECT_LE(OnScreen(5).y, start.y + pull.y + 1);
  // After a drag the camera is the player's for a while, and the game may not move it by itself.
  // Two seconds later it may again.
  EXPECT_FALSE(Control().AutoCameraMovementAllowed());
  RunFor(2);
  EXPECT_TRUE(Control().AutoCameraMovementAllowed());

  const float dragged = OnScreen(5).x;
  auto& disabler = View(0).CreateChild("Panel").Add<CameraPanHotkeyDisabler>();
  disabler.Event_UpdateHotkeysEnabled(false);
  Script().Hold(platform::Key::D, 10);
  Play(1);
  EXPECT_EQ(OnScreen(5).x, dragged);
  // The disabler is destroyed without having allowed the keys again. They must work all the same,
  // or a closed panel would block them for the rest of the match.
  disabler.Object().Destroy();
  Script().Hold(platform::Key::D, 10);
  Play(1);
  // The camera goes to the right, so the ground moves to the left on the screen.
  EXPECT_LT(OnScreen(5).x, dragged - 30);
}

TEST_F(CameraTest, TheGroundStaysWhereItIsLetGoOutsideOfTheWindow) {
  Begin();
  const vec2 start = OnScreen(5);
  Script().Move(start).Do([](InputState& state) { state.mouseButtons.Press(InputState::MouseButton::Left); });
  Script().Move(start + vec2(60, 0)).Do([](InputState& state) {
    // The button is let go in the same step in which the mouse is reported at -1, -1. If that
    // counted as part of the drag, the map would jump to the corner; it must stay at the last
    // place inside, 60 to the right.
    state.mouse = vec2(-1);
    state.mouseButtons.Release(InputState::MouseButton::Left);
  });
  Play(1);
  EXPECT_NEAR(OnScreen(5).x, start.x + 60, 1);
}

TEST_F(CameraTest, TheWheelZoomsAboutThePointerAndThePiecesStayUpright) {
  Begin();
  const vec2 pointer = OnScreen(5);
  ZoomInOn(5);
  EXPECT_EQ(Control().ZoomPercent(), 0);
  EXPECT_FALSE(Control().PlayerModifiedZoom());
  // The clearing under the pointer stays there within a pixel while the height changes.
  EXPECT_LT(glm::distance(OnScreen(5), pointer), 1);
  const quat turn = TransformOf(*Camera::Main()).Rotation();
  EXPECT_NEAR(EulerDegrees(turn).x, Control().minCameraAngle, 0.01);
  // Pieces are turned exactly as the camera is, so they face it at each angle. The ground of a
  // clearing doesn't turn with them and goes on facing straight down.
  EXPECT_TRUE(NearlyEqual(TransformOf(View(5)).Rotation(), turn));
  EXPECT_NEAR(TransformOf(*FindChild(View(5), "Ground")).Forward().y, -1, 1e-4);

  // There are two ways to stop the wheel: a switch that is set by an event, and a list that stops
  // it while the pointer is over it. Both must give it back afterwards.
  View(0).Add<CameraScrollDisabler>().Event_UpdateScrollEnabled(false);
  Script().Wheel({0, -2});
  Play(1);
  EXPECT_EQ(Control().ZoomPercent(), 0);

  View(0).Find<CameraScrollDisabler>()->Event_UpdateScrollEnabled(true);
  auto& list = View(0).Add<DisableCameraScrollOnMouseOver>();
  PointerData over;
  list.PointerEntered(over);
  // ZoomBy answers whether it was allowed to zoom.
  EXPECT_FALSE(Control().ZoomBy(0.2f, {}));
  list.PointerExited(over);
  EXPECT_TRUE(Control().ZoomBy(0.2f, {}));
}

// Compares the way the map goes in the frame of release with the way in a frame of dragging. A
// difference would be seen as a jerk when the player lets go.
TEST_F(CameraTest, TheGroundGoesOnAsFastAsItWasLetGo) {
  Begin();
  ZoomInOn(5);
  constexpr auto left = InputState::MouseButton::Left;
  vec2 mouse = OnScreen(5);
  // Moves the mouse 20 pixels to the left, applies the given change in the same step, runs one
  // frame and answers how far the focus went.
  const auto wayInAFrame = [&](const std::function<void(InputState&)>& change) {
    const vec2 before = Control().Pose().focus;
    Script().Do([&](InputState& state) {
      state.mouse = mouse -= vec2(20, 0);
      change(state);
    });
    RunFor(0.016);
    return glm::distance(Control().Pose().focus, before);
  };
  Script().Move(mouse).Do([](InputState& state) { state.mouseButtons.Press(left); });
  Play();
  // The first frame of the drag is left out, since the map may only be starting to follow.
  wayInAFrame([](InputState&) {});
  const float dragged = wayInAFrame([](InputState&) {});
  EXPECT_NEAR(wayInAFrame([](InputState& state) { state.mouseButtons.Release(left); }), dragged, dragged / 10);
}

TEST_F(CameraTest, OnlyTwoFingersPinch) {
  for (const int fingers : {2, 3}) {
    Restart();
    Begin();
    // The fingers are set down 80 pixels apart. The state is kept from step to step, so the next
    // one can move the second finger 60 pixels further away.
    Script().Do([at = OnScreen(5), fingers](InputState& input) {
      for (int id = 0; id < fingers; ++id) input.touches.push_back({id, at + vec2(id * 80, 0)});
    });
    Script().Do([](InputState& input) {
      input.touches[1] = {1, input.touches[1].position + vec2(60, 0), {60, 0}, TouchPhase::Moved};
    });
    Play(1);
    // Spreading two fingers zooms in and brings the percentage below 0.95. With a third finger on
    // the glass the same movement must do nothing.
    EXPECT_EQ(Control().ZoomPercent() < 0.95f, fingers == 2);
  }
}

TEST_F(CameraTest, ZoomingOutAtRestShowsWhoRulesUntilThePlayerZoomsIn) {
  Begin();
  const Image& wash = *FindChild(View(5), "Ground/Wash")->Find<Image>();
  // One notch outwards from rest is enough to enter the strategic view, as there is no greater
  // normal height to go to.
  Script().Move(OnScreen(5)).Wheel({0, -1});
  Play(1);
  EXPECT_TRUE(Control().InStrategicView);
  EXPECT_TRUE(wash.Enabled());
  // Counts the icons whose badge is shown, which are the clearings with a ruler. It looks them up
  // at each call.
  const auto rulers = [] {
    const auto& icons = Scenes::Main().FindAll<StrategicViewCanvas>().at(0)->Object().Children();
    return std::ranges::count_if(icons,
                                 [](const auto& icon) { return FindChild(*icon, "Badge")->ActiveInHierarchy(); });
  };
  EXPECT_EQ(rulers(), 0);
  MutableAttributes ruled;
  ruled.SetAttribute(KavonAttributes::RulingFaction, VessaCult);
  Node(2).ModifyAttribute(ruled.GetAttribute(KavonAttributes::RulingFaction));
  UpdateManager::Get().Add(Node(2));
  RunFor(0.1);
  EXPECT_EQ(rulers(), 1);
  const CameraPose overview = Control().Pose();
  EXPECT_GT(overview.height, Control().maxHeight);

  // After a small pan, the flight to the full board leads back to the overview and not to the rest
  // position, because the player has chosen the strategic view. One notch inwards ends it.
  Control().TranslateScreenDelta({0, 0}, {50, 50});
  Fly(Locations().GoToFullBoardCommand());
  EXPECT_TRUE(Control().Pose().Near(overview));

  Script().Wheel({0, 1});
  Play(1);
  EXPECT_TRUE(AtRest());
  EXPECT_FALSE(Control().InStrategicView);
  EXPECT_FALSE(wash.Enabled());
  EXPECT_EQ(rulers(), 0);
}

TEST_F(CameraTest, AShotEndsWhereThePlayerLeftTheCamera) {
  Begin();
  const vec3 place = TransformOf(*Camera::Main()).Position();
  Execute(Finder::FindOrThrow<DollyGrip>().PlayDollyAnimation("Glide"));
  RunFor(1);
  // Makes sure that the shot has really taken the camera away; otherwise the last check would hold
  // without any return.
  EXPECT_GT(glm::distance(TransformOf(*Camera::Main()).Position(), place), 5);
  const Canvas& icons = *Scenes::Main().Find<StrategicViewCanvas>()->Object().Find<Canvas>();
  EXPECT_FALSE(icons.Enabled());
  // A turn of the wheel during the shot must be dropped and not saved up for its end. The place
  // afterwards is compared exactly.
  Script().Wheel({0, -1});
  RunFor(4);
  EXPECT_FALSE(Control().InStrategicView) << "The wheel doesn't count meanwhile";
  EXPECT_TRUE(icons.Enabled());
  EXPECT_EQ(TransformOf(*Camera::Main()).Position(), place);
}

TEST_F(CameraTest, ANewMatchOpensWithAShotThroughTheMist) {
  // Begin would run on to the first question and miss the opening shot, so the match is started
  // directly.
  StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
  ASSERT_TRUE(RunUntil([] { return SceneFog().on; }, 5));
  RunFor(0.3);
  EXPECT_GT(SceneFog().At(30), 0.2f);
  const auto drifting = Scenes::Main().FindAll<KavonCameraRelativePositionRootModule>();
  ASSERT_EQ(drifting.size(), 1u);
  for (int look = 0; look < 3; ++look) {
    RunFor(0.3);
    const vec3 seen = Camera::Main()->WorldToViewport(TransformOf(*drifting[0]).Position());
    // The middle of the picture is 0.5, 0.5. Three looks, 0.3 seconds apart, show that the mist
    // moves along with the camera.
    EXPECT_LT(glm::distance(vec2(seen), vec2(0.5f)), 0.1f) << "It stays before the camera";
  }
  // By the first question the shot is over: the mist is gone and the camera stands at rest.
  RunToQuestion();
  EXPECT_FALSE(SceneFog().on);
  EXPECT_TRUE(AtRest());
}

TEST_F(CameraTest, ItFliesOnlyToWhatCannotBeSeenWell) {
  Begin();
  // From the rest position the clearing can be seen already, so no time may be spent on a flight.
  EXPECT_EQ(Fly(Locations().GoToLocationCommand(Node(8).ID(), "Dialog")), 0);
  ZoomInOn(0);
  // Neither a flavor that isn't known nor the playmat, which has no place of its own on the map,
  // moves the camera, though it is zoomed in elsewhere.
  EXPECT_EQ(Fly(Locations().GoToLocationCommand(Node(8).ID(), "Nowhere")), 0);
  EXPECT_EQ(Fly(Locations().EnsureVisible({Tree().Playmat()->ID()})), 0);
  EXPECT_NEAR(Fly(Locations().GoToLocationCommand(Node(8).ID(), "Dialog")), 0.45, 0.1);
  EXPECT_TRUE(SeesWell(8));
  EXPECT_FALSE(SeesWell(0));
  EXPECT_EQ(Control().Pose().height, Control().minHeight) << "the player's zoom stays";

  // The open question offers the corners, which don't fit into the picture at this height.
  // FlightBack therefore has to give up the zoom to show them all.
  EXPECT_FALSE(SeesOffered());
  Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID()));
  EXPECT_TRUE(SeesOffered());
  auto& log = Finder::FindOrThrow<KavonActionLog>();
  log.Event_ToggleExpanded();
  log.ShowPlace(Node(5).ID());
  RunFor(1);
  log.Event_ToggleExpanded();
  RunFor(1);
  EXPECT_TRUE(AtRest()) << "after looking up a place, too";

  // Goes on from wherever the last flight ended, so the ways are short and long, and each place
  // must be in view after 0.45 seconds.
  for (int node = 0; node < 19; ++node)
    for (const char* flavor : {"Default", "MoveFromThisClearing"}) {
      Execute(Locations().GoToLocationCommand(Node(node).ID(), flavor, false, true));
      RunFor(0.45);
      EXPECT_TRUE(SeesWell(node)) << node << flavor;
    }
}

TEST_F(CameraTest, WhileOthersPlayItComesBackFromAPlaceInTheLogToTheWholeBoard) {
  StartMatch(Settings({Person(FenlowAlliance), Computer(OstrelBryx), Computer(SkerraDynasties)}));
  // Long enough for the first player to be at work, with no question open for the person.
  RunFor(3);
  ZoomInOn(0);
  // This flight counts as the newer wish than the zoom before it. Coming back from the log must
  // therefore lead to the whole board and not to clearing 0.
  Fly(Locations().GoToFullBoardCommand());  // as at the end of a turn
  auto& log = Finder::FindOrThrow<KavonActionLog>();
  log.Event_ToggleExpanded();
  log.ShowPlace(Node(5).ID());
  RunFor(0.6);
  EXPECT_FALSE(AtRest());
  log.Event_ToggleExpanded();
  RunFor(0.6);
  // Guards the scene: if the person had been asked by now, the return would follow other rules.
  ASSERT_FALSE(Question());
  EXPECT_TRUE(AtRest());
}

// Opening the log remembers a view to go back to. If the player moves the map while the place is
// shown, that view is out of date, and closing the log must leave the camera alone, both during
// others' turns and at an open question.
TEST_F(CameraTest, WhoMovesTheMapAfterLookingUpAPlaceKeepsIt) {
  for (const bool othersPlay : {true, false}) {
    SCOPED_TRACE(othersPlay);
    Restart();
    if (othersPlay) {
      StartMatch(Settings({Person(FenlowAlliance), Computer(OstrelBryx), Computer(SkerraDynasties)}));
      RunFor(3);
    } else {
      Begin();
    }
    auto& log = Finder::FindOrThrow<KavonActionLog>();
    log.Event_ToggleExpanded();
    log.ShowPlace(Node(5).ID());
    RunFor(0.6);
    const CameraPose shown = Control().Pose();
    ZoomInOn(5);
    const CameraPose left = Control().Pose();
    // Without a real change of pose, the last comparison would say nothing.
    EXPECT_FALSE(left.Near(shown));
    log.Event_ToggleExpanded();
    RunFor(0.6);
    // Confirms that each round had the situation it is named for.
    EXPECT_EQ(!Question(), othersPlay);
    EXPECT_TRUE(Control().Pose().Near(left));
  }
}

TEST_F(CameraTest, InOnesOwnTurnItComesBackFromAPlaceInTheLogThoughNothingIsAskedNow) {
  Begin();
  BeginTurnOf(Tree().GetActiveLocalPlayerID());
  ZoomInOn(0);
  const CameraPose left = Control().Pose();
  auto& log = Finder::FindOrThrow<KavonActionLog>();
  log.Event_ToggleExpanded();
  log.ShowPlace(Node(8).ID());
  RunFor(0.6);
  EXPECT_FALSE(Control().Pose().Near(left));
  // Nothing is asked any more, but it is still the player's turn. That decides: the camera goes
  // back to the player's own view, while in another's turn it would go to the whole board.
  Selection::Get().EndOfferSilently();  // as in a battle
  log.Event_ToggleExpanded();
  RunFor(0.6);
  EXPECT_TRUE(Control().Pose().Near(left));
}

TEST_F(CameraTest, AfterAChoiceItReturnsButKeepsTheChosenPlaceInThePicture) {
  Begin({Person(FenlowAlliance), Computer(OstrelBryx)});
  // Offers may hold other entities as well, such as cards, so those that aren't nodes of the board
  // are taken out.
  const auto clearingsOffered = [&] {
    std::vector<EntityID> offered = Question()->As<IEntityListSelection>()->AvailableSelections();
    std::erase_if(offered, [&](EntityID id) { return !Is(Tree()[id], KavonEntityFlags::BoardNode); });
    return offered;
  };
  while (!IsOwnTurn() || clearingsOffered().empty()) {
    AnswerAtRandom();
    ASSERT_TRUE(RunToQuestion());
  }
  ZoomInOn(0);
  const CameraPose left = Control().Pose();
  vec3 chosen{0};
  // Takes the last clearing offered until no more are offered. Afterwards, chosen is the place of
  // the last choice.
  for (auto offered = clearingsOffered(); !offered.empty(); offered = clearingsOffered()) {  // spreads sympathy
    chosen = TransformOf(*ViewManager::Get().Find(offered.back())).Position();
    Question()->As<IEntityListSelection>()->Select(offered.back());
    Question()->Root().Advance();
    ASSERT_TRUE(RunToQuestion());
  }
  // The chosen place can't be seen from where the player was, so a plain return would lose it. The
  // camera has to shift to keep it, but at the player's height.
  EXPECT_FALSE(Locations().SeesWell(chosen, left));
  EXPECT_TRUE(Locations().SeesWell(chosen));
  EXPECT_EQ(Control().Pose().height, left.height);
}

TEST_F(CameraTest, AfterCancelItReturnsToWhereThePlayerHasLeftIt) {
  Begin();
  std::vector<EntityID> warriors;
  // Answers at random until warriors can be chosen. A question without a list leaves the vector
  // empty, and the loop goes on.
  while (warriors.empty()) {
    AnswerAtRandom();
    ASSERT_TRUE(RunToQuestion());
    if (const auto* list = Question()->As<IEntityListSelection>()) warriors = list->AvailableSelections();
    std::erase_if(warriors, [&](EntityID id) { return !Is(Tree()[id], KavonEntityFlags::Warrior); });
  }
  RunFor(1);
  ZoomInOn(0);
  // A warrior outside of the picture is needed, so that the choice moves the camera and the cancel
  // has something to undo.
  const auto outOfSight = std::ranges::find_if(warriors, [](EntityID id) {
    return !Locations().SeesWell(TransformOf(*ViewManager::Get().Find(id)).Position());
  });
  ASSERT_NE(outOfSight, warriors.end());
  Question()->As<IEntityListSelection>()->Select(*outOfSight);
  Question()->Root().Advance();
  ASSERT_TRUE(RunToQuestion());
  RunFor(1);
  Question()->Root().Cancel();  // instead of choosing where the warrior moves
  ASSERT_TRUE(RunToQuestion());
  RunFor(1);
  EXPECT_TRUE(Locations().IsWherePlayerLeftIt());
}

// The chosen warrior is gone when the camera returns, so its place can't be asked from it any
// more. The clearing has to be remembered from the time of the choice.
TEST_F(CameraTest, AfterABattleItKeepsTheClearingInThePictureThoughTheChosenWarriorHasFallen) {
  Begin();
  Selection::Get().EndOfferSilently();
  const AccountID player = Tree().GetActiveLocalPlayerID();
  const EntityID warrior = EntityID::New();
  // The warrior is set up by hand in clearing 8, far from clearing 0, where the camera is.
  Tree().Add(warrior, player, Node(8).ID());
  Tree().Introduce(warrior, EntityNames::Warrior, {});
  ZoomInOn(0);
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  request->targetMap[warrior] = {};
  Selection::Get().BeginOffer(request);
  Question()->As<IEntityListSelection>()->Select(warrior);
  Selection::Get().EndOffer();
  // After the choice and before the flight, as when the warrior falls in the battle.
  Tree().Remove(warrior);
  EXPECT_FALSE(SeesWell(8));
  Fly(Locations().FlightBack(player));
  EXPECT_TRUE(SeesWell(8));
}

TEST_F(CameraTest, AtASharedDeviceNobodyReturnsToTheStrategicViewThatAnotherHasLeft) {
  Begin({Person(OstrelBryx), Person(SkerraDynasties)});
  Selection::Get().EndOfferSilently();
  const AccountID first = Tree().GetPlayerByIndex(0)->OwningPlayerID();
  Tree().SetActiveLocalPlayer(first);
  // Zooms out by the whole range, which from rest leads into the strategic view. The second player
  // later zooms in by as much and leaves it.
  Control().ZoomBy(1);
  RunFor(1);
  EXPECT_TRUE(Control().InStrategicView);
  Locations().RecordPlayerLocation();  // as after the keep was placed
  Tree().SetActiveLocalPlayer(Tree().GetPlayerByIndex(1)->OwningPlayerID());
  Control().ZoomBy(-1);
  RunFor(1);
  Tree().SetActiveLocalPlayer(first);
  Fly(Locations().FlightBack(first));
  EXPECT_TRUE(AtRest());
}

TEST_F(CameraTest, AtASharedDeviceEverybodyWhoIsAskedGetsTheirOwnView) {
  Begin({Person(OstrelBryx), Person(SkerraDynasties)});
  Selection::Get().EndOfferSilently();
  std::vector<std::pair<AccountID, CameraPose>> views;
  // The number of views stored so far serves as the index of the player: the first one looks at
  // clearing 0, the second at clearing 8.
  for (const int node : {0, 8}) {
    const AccountID player = Tree().GetPlayerByIndex(static_cast<int>(views.size()))->OwningPlayerID();
    Tree().SetActiveLocalPlayer(player);
    // Starts each player from the whole board, so that the second view doesn't depend on the
    // first.
    Fly(Locations().GoToFullBoardCommand());
    ZoomInOn(node);
    views.emplace_back(player, Control().Pose());
  }
  BeginTurnOf(views[0].first);
  // It stays the first player's turn all the time. The second one is asked in between, as for a
  // reaction, and must still get their own view each time.
  for (const int asked : {1, 0, 1, 0}) {
    const auto& [player, view] = views[asked];
    Tree().SetActiveLocalPlayer(player);
    Fly(Locations().FlightBack(player));
    EXPECT_TRUE(Control().Pose().Near(view));
  }
}

TEST_F(CameraTest, ItFollowsWhatKeysSelectOnTheMap) {
  Begin();
  Script().Stroke(Key::Right);
  Play(1);
  // Held for 60 frames, this key brings the camera down to its least height, where a step to the
  // next clearing can lead out of the picture.
  Script().Hold(Key::E, 60);
  Play(2);
  const vec3 selected = TransformOf(*EventSystem::Current()->Selected()).Position();
  EXPECT_EQ(Control().Pose().height, Control().minHeight);
  EXPECT_TRUE(Camera::Main()->PixelRect().Contains(Camera::Main()->WorldToScreen(selected)));
  const float height = Control().Pose().height;
  std::set<const SceneObject*> seen;
  for (const Key key : {Key::Right, Key::Right, Key::Down, Key::Left, Key::Up}) {
    Script().Stroke(key);
    Play(1);
    const auto* view = EventSystem::Current()->Selected()->FindAbove<ContainerView>();
    // The keys may also reach buttons that don't belong to the board; the camera needn't show
    // those.
    if (!view) continue;
    seen.insert(&view->Object());
    EXPECT_TRUE(Locations().SeesWell(TransformOf(*view).Position())) << view->Object().Name();
  }
  // Without this, the loop could pass without having reached a second clearing.
  EXPECT_GT(seen.size(), 1u);
  EXPECT_EQ(Control().Pose().height, height);
}

TEST_F(CameraTest, ALessonThatSendsThePawnAwayShowsBothEndsOfItsWay) {
  Begin({Person(Wendrik), Computer(OstrelBryx)});
  const EntityID pawn = EntityID::New();
  Tree().Add(pawn, Tree().GetActiveLocalPlayerID(), Node(5).ID());
  Tree().Introduce(pawn, EntityNames::Wendrik, {});
  // Goes to clearing 8 first, so that each flight starts from the same place and none is spared
  // because its goal is in view already.
  const auto fliesTo = [&](int node) {
    ZoomInOn(8);
    Fly(Locations().FlightTo(Node(node).ID(), "TutorialSelection"));
    return Control().Pose().focus;
  };
  // The first flight goes to the pawn's own clearing, the second away from it. In the second, the
  // camera must aim at the middle of the way and show both ends.
  const vec2 start = fliesTo(5), way = fliesTo(6);
  EXPECT_TRUE(SeesWell(5));
  EXPECT_TRUE(SeesWell(6));
  Tree().Remove(pawn);
  // Without the pawn the same flight aims at clearing 6 itself. If the start were at 0, 0 and
  // clearing 6 at 4, 2, the way with the pawn would have ended at 2, 1.
  EXPECT_LT(glm::distance(way, glm::mix(start, fliesTo(6), 0.5f)), 0.01);
}

TEST_F(CameraTest, ALessonShowsWhereAMoveMayLeadThoughTheLearnerHasZoomedInOnItsStart) {
  const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)});
  settings->gameType = "Tutorial";
  StartMatch(settings);
  ASSERT_TRUE(RunToQuestion());
  Selection::Get().EndOfferSilently();
  RunFor(0.5);
  ZoomInOn(8);
  // Two goals that can't be seen from close above clearing 8, where the move starts.
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  request->targetType = "ChooseClearingToMoveTo";
  request->sourceID = Node(8).ID();
  for (const int goal : {0, 5}) request->targetMap[Node(goal).ID()] = {};
  Selection::Get().BeginOffer(request);
  EXPECT_FALSE(SeesOffered());
  // No flight is executed by the test: in a lesson the offer itself must bring its goals into
  // view.
  RunFor(1);
  EXPECT_TRUE(SeesOffered());
}

TEST_F(CameraTest, ItFollowsAWandererThatHasLeftThePicture) {
  Begin({Person(Wendrik), Computer(OstrelBryx)});
  Selection::Get().EndOfferSilently();
  const AccountID player = Tree().GetActiveLocalPlayerID();
  EntityComponent& pawn = Tree().Add(EntityID::New(), player, Node(5).ID());
  Tree().Introduce(pawn.ID(), EntityNames::Wendrik, {});
  const vec3 place = TransformOf(View(5)).Position();
  // Sets the view close above the pawn and records it as the player's own, so the flight that
  // follows has nothing to do.
  Control().Place({{place.x, place.z}, Control().minHeight});
  Locations().RecordPlayerLocation();
  EXPECT_EQ(Fly(Locations().FlightBack(player)), 0);
  // In each round the pawn goes to the clearing that the camera isn't showing. The flight before
  // has left it at the other one, which the check for SeesWell confirms.
  for (const int node : {0, 5}) {  // there, and back by Undo
    Node(node).AddChild(pawn);
    EXPECT_FALSE(SeesWell(node));
    Fly(Locations().FlightBack(player));
    EXPECT_EQ(Control().Pose().height, Control().minHeight);
    EXPECT_TRUE(SeesWell(node));
  }
}

// The open chat covers the right side of the picture. A place behind it would count as seen by its
// position alone, so flights have to treat the panel as if the picture ended there.
TEST_F(CameraTest, WhatIsNeededDoesNotLieUnderTheOpenChat) {
  for (const ivec2 size : {ivec2(1280, 720), ivec2(1024, 768), ivec2(1680, 720)}) {
    SCOPED_TRACE(size.x);
    Restart();
    Begin({Person(Wendrik), Computer(OstrelBryx)});
    Platform::Main().MainWindow().Resize(size, false);
    Selection::Get().EndOfferSilently();
    SceneObject& host = Content::Main().Load<Template>("match/online/host")->Instantiate();
    ChatView& chat = *host.FindBelow<ChatView>();
    chat.Event_ToggleCollapsed();
    RunFor(0.1);
    const AccountID player = Tree().GetActiveLocalPlayerID();
    EntityComponent& pawn = Tree().Add(EntityID::New(), player, Node(5).ID());
    Tree().Introduce(pawn.ID(), EntityNames::Wendrik, {});
    for (int node = 0; node < 12; ++node) {
      SCOPED_TRACE(node);
      Node(node).AddChild(pawn);
      // Takes a point 1.1 to the right of the clearing's middle and asks whether it is still to
      // the left of the panel.
      const auto liesFree = [&] {
        const vec2 rim = Camera::Main()->WorldToScreen(TransformOf(View(node)).Position() + vec3(1.1, 0, 0));
        return rim.x < ScreenAreaOf(*chat.chatPanel).Min().x;
      };
      Fly(Locations().FlightBack(player));
      EXPECT_TRUE(liesFree());
      ExpectOnlyLand();
      // Asking again must change nothing; otherwise the camera would wander a little at each
      // question.
      EXPECT_EQ(Fly(Locations().FlightBack(player)), 0);
      Fly(Locations().GoToFullBoardCommand());
      Fly(Locations().FlightTo(Node(node).ID(), "Default"));
      EXPECT_TRUE(liesFree()) << "as the only place of what is offered";
    }

    Node(7).AddChild(pawn);
    Fly(Locations().FlightBack(player));
    // To clear the chat, the flight may have gone further than the player's usual bounds. The next
    // small drag or zoom must go on from there and not snap back to those bounds.
    const vec2 focus = Control().Pose().focus;
    Control().TranslateScreenDelta({100, 100}, {101, 100});
    EXPECT_LT(glm::distance(Control().Pose().focus, focus), 0.1) << "it leaps";
    Control().ZoomBy(-0.05f);
    RunFor(0.05);
    EXPECT_LT(glm::distance(Control().Pose().focus, focus), 0.3) << "it leaps";
  }
}

TEST_F(CameraTest, IfTheChatCoversSomethingFromEverywhereTheWholeBoardStandsStill) {
  Begin();
  ZoomInOn(5);
  SceneObject& host = Content::Main().Load<Template>("match/online/host")->Instantiate();
  host.FindBelow<ChatView>()->Event_ToggleCollapsed();
  // With all four corners offered, none of the closer views is free of the panel. The camera then
  // falls back to the rest position, and a second flight finds nothing to do.
  Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID()));  // the keep may stand in any corner
  EXPECT_TRUE(AtRest());
  EXPECT_EQ(Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID())), 0);
}

TEST_F(CameraTest, ThePlayerEndsAFlightAndIsThenLeftAlone) {
  Begin();
  ZoomInOn(0);
  const CommandPtr flight = Locations().GoToLocationCommand(Node(8).ID());
  Execute(flight);
  RunFor(0.1);
  EXPECT_TRUE(Locations().MoveCommandRunning());
  // A drag by a single pixel is enough to take the camera over. The flight has to complete at
  // once, or whatever waits for it would hang.
  Control().TranslateScreenDelta({100, 100}, {101, 100});
  EXPECT_TRUE(flight->Completed());
  const CameraPose held = Control().Pose();

  RunFor(0.4);
  // 0.4 seconds after the drag a flight to a place is still refused and takes no time; after 0.55
  // seconds it is allowed again.
  EXPECT_EQ(Fly(Locations().GoToLocationCommand(Node(8).ID())), 0);
  EXPECT_TRUE(Control().Pose().Near(held));
  RunFor(0.15);
  EXPECT_GT(Fly(Locations().GoToLocationCommand(Node(8).ID())), 0);
}

// The counterpart to the rule that the player is left alone for a while: flights that belong to a
// question must go through even right after a drag or a key.
TEST_F(CameraTest, AQuestionShowsWhatItOffersThoughThePlayerHasJustMovedIt) {
  Begin();
  const auto lookAway = [&] {
    ZoomInOn(5);
    // The map glides on a little after the drag.
    const vec2 start = OnScreen(5);
    Script().Move(start).Do([](InputState& state) { state.mouseButtons.Press(InputState::MouseButton::Left); });
    Script().Move(start + vec2(30, 15)).Do([=](InputState& state) {
      // Between the last move and the release the mouse goes another 30 pixels, so the map still
      // has speed when it is let go.
      state.mouse = start + vec2(60, 30);
      state.mouseButtons.Release(InputState::MouseButton::Left);
    });
    Play();
  };
  lookAway();
  // No time passes after lookAway, so this flight starts while the map is still gliding.
  Fly(Locations().FlightTo(Node(8).ID(), "Default"));
  EXPECT_TRUE(SeesWell(8));
  lookAway();
  Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID()));
  EXPECT_TRUE(SeesOffered());
  ZoomInOn(5);
  Script().Hold(Key::D, 10);
  Play();
  Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID()));
  EXPECT_TRUE(SeesOffered()) << "after the keys, too";
}

TEST_F(CameraTest, WhatAChoiceCostsDoesNotLieUnderTheLineAtTheTop) {
  Begin();
  Platform::Main().MainWindow().Resize({1366, 768}, false);
  for (const int node : {0, 1, 2}) {
    SCOPED_TRACE(node);
    ZoomInOn(5);
    Fly(Locations().BringIntoView({Node(node).ID()}));
    // Screen heights are counted from the bottom, and the line takes up the top 52 of the 768
    // pixels. All corners of the hints must stay below 716.
    for (const vec3 corner : RectOf(OrThrow(FindChild(View(node), "Hints"))).WorldCorners())
      EXPECT_LT(Camera::Main()->WorldToScreen(corner).y, 768 - 52);
  }
}

TEST_F(CameraTest, ALessonThatShowsAPlaceOrTheWholeBoardLeavesThePlayersZoom) {
  const auto settings = Settings({Person(OstrelBryx), Computer(SkerraDynasties)});
  settings->options[engine::TCGameOptions::MatchType] = settings->gameType = KavonMatchTypes::TutorialType;
  StartMatch(settings);
  ASSERT_TRUE(RunToQuestion());
  Selection::Get().EndOfferSilently();
  ZoomInOn(5);
  RunFor(1);
  // Makes the command as the rules send it, with the position recorded. Even so, this record must
  // not replace the zoom that the player chose.
  const auto shows = [](EntityID place, const std::string& flavor) {
    const auto message = std::make_shared<CameraMoved>();
    message->recordPosition = true;
    message->locationID = place;
    message->flavor = flavor;
    return std::make_shared<CameraMovedCommand>(message);
  };
  Fly(shows(Node(8).ID(), "SetupCorner"));
  EXPECT_TRUE(SeesWell(8));
  EXPECT_EQ(Control().Pose().height, Control().minHeight);
  // The board as a place means the whole of it. The camera goes up to show it, and the return
  // afterwards must come down to the player's height again.
  Fly(shows(Tree().Board()->ID(), ""));
  EXPECT_TRUE(AtRest());
  Fly(Locations().FlightBack(Tree().GetActiveLocalPlayerID()));
  EXPECT_EQ(Control().Pose().height, Control().minHeight);
}

TEST_F(CameraTest, TheRulesAndTheEndOfATurnMoveIt) {
  Begin();
  ZoomInOn(0);
  const AccountID player = Tree().GetActiveLocalPlayerID(), other = Tree().GetPlayerByIndex(1)->OwningPlayerID();
  const auto message = std::make_shared<CameraMoved>();
  message->locationID = Node(8).ID();
  message->recordPosition = true;
  message->suppressForPlayer = player;
  // Suppressed for the one who is playing here, so nothing moves; the same message suppressed for
  // the other player does move the camera.
  EXPECT_EQ(Fly(std::make_shared<CameraMovedCommand>(message)), 0);
  message->suppressForPlayer = other;
  Fly(std::make_shared<CameraMovedCommand>(message));
  EXPECT_TRUE(SeesWell(8));
  EXPECT_TRUE(Locations().IsWherePlayerLeftIt());

  // Starts each time from clearing 5 and waits until the player's last input no longer holds back
  // flights. It reuses the message, which stays suppressed for the other player.
  const auto follows = [&](EntityID place, const std::string& flavor, std::vector<int> shown) {
    ZoomInOn(5);
    RunFor(1);
    message->locationID = place;
    message->flavor = flavor;
    Fly(std::make_shared<CameraMovedCommand>(message));
    EXPECT_TRUE(std::ranges::all_of(shown, [&](int node) { return SeesWell(node); })) << flavor;
  };
  follows(Tree().Board()->ID(), "", {0, 11});
  EXPECT_TRUE(Locations().IsWherePlayerLeftIt()) << "as after somebody has taken back their corner";
  // This flavor names two clearings by their index, and both ends have to be in the picture.
  follows(Tree().Board()->ID(), "Path0To11", {0, 11});
  // A piece has no place of its own here, so the clearing on which it stands must be shown.
  follows(Tree().Add(EntityID::New(), player, Node(8).ID()).ID(), "", {8});
  // Missing ends, an index past the last node, a negative one and a number too large for an
  // integer. No place is expected, but the command must complete without an error.
  for (const char* nonsense : {"Path", "PathTo", "Path0To99", "Path-1To", "PathTo99999999999999999999"})
    follows(Tree().Board()->ID(), nonsense, {});

  // When the turn comes to the local player the camera stays; when it goes to another, it shows
  // the whole board.
  EXPECT_EQ(Fly(Locations().GoToPlayerChangedLocation(other, player)), 0);
  Fly(Locations().GoToPlayerChangedLocation(player, other));
  EXPECT_TRUE(AtRest());
}

TEST_F(CameraTest, EverybodyAtASharedDeviceSeesWhereAComputerActs) {
  Begin({Computer(OstrelBryx), Person(SkerraDynasties), Person(FenlowAlliance)});
  const AccountID computer = Tree().GetPlayerByFaction(OstrelBryx)->OwningPlayerID();
  Tree().SetActiveLocalPlayer(computer);
  ZoomInOn(0);
  // The change of turn is sent inside of a sequence, as in a real match, so the flight has to come
  // from how the sequence is played.
  const auto passing = std::make_shared<MirrelAttributeModifiedCommand>(
      Tree().Playmat()->ID(), KavonAttributes::CurrentTurnPlayer.Factory(computer));
  Fly(SequenceCommands().Create(SequenceID::New(), "PlayerTurn", {}, {passing}, true));
  EXPECT_TRUE(AtRest());

  ZoomInOn(0);
  const auto message = std::make_shared<CameraMoved>();
  message->locationID = Node(8).ID();
  // The camera is suppressed for the computer, which is also the active player at this moment. The
  // persons at the device still need to see the move, so it is made.
  message->suppressForPlayer = computer;
  Fly(std::make_shared<CameraMovedCommand>(message));
  EXPECT_TRUE(SeesWell(8));
}

// Switching between rigs must leave one set of cameras on, even if a name is unknown or the active
// rig has been destroyed.
TEST_F(CameraTest, OneRigIsOnAtATime) {
  Begin();
  Camera& board = *Camera::Main();
  SceneObject& stage = Scenes::Main().Active().Create("Stage");
  Camera& close = stage.Add<Camera>();
  auto& rig = stage.Add<NamedRigging>();
  rig.rigName = "CloseUp";
  rig.cameras = {&close};
  RunFor(0.1);
  // A rig that is added while another one is active has its cameras switched off without being
  // asked.
  EXPECT_TRUE(board.Enabled() && !close.Enabled());

  KeyGrip::Get().ActivateRig("CloseUp");
  KeyGrip::Get().ActivateRig("Crane");
  // A wrong name is complained about and changes nothing: CloseUp stays on.
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("No NamedRigging found with name Crane"));
  EXPECT_TRUE(!board.Enabled() && close.Enabled());
  // A rig registers by itself when it is added, so doing it a second time is an error.
  EXPECT_ANY_THROW(KeyGrip::Get().Register(rig));

  // The active rig disappears with its camera. Going back to the board must not touch that camera
  // any more.
  stage.Destroy();
  KeyGrip::Get().ActivateRig("Playmat");
  EXPECT_TRUE(board.Enabled());
}

}  // namespace
}  // namespace client::match
