/*
 * Runs the match's piles, layouts, moves and data providers together over a small entity tree. The
 * fixture makes four seated players and two clearings, and tests add entities to the tree and
 * either let ViewManager show them in the clearings or bind a pile built from JSON with Show. Move
 * starts a group command on the main loop, and Pass advances the clock so that it can proceed.
 * Results are read from what is drawn, from the order of views and slots, or from the text of a
 * move's flavors. Entities must be in the tree before the views that show them are made.
 */
#include <fmt/format.h>

#include <optional>

#include "client/match/input/dragged_unit.h"
#include "client/match/layouts/fan_view.h"
#include "client/match/layouts/slot_layouts.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/kavon_move_context.h"
#include "client/match/moves/waypoint_paths.h"
#include "client/match/views/data_providers.h"
#include "client/match/views/flavored_views.h"
#include "client/match/views/local_player_views.h"
#include "client/ui/client_ui_test.h"
#include "client/ui/moves/move_commands.h"
#include "client/ui/views/view_manager.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/match_state.h"
#include "game/attributes.h"
#include "platform/ui/image.h"
#include "runtime/loop.h"
#include "runtime/object_path.h"

namespace client::match {
namespace {

namespace Its = KavonAttributes;
using enum Factions;

// For a card in flight: its face was drawn at some time and its back at none.
const auto showsItsFace = testing::AllOf(testing::Contains("Plain"), testing::Not(testing::Contains("Back")));

// The program's own services, templates and paths over a small tree: four players, and two clearings under a camera.
class MatchPilesTest : public ClientUiTest {
 protected:
  MatchPilesTest() {
    RegisterMatch();
    Content::Main().Load<Template>("match/views")->Instantiate();
    BuildTemplate(SceneText("test", R"({"tag": "MainCamera", "position": [0, 15, -7], "rotation": [65, 0, 0],
                                        "components": [{"type": "Camera", "fieldOfView": 20}]})"),
                  nullptr, {});
    for (const int index : {0, 1}) {
      SceneObject& clearing = Content::Main().Load<Template>("match/clearing_pieces")->Instantiate();
      // Puts the clearings at x = -2 and x = 2 and shrinks them to a hundredth, tilted by the same
      // 65 degrees as the camera.
      LocalTransform{{index * 4 - 2, 0, 0}, vec3(0.01f), Euler({65, 0, 0})}.ApplyToTransform(clearing);
      clearing.Find<BoardNodeDataProvider>()->nodeIndex = index;
      clearings.push_back(clearing.Find<ContainerView>());
    }

    SerializedEntity top{EntityID::New(), {}, {}, "KavonPlaymat", std::make_shared<ReadOnlyAttributes>()};
    // The order here fixes the seats that tests refer to by number: OstrelBryx is 0,
    // SkerraDynasties 1, FenlowAlliance 2 and Wendrik 3. Each player gets an account of their own,
    // by which a test can later choose the local player.
    for (int seat = 0; const Factions faction : {OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik}) {
      const auto attributes = std::make_shared<MutableAttributes>();
      attributes->SetAttribute(Its::Faction, faction);
      attributes->SetAttribute(TCAttributes::IsAIPlayer, false);
      attributes->SetAttribute(Its::Index, seat++);
      top.children.push_back({EntityID::New(), top.entityID, AccountID::New(), "Player", attributes});
    }
    tree = std::make_shared<KavonEntities>(top);
    AddService<KavonEntitiesProvider>().Initialize(tree);
    EntityComponent& board = Make("Board", *tree->Playmat());
    // The number in the name matches the nodeIndex given to the clearing above, which ties the
    // first clearing to west and the second to east.
    west = &Make("BoardNode_0", board);
    east = &Make("BoardNode_1", board);
  }

  EntityComponent& Make(const std::string& name, const EntityComponent& parent, const MutableAttributes& with = {}) {
    const EntityID id = EntityID::New();
    // An entity comes in two steps: its ID is first placed under the parent, then Introduce gives
    // it a name and attributes.
    tree->Add(id, {}, parent.ID());
    return tree->Introduce(id, name, with);
  }
  EntityComponent& Pile(const std::string& name, int seat) { return Make(name, *tree->GetPlayerByIndex(seat)); }
  void Warriors(int count, Factions faction, const EntityComponent& pile) {
    MutableAttributes attributes;
    attributes.SetAttribute(Its::Faction, faction);
    attributes.SetAttribute(Its::PieceType, PieceTypes::Warrior);
    while (count-- > 0) Make("Warrior", pile, attributes);
  }
  // Shows the entity as a pile on the canvas.
  ContainerView& Show(EntityComponent& entity, const std::string& json) {
    ContainerView& view = *Build(json).Find<ContainerView>();
    view.Init(&entity, nullptr);
    Pass(0.05);
    return view;
  }

