/*
 * Exercises piles, the units in them and the commands that move units between piles. A unit stands
 * where its strongest position request puts it: the pile asks for a resting place, and a flight or
 * a drag asks for another on top until it lets go. Moves are commands that start path animators,
 * and the tests step through them with Pass, checking places, completion and the number of
 * requests left behind. Draining the updates is enough to apply a place when no time needs to
 * pass.
 */
#include "client/ui/moves/path_animator.h"
#include "client/ui/views/stock_observers.h"
#include "client/ui/views/views_test.h"

namespace client::ui {
namespace {

using PilesTest = ViewsTest;

TEST_F(PilesTest, TheHighestRequestWinsAndTheEarliestOfEquals) {
  PileView& pile = AddPile("Pile", {5, 0, 0}, 1);
  UnitView* unit = pile.Views()[0];
  // A request counts for as long as its pointer is held, so the test ends one by clearing the
  // pointer.
  const auto ask = [&](float x, int layer) { return unit->Request({.Position = {{x, 0, 0}}, .MoveLayer = layer}); };
  UnitPositionPtr first = ask(1, MoveLayers::Moving), second = ask(2, MoveLayers::Moving);
  UnitPositionPtr drag = ask(3, MoveLayers::ClickAndDrag), low = ask(4, MoveLayers::SecondaryMove);
  // The request that is winning is dropped each time, and the next in line takes over: the drag,
  // then the two equals in the order they were made, then the secondary move. After the last one
  // the unit is back at the pile's own x = 5.
  for (const auto& [request, x] : {std::pair(&drag, 3), {&first, 1}, {&second, 2}, {&low, 4}}) {
    updates.Drain();
    EXPECT_THAT(At(unit), IsAt(x, 0, 0));
    *request = nullptr;
  }
  updates.Drain();
  EXPECT_THAT(At(unit), IsAt(5, 0, 0));
}

// Places are the middles of equal shares. Three pieces in a width of 1 are 1/3 apart, so the last
// is at 5/6. In a width of 4 they keep their step of 1 and are centred at 1, 2 and 3. Five don't
// fit at that step, so they are 4 / 5 = 0.8 apart and the last is at 0.4 + 4 * 0.8 = 3.6.
TEST_F(PilesTest, ARowMovesCloserWhereItWouldNotFit) {
  PileView pile;
  pile.step = {1, 0, 0};
  EXPECT_THAT(pile.PlaceOf(2, 3).position, IsAt(5 / 6.0, 0.5, 0.5));
  pile.bounds = {4, 1, 1};
  EXPECT_THAT(pile.PlaceOf(0, 3).position, IsAt(1, 0.5, 0.5));
  EXPECT_THAT(pile.PlaceOf(4, 5).position, IsAt(3.6, 0.5, 0.5));
}

TEST_F(PilesTest, MarkersAreChosenByTheCountAndTheLastIsShared) {
  auto& pile = *Build(R"({"components": [{"type": "CountDependentSlottedPileView", "slots": ["A", "B"],
                                          "countSlotOverrides": [["C"]]}],
      "children": [{"name": "A", "position": [1, 0, 0]}, {"name": "B", "position": [2, 0, 0]},
                   {"name": "C", "position": [9, 0, 0]}]})")
                    .Find<SlottedPileView>();
  EntityComponent& entity = tree->Make("Pile");
  // One piece uses the override for a count of one, C at 9. Two pieces have no override and use A
  // and B, so the last is at 2. A third finds no marker of its own and shares B.
  for (const float last : {9.0f, 2.0f, 2.0f}) {
    tree->Make("Piece", &entity);
    pile.Init(&entity, nullptr);
    updates.Drain();
    EXPECT_EQ(TransformOf(*pile.Views().back()).LocalPosition().x, last);
  }
}

TEST_F(PilesTest, PiecesFlyToAnotherPileWhichMakesRoom) {
  PileView &supply = AddPile("Supply", {0, 0, 0}, 3), &field = AddPile("Field", {0, 10, 0}, 1);
  // Pieces that merely make room use this much faster path, which is why the resident has settled
  // after 7 frames, while the second traveller is still waiting out the stagger.
  paths.paths = {{.sequenceName = "SecondaryMove", .path = StraightPath(R"("velocityBias": 16, "unblockTime": 0)")}};
  paths.defaultPath.stagger = 0.25f;
  UnitView *first = supply.Views()[0], *second = supply.Views()[1], *stays = supply.Views()[2];
  UnitView* resident = field.Views()[0];

  const CommandPtr move = Move({first, second}, field);
  Pass(7);
  EXPECT_GT(At(first).y, 0);
  EXPECT_THAT(At(second), IsAt(0, 0, 0));
  EXPECT_THAT(At(resident), IsAt(1, 10, 0));
  Pass(9);
  // Halfway up. Its x stays at -1 because it is the leftmost of three both in the supply and in
  // the field.
  EXPECT_THAT(At(first), IsAt(-1, 5, 0));
  EXPECT_FALSE(move->Completed());
  Pass(26);
  EXPECT_TRUE(move->Completed());
  EXPECT_THAT(field.Views(), ElementsAre(first, second, resident));
  EXPECT_THAT(At(first), IsAt(-1, 10, 0));
  EXPECT_THAT(At(second), IsAt(0, 10, 0));
  EXPECT_THAT(At(stays), IsAt(0, 0, 0));
  // The flights have taken their requests back. A third one here would mean that a finished path
  // still holds its unit.
  for (const UnitView* unit : {first, second, stays, resident}) EXPECT_EQ(unit->Positions().size(), 2u);
}