  void Pass(double seconds) {
    // Time goes in steps of a hundredth of a second with a frame after each, so that moves are
    // seen on their way and not only at their end. Pass(0.01) is one frame.
    for (; seconds > 0; seconds -= 0.01) {
      app->MainLoop().Time().Advance(0.01);
      RunFrame();
    }
  }
  CommandPtr Move(const UnitViews& units, ContainerView& to) {
    const auto move =
        std::make_shared<EntitiesMovedGroupCommand>(std::make_shared<MoveContext>("Test", units[0]->Holder(), &to));
    for (UnitView* unit : units) move->AddView(move->context->newSize, *unit);
    app->MainLoop().Start(nullptr, move);
    return move;
  }

  // The pictures and numbers that are seen there, in the order of drawing.
  static std::vector<std::string> Seen(const SceneObject& place) {
    std::vector<std::string> seen;
    for (const Graphic* graphic : place.FindAllBelow<Graphic>()) {
      // What is not an Image is taken to be a Label, so a place examined here may hold no other
      // kind of Graphic.
      const auto* image = dynamic_cast<const Image*>(graphic);
      const std::string name =
          image ? (image->Shown() ? image->Shown()->Path() : "") : static_cast<const Label*>(graphic)->Text();
      // Pictures are cut to the last part of their path; a text without a slash stays whole, as
      // rfind then gives npos and adding 1 makes it 0. Empty graphics and those ending in "Count"
      // are left out.
      if (!name.empty() && !name.ends_with("Count")) seen.push_back(name.substr(name.rfind('/') + 1));
    }
    return seen;
  }
  // Returns the names of the views' parents.
  static std::string Slots(const ContainerView& pile) {
    std::string names;
    for (const UnitView* view : pile.Views()) names += view->Object().Parent()->Name();
    return names;
  }

  std::shared_ptr<KavonEntities> tree;
  EntityComponent *west = nullptr, *east = nullptr;
  std::vector<ContainerView*> clearings;
};

constexpr const char* hiddenSupply = R"({"components": [{"type": "KavonLayoutPile"}, {"type": "HiddenViewsLayout"}]})";

TEST_F(MatchPilesTest, AClearingShowsOneFigureOfEachFactionWithItsCount) {
  // The Skerra warriors come first, yet OstrelBryx is expected first in the drawing, so the order
  // of arrival does not decide it.
  Warriors(2, SkerraDynasties, *west);
  Warriors(3, OstrelBryx, *west);
  ViewManager::Get().OnDeserialize();
  Pass(0.01);
  const SceneObject &left = clearings[0]->Object(), &right = clearings[1]->Object();
  EXPECT_THAT(Seen(left), ElementsAre("OstrelBryx", "3", "SkerraDynasties", "2"));
  const std::size_t entities = tree->All().size();

  // The figure that was seen is among those that leave.
  const UnitViews pieces = clearings[0]->Views();
  // The views keep the order of arrival: 0 and 1 are Skerra, 2 to 4 OstrelBryx. Two of the latter
  // leave, so their count falls from 3 to 1.
  const CommandPtr march = Move({pieces[2], pieces[3]}, *clearings[1]);
  Pass(0.2);
  // The count drops as soon as the pieces are under way, and both fly as single figures on the
  // flight layer, without a number.
  EXPECT_THAT(Seen(left), ElementsAre("OstrelBryx", "1", "SkerraDynasties", "2"));
  EXPECT_THAT(Seen(*ViewManager::Get().flightLayer), ElementsAre("OstrelBryx", "OstrelBryx"));
  EXPECT_FALSE(march->Completed());
  Pass(0.16);
  EXPECT_TRUE(march->Completed());
  EXPECT_THAT(Seen(right), ElementsAre("OstrelBryx", "2"));

  // With the last OstrelBryx gone, its figure must vanish along with its number, not stay with a
  // zero.
  Move({pieces[4]}, *clearings[1]);
  Pass(0.4);
  EXPECT_THAT(Seen(left), ElementsAre("SkerraDynasties", "2"));
  EXPECT_THAT(Seen(right), ElementsAre("OstrelBryx", "3"));
  // Moving views leaves the entity tree as it was; the figures and counts are presentation only.
  EXPECT_EQ(tree->All().size(), entities);
}

TEST_F(MatchPilesTest, AClearingHasAPlaceForEachFactionThatPersonsPlay) {
  // Seats 4 to 6 go beyond the four players of the fixture, and their factions must still find a
  // place in the clearing.
  for (int seat = 4; const Factions faction : {SecondWendrik, VessaCult, EbblingCompany}) {
    MutableAttributes attributes;
    attributes.SetAttribute(Its::Faction, faction);
    attributes.SetAttribute(Its::Index, seat++);
    Make("Player", *tree->Playmat(), attributes);
  }
  Warriors(2, EbblingCompany, *west);
  ViewManager::Get().OnDeserialize();
  Pass(0.01);
  EXPECT_THAT(Seen(clearings[0]->Object()), ElementsAre("EbblingCompany", "2"));
}

TEST_F(MatchPilesTest, AFigureThatIsHeldIsNotAmongTheOthers) {
  Warriors(3, OstrelBryx, *west);
  ViewManager::Get().OnDeserialize();
  Pass(0.01);
  ContainerView& pile = *clearings[0];
  // The optional lets the test end the drag at a chosen moment. The pile is laid out again after
  // each change, and the count goes from 3 to 2 and back.
  std::optional<DraggedUnit> held(std::in_place, *pile.Views()[0], pile, vec2(0));
  pile.LayoutViews();
  Pass(0.01);
  EXPECT_THAT(Seen(pile.Object()), ElementsAre("OstrelBryx", "2"));
  held.reset();
  pile.LayoutViews();
  Pass(0.01);
  EXPECT_THAT(Seen(pile.Object()), ElementsAre("OstrelBryx", "3"));
}

TEST_F(MatchPilesTest, AMatchCanBeLeftWhileAPieceFlies) {
  Warriors(1, OstrelBryx, *west);
  ViewManager::Get().OnDeserialize();
  const CommandPtr march = Move(clearings[0]->Views(), *clearings[1]);
  Pass(0.1);
  // The flight is still under way after a tenth of a second. Destroying the view manager then must
  // complete the command, or whatever waits for it would never go on.
  ViewManager::Get().Object().DestroyNow();
  Pass(0.02);
  EXPECT_TRUE(march->Completed());
}

TEST_F(MatchPilesTest, ACardShowsItsFaceOnlyOnItsWayToWhereItMayBeSeen) {
  EntityComponent& cards = Make("Deck", *tree->Playmat());
  for (int i = 0; i < 2; ++i) Make("Playable", cards);
  const char* secret = R"({"components": [{"type": "HiddenPile"}]})";
  ContainerView &deck = Show(cards, secret), &theirs = Show(Pile("Hand", 1), secret);
  ContainerView& mine = Show(Pile("Hand", 0), R"({"components": [{"type": "FanView"}]})");
  EXPECT_EQ(PoolManager::Get().Spawned().size(), 2u) << "what was never seen has no face";

  // Gathers everything drawn during the flight into a set, so a face that shows for a single frame
  // is enough to fail the test. It looks through all top objects of the scene, because a flying
  // card need not lie below either pile.
  const auto seenOnTheWay = [&](ContainerView& from, ContainerView& to) {
    Move({from.Views()[0]}, to);
    OrderedSet<std::string> seen;
    for (int frame = 0; frame < 30; ++frame) {
      Pass(0.01);
      for (const auto& top : Scenes::Main().Active().Objects())
        for (const std::string& each : Seen(*top)) seen.insert(each);
    }
    return std::vector(seen.begin(), seen.end());
  };
  // The two cards of the deck serve the first two moves, and the one that reached the open hand
  // makes the third. Leaving an open hand for a hidden one, it must show its back from the start.
  EXPECT_THAT(seenOnTheWay(deck, theirs), ElementsAre("Back"));
  EXPECT_THAT(seenOnTheWay(deck, mine), showsItsFace);
  EXPECT_THAT(seenOnTheWay(mine, theirs), ElementsAre("Back"));
  EXPECT_THAT(Seen(*screen), IsEmpty());
}

TEST_F(MatchPilesTest, ACardThatComesBackLiesWhereItLayInTheHand) {
  EntityComponent& cards = Pile("Hand", 0);
  for (int i = 0; i < 3; ++i) Make("Playable", cards);
  ContainerView& hand = Show(cards, R"({"components": [{"type": "FanView"}]})");
  EntityComponent& spent = Make("Discard", *tree->Playmat());
  // This card was never in the hand, so it has no former place to return to and must go to the end
  // when it is drawn.
  Make("Playable", spent);
  ContainerView& pile = Show(spent, R"({"components": [{"type": "PileView"}]})");
  UnitView *first = hand.Views()[0], *second = hand.Views()[1], *third = hand.Views()[2], *drawn = pile.Views()[0];

  for (UnitView* card : {first, second}) {
    Move({card}, pile);
    Pass(0.5);
  }
  // The last card goes back first, as when steps are undone.
  Move({second}, hand);
  Pass(0.5);
  // The second card finds its place before the third even while the first is still away.
  EXPECT_THAT(hand.Views(), ElementsAre(second, third));
  Move({first}, hand);
  Pass(0.5);
  EXPECT_THAT(hand.Views(), ElementsAre(first, second, third));
  EXPECT_LT(TransformOf(*first).Position().x, TransformOf(*second).Position().x);
  Move({drawn}, hand);
  Pass(0.5);
  EXPECT_THAT(hand.Views(), ElementsAre(first, second, third, drawn));
}

TEST_F(MatchPilesTest, PiecesInFlightHaveSlotsOfTheirOwn) {
  // The flag is written into the JSON by fmt, where a bool becomes true or false; the literal
  // braces are doubled for the same reason.
  for (const auto& [collapses, afterwards] : {std::pair(true, "AB"), {false, "BC"}}) {
    EntityComponent& supply = Pile("WarriorArea", 0);
    Warriors(3, OstrelBryx, supply);
    ContainerView& from = Show(supply, hiddenSupply);
    ContainerView& track = Show(Pile("Funds", 0), fmt::format(R"({{"components": [{{"type": "KavonLayoutPile"}},
        {{"type": "FixedSlottedLayout", "slots": ["A", "B", "C"], "collapseEmpty": {}, "emptyStandins": ["A/Empty"]}}],
        "children": [{{"name": "A", "children": [{{"name": "Empty"}}]}}, {{"name": "B"}}, {{"name": "C"}}]}})",
                                                              collapses));
    Move(from.Views(), track);
    Pass(0.5);
    EXPECT_EQ(Slots(track), "ABC");
    Move({track.Views()[0]}, from);
    Pass(0.5);
    EXPECT_EQ(Slots(track), afterwards);
    EXPECT_EQ(FindChild(track.Object(), "A/Empty")->ActiveSelf(), !collapses);
  }
}