TEST_F(PilesTest, AMoveEndsWhenItUnblocksAndItsUnitFollowsTheDestination) {
  PileView &from = AddPile("From", {0, 0, 0}, 1), &to = AddPile("To", {0, 0, 8}, 0);
  paths.defaultPath.path = StraightPath(R"("velocityBias": 1, "unblockTime": 0.5)");
  UnitView* unit = from.Views()[0];
  Pass(1);
  // Held weakly so that the test doesn't keep the command alive: expired then means that it has
  // ended and been let go.
  std::weak_ptr<Command> move = Move({unit}, to);
  Pass(30);
  EXPECT_FALSE(move.expired());
  Pass(2);
  EXPECT_TRUE(move.expired());
  // The command is over but the flight isn't. The unit must land where the pile is now, not where
  // it was when the move began.
  TransformOf(to).SetPosition({6, 0, 0});
  Pass(30);
  EXPECT_THAT(At(unit), IsAt(6, 0, 0));
  // The flight's own request is the third. It disappears one frame later, when the path ends.
  EXPECT_EQ(unit->Positions().size(), 3u);
  Pass(1);
  EXPECT_EQ(unit->Positions().size(), 2u);
}

// Something goes wrong in mid-flight: the unit is despawned or destroyed, the destination is
// destroyed, the animator is destroyed, or the rules remove the entity. Each time the command must
// complete within two frames, or whatever waits for it would be stuck, and no animator may be left
// over.
TEST_F(PilesTest, NoMishapHoldsUpAMove) {
  using Mishap = std::function<void(UnitView&, PileView&)>;
  const Mishap mishaps[] = {
      [](UnitView& unit, PileView&) { unit.UnparentAndDespawn(); },
      [](UnitView& unit, PileView&) { unit.Object().Destroy(); },
      [](UnitView&, PileView& to) { to.Object().Destroy(); },
      [](UnitView&, PileView&) { Scenes::Main().Find<PathAnimator>()->Object().Destroy(); },
      [&](UnitView& unit, PileView&) {
        EntityDestroyed message;
        message.entityID = unit.EntityId();
        Run(std::make_shared<MirrelEntityDestroyedCommand>(message));
      },
  };
  for (const Mishap& mishap : mishaps) {
    // Each mishap wrecks some of the objects, so each one gets piles of its own.
    PileView &from = AddPile("From", {0, 0, 0}, 1), &to = AddPile("To", {0, 0, 8}, 0);
    UnitView* unit = from.Views()[0];
    const CommandPtr move = Move({unit}, to);
    Pass(3);
    mishap(*unit, to);
    Pass(2);
    EXPECT_TRUE(move->Completed());
    EXPECT_FALSE(Scenes::Main().Find<PathAnimator>());
  }

  // Without any path the command completes inside Move, before a frame has run, and the next drain
  // puts the unit in its place.
  paths.defaultPath.path = nullptr;
  PileView &from = AddPile("From", {0, 0, 0}, 1), &to = AddPile("To", {0, 0, 8}, 0);
  EXPECT_TRUE(Move(from.Views(), to)->Completed());
  updates.Drain();
  EXPECT_THAT(At(to.Views()[0]), IsAt(0, 0, 8));
}

TEST_F(PilesTest, OfThreeThatAppearOnlyTheOneThatMovesOnWaitsUnseen) {
  PileView &hand = AddPile("Hand", {0, 0, 0}, 0), &discard = AddPile("Discard", {0, 9, 0}, 0);
  const auto drawn =
      std::make_shared<EntitiesIntroducedGroupCommand>(std::make_shared<MoveContext>("", nullptr, &hand));
  for (int i = 0; i < 3; ++i) drawn->CreateView(tree->Make("Card", hand.Data()));
  const auto discarded =
      std::make_shared<EntitiesMovedGroupCommand>(std::make_shared<MoveContext>("", &hand, &discard));
  discarded->AddView(0, *drawn->context->views[1]);
  // This tells the second command that it takes over from the first, so that the unit they share
  // is not shown in between.
  discarded->Follow(drawn);
  const auto seen = [&] {
    std::string shown;
    // The views are read from the context of the first command, which still lists the middle one
    // after it has left the hand.
    for (const Ref<UnitView>& view : drawn->context->views) shown += view->Object().ActiveSelf() ? '1' : '0';
    return shown;
  };

  Pass(1);
  EXPECT_EQ(seen(), "000");
  Run(drawn);
  Pass(40);
  // The first command shows the units that stay in the hand. The middle one appears when the
  // command that moves it on runs.
  EXPECT_EQ(seen(), "101");
  Run(discarded);
  Pass(40);
  EXPECT_EQ(seen(), "111");
  EXPECT_EQ(hand.Views().size(), 2u);
  EXPECT_THAT(At(discard.Views().at(0)), IsAt(0, 9, 0));
}