TEST_F(MatchPilesTest, ASatchelGrowsWithTheBags) {
  EntityComponent &items = Pile("Satchel", 3), &bags = Pile("BagArea", 3);
  for (int i = 0; i < 7; ++i) Make("KavonItem", items);
  const SceneObject& satchel = Show(items, R"({"components": [{"type": "KavonLayoutPile"},
      {"type": "WendrikSatchelLayout", "slotPrototype": "Row/Slot", "overburdenedIndicator": "Over",
       "overburdenedCount": "Over"}],
      "children": [{"name": "Over", "components": [{"type": "Label"}]},
                   {"name": "Row", "children": [{"name": "Slot", "active": false}]}]})")
                                   .Object();
  const auto slots = [&] {
    return std::ranges::count_if(FindChild(satchel, "Row")->Children(), &SceneObject::ActiveSelf);
  };
  // Without bags there is room for six, so seven items need an extra slot and the label tells of 1
  // too many.
  EXPECT_EQ(slots(), 7);
  EXPECT_THAT(TextsBelow(satchel), ElementsAre("1"));

  // Each bag adds two places: 6 + 2 = 8, then 10. Seven items now fit, so the label is gone and
  // the free places show as empty slots.
  for (const int capacity : {8, 10}) {
    Make("KavonItem", bags);
    // The bags lie in another pile than the one shown, so their change is announced here for the
    // satchel to count anew.
    UpdateManager::Get().Add(bags);
    Pass(0.01);
    EXPECT_EQ(slots(), capacity);
    EXPECT_THAT(TextsBelow(satchel), IsEmpty());
  }
}

TEST_F(MatchPilesTest, PilesOfOneRowKeepTheirOrderWhicheverFillsFirst) {
  SceneObject& both = Build(R"({"children": [
      {"name": "Row", "children": [{"name": "A", "active": false}, {"name": "B", "active": false}]},
      {"name": "Satchel", "components": [{"type": "KavonLayoutPile"},
                                         {"type": "OnDemandSlottedLayout", "slotPrototype": "../Row/A"}]},
      {"name": "BagArea", "components": [{"type": "KavonLayoutPile"},
                                         {"type": "OnDemandSlottedLayout", "slotPrototype": "../Row/B"}]}]})");
  // The pile whose slots stand last in the row is filled first. Its slots must still follow those
  // of the other, as each pile's copies belong beside their own prototype. The prototypes are
  // inactive and are not counted.
  for (const char* name : {"BagArea", "Satchel"}) {
    EntityComponent& pile = Pile(name, 3);
    for (int i = 0; i < 2; ++i) Make("KavonItem", pile);
    FindChild(both, name)->Find<ContainerView>()->Init(&pile, nullptr);
  }
  std::string slots;
  for (const auto& slot : FindChild(both, "Row")->Children())
    if (slot->ActiveSelf()) slots += slot->Name();
  EXPECT_EQ(slots, "AABB");
}

TEST(FanTest, AFullFanMovesCloserButKeepsItsTurn) {
  const FanView fan;
  EXPECT_EQ(fan.PlaceOf(0, 1), LocalTransform{});
  // The last of 20 cards is 9.5 steps from the middle. Its place on the circle of radius 10 uses a
  // closer step of 0.075, giving 0.7125 radians, while its turn keeps 0.1 a step: 0.95 radians, or
  // 54.43 degrees. The turn is negative, hence 360 minus that.
  const LocalTransform right = fan.PlaceOf(19, 20);
  EXPECT_NEAR(right.position.x, 10 * std::sin(0.7125), 1e-4);
  EXPECT_NEAR(right.position.y, 10 * std::cos(0.7125) - 10, 1e-4);
  EXPECT_NEAR(EulerDegrees(right.rotation).z, 360 - 54.43, 0.01);
}

TEST_F(MatchPilesTest, AMoveIsToldByItsPiles) {
  MutableAttributes river;
  // Only west names its neighbour, so the move from west to east is told as OnRiver and the one
  // back is not.
  river.SetAttribute(Its::RiverNeighbors, {east->ID()});
  tree->Introduce(west->ID(), west->EntityName(), river);
  ViewManager::Get().OnDeserialize();
  const char* secret = R"({"components": [{"type": "HiddenPile"}]})";
  ContainerView &deck = Show(Make("Deck", *tree->Playmat()), secret), &hand = Show(Pile("Hand", 1), secret);
  // An ID set on the view takes the place of the entity's name in the flavors; the other clearing
  // has none and is called BoardNode_1.
  clearings[0]->destinationID = "West";

  const std::tuple<ContainerView*, ContainerView*, const char*> cases[] = {
      {&deck, &hand, "Test, Move, ToHand, FromDeck, Hidden"},
      {nullptr, &hand, "Test, Introduce, ToHand"},
      {clearings[0], clearings[1], "Test, Move, ToBoardNode_1, FromWest, OnRiver"},
      {clearings[1], clearings[0], "Test, Move, ToWest, FromBoardNode_1"},
  };
  for (const auto& [start, dest, flavors] : cases)
    EXPECT_EQ(WithMoveContext({}, MoveContext("Test", start, dest)).ToString(), flavors);

  // Player 1 is the one who looks on: their own hand is local, that of seat 2 is an opponent's,
  // and the deck under the playmat belongs to nobody and gets no flavor.
  const auto ownership = [&](EntityComponent& entity) {
    return WithOwnershipContext({}, entity, tree->GetPlayerByIndex(1)).ToString();
  };
  EXPECT_EQ(ownership(*hand.Data()), "LocalOwns");
  EXPECT_EQ(ownership(Pile("Hand", 2)), "OpponentOwns");
  EXPECT_EQ(ownership(*deck.Data()), "");
}