TEST_F(PilesTest, PathsAreSoughtFromTheMostSpecificKeyOn) {
  PileView& pile = AddPile("Pile", {0, 0, 0}, 0);
  pile.destinationID = "D";
  auto& own = pile.Object().Add<UnitPathGroup>();
  own.suffix = "X";
  // Listed from the weakest key to the strongest. The last one left must win each time; taking it
  // away lets the next one show. With none left, the default path is used, and that is checked
  // before the loop ends.
  for (const char* key : {"D", "S", "SX", "SD", "SDX"})
    own.paths.push_back({.sequenceName = key, .path = StraightPath()});
  while (true) {
    MoveContext move("S", nullptr, &pile);
    pile.AddPathToContext(move);
    EXPECT_EQ(move.Path, own.paths.empty() ? paths.defaultPath.path : own.paths.back().path);
    if (own.paths.empty()) break;
    own.paths.pop_back();
  }
}

TEST_F(PilesTest, AnEntityHasOneRegisteredPileAndAnyNumberThatFollowIt) {
  PileView& pile = AddPile("Pile", {0, 0, 0}, 2);
  const EntityID id = pile.EntityId(), piece = pile.Views()[0]->EntityId();
  PileView& copy = Create("Copy").Add<PileView>();
  // The entity already has a registered pile, so a second one is refused unless it gives up
  // registering, as below.
  EXPECT_ANY_THROW(copy.Init(pile.Data(), nullptr));
  copy.registers = false;
  copy.Object().Add<PileRefresher>();
  copy.Init(pile.Data(), nullptr);

  EntityComponent& newcomer = tree->Make("Piece");
  Run(std::make_shared<MirrelEntityMovedCommand>(newcomer.ID(), id, 1));
  Run(std::make_shared<MirrelEntityMovedCommand>(piece, tree->Playmat()->ID(), 0));
  Pass(1);
  // The newcomer was put at index 1, and then the piece ahead of it left, so it comes first and
  // the other original piece second. The copy has followed both moves although neither command was
  // told of it.
  EXPECT_THAT(copy.Views(), ElementsAre(copy.ViewForComponent(&newcomer), testing::_));
  EXPECT_EQ(views.FindContainer(id), &pile);

  views.Clear();
  EXPECT_FALSE(views.HasViewFor(id) || views.HasViewFor(piece));
  // Clearing takes away what is registered. Two units stay spawned, as many as the copy shows.
  EXPECT_EQ(pools.Spawned().size(), 2u);
}

TEST_F(PilesTest, AUnitCrossesFromTheWorldToTheScreenAndBackWithoutAJump) {
  Camera& camera = *BuildTemplate(SceneText("test", R"({"tag": "MainCamera", "position": [0, 10, -5],
      "rotation": [60, 0, 0], "components": [{"type": "Camera"}]})"),
                                  nullptr, {})
                        .Find<Camera>();
  views.flightLayer = &Create("Flights").Add<Canvas>().Object();
  paths.defaultPath.path = StraightPath(R"("velocityBias": 1, "overScreen": true)");
  PileView &board = AddPile("Board", {3, 0, 2}, 1), &panel = AddPile("Panel", {0, 0, 0}, 0);
  // The board is tilted like the camera, so its units stand upright on the screen and can be
  // compared with those on the panel.
  TransformOf(board).SetRotation(Euler({60, 0, 0}));
  TransformOf(board).SetLocalScale(vec3(0.02f));
  panel.Object().SetParent(screen);
  UnitView* unit = board.Views()[0];
  // Returns the unit's middle on the screen, and a point that is 20 above it on the unit's own scale.
  const auto onScreen = [&] {
    vec3 low = At(unit), high = TransformOf(*unit).PointToWorld({0, 20, 0});
    // Without a canvas above it the unit is in the world and must be projected. Under a canvas its
    // position is already one on the screen.
    if (!CanvasOf(unit->Object())) low = camera.WorldToScreen(low), high = camera.WorldToScreen(high);
    return vec4(vec2(low), vec2(high));
  };

  for (PileView* to : {&panel, &board}) {
    vec4 last = onScreen();
    Move({unit}, *to);
    for (int frame = 0; frame < 70; ++frame) {
      Pass(1);
      const vec4 now = onScreen();
      // The flight takes about 60 frames. The unit may move less than 8 per frame on the way, but
      // less than 1 in the first frame and after the landing, where a change of parent would show
      // as a jump.
      EXPECT_LT(glm::distance(last, now), frame == 0 || frame > 62 ? 1 : 8) << frame;
      // Both points having the same x means that the unit isn't tilted at any moment.
      EXPECT_NEAR(now.x, now.z, 0.01f) << "upright";
      EXPECT_TRUE(frame != 30 || unit->Object().Parent() == views.flightLayer.Get());
      last = now;
    }
    EXPECT_EQ(unit->Object().Parent(), &to->Object());
  }
}

}  // namespace
}  // namespace client::ui