TEST_F(MatchPilesTest, ARoadServesBothWaysByItsLength) {
  auto& road = Create("Road").Add<WaypointPath>();
  road.StartPoint = clearings[0];
  road.EndPoint = clearings[1];
  // The points are unevenly spaced on purpose, at 0, 3 and 4, so that going by length differs from
  // going by the number of points.
  for (const float x : {0.0f, 3.0f, 4.0f}) {
    road.waypoints.emplace_back(&road.Object().CreateChild("Point"));
    TransformOf(*road.waypoints.back()).SetPosition({x, 0, 0});
  }
  Pass(0.01);
  auto& root = Create("Root").Add<MirrelRenderRoot>();
  WaypointRootModule module;
  // Of a length of 4, half is x = 2 although the middle point is at 3, and 0.9 gives 3.6. A
  // position of 2 stops at the end, 4. Travelled backwards, an eighth is 0.5 from the far end, so
  // 3.5.
  for (const auto& [from, along, x] : {std::tuple(0, 0.5f, 2.0f), {0, 0.9f, 3.6f}, {0, 2, 4}, {1, 0.125f, 3.5f}}) {
    module.Configure(MoveContext("", clearings[from], clearings[1 - from]));
    module.pathPosition = along;
    VisibilityConfiguration config;
    module.UpdateConfig(root, config);
    EXPECT_FLOAT_EQ(TransformOf(root).Position().x, x);
  }
}

TEST_F(MatchPilesTest, AWanderersMarkerIsFoundFromEitherSide) {
  EntityComponent& markers = Pile("TokensArea", 3);
  for (const Factions faction : {OstrelBryx, SkerraDynasties}) {
    MutableAttributes attributes;
    attributes.SetAttribute(Its::Faction, faction);
    Make("RelationshipMarker", markers, attributes);
  }
  // Wendrik, at seat 3, finds the marker of the faction asked for, here child 0. Another player
  // who asks for Wendrik gets the marker of their own faction, child 1 for Skerra. Between two
  // others there is none, and the object is switched off.
  for (const auto& [seat, faction, marker] : {std::tuple(3, OstrelBryx, 0), {1, Wendrik, 1}, {1, OstrelBryx, -1}}) {
    tree->SetActiveLocalPlayer(tree->GetPlayerByIndex(seat)->OwningPlayerID());
    auto& provider = Create("Marker").Add<WendrikRelationshipDataProvider>();
    provider.faction = faction;
    EXPECT_EQ(provider.ProvideData({*tree}), marker < 0 ? nullptr : markers.Children()[marker]);
    EXPECT_EQ(provider.Object().ActiveSelf(), marker >= 0);
  }
}

TEST_F(MatchPilesTest, HandingTheDeviceOnBuildsThePanelsAnew) {
  for (int seat = 0; seat < 4; ++seat) {
    const std::string faction = tree->GetPlayerByIndex(seat)->GetAttribute(Its::Faction).ValueAsString();
    Warriors(1, OstrelBryx, Pile("Hand", seat));
    // Every faction gets a panel template of its own, chosen by its flavor, whose provider finds
    // the hand by faction and pile name. The files must be written before the folder is mounted
    // and the loader looks them up.
    Write("panels/" + faction + ".json", fmt::format(R"({{"name": "{0}", "components": [
        {{"type": "TemplateByFlavorMetadata", "flavors": ["{0}"]}}, {{"type": "FanView"}},
        {{"type": "FactionPileDataProvider", "playerFaction": "{0}", "pileName": "Hand"}}]}})",
                                                     faction));
  }
  const Subscription mounted = Content::Main().Mount("panels", folder / "panels");
  auto& loader = *Build(R"({"components": [{"type": "TemplateByFlavorLoader", "lookup": "panels"},
      {"type": "PlayerUILoader", "playerAnchor": "Own", "opponentDrawerAnchor": "Others"}],
      "children": [{"name": "Own"}, {"name": "Others"}]})")
                      .Find<PlayerUILoader>();

  // The letters are the first of each panel's faction. The local player comes first and the others
  // follow round the table: seat 2 gives seats 2, 3, 0, 1.
  for (const auto& [seat, order] : {std::pair(2, "FWOS"), {3, "WOSF"}}) {
    // The old panels go before the local player changes. The second round expects the same eight
    // spawned objects, so units left over from the first would be noticed.
    loader.Clear();
    tree->SetActiveLocalPlayer(tree->GetPlayerByIndex(seat)->OwningPlayerID());
    loader.InitFromContext({*tree});
    Pass(0.01);
    std::string panels;
    for (const FanView* panel : loader.Object().FindAllBelow<FanView>()) panels += panel->Name()[0];
    EXPECT_EQ(panels, order);
    EXPECT_EQ(loader.playerAnchor->Children().size(), 1u);
    EXPECT_EQ(PoolManager::Get().Spawned().size(), 8u) << "four units and their faces";
  }
}

}  // namespace
}  // namespace client::match
