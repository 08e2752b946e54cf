/*
 * Checks that the table on the screen agrees with the entity tree, and that clicks, effects and
 * hints on the board do what they should. A test changes the tree, reports the changed entity to
 * the UpdateManager, lets time pass and then reads the names of the pictures and texts below a
 * view. An entity that is changed without a report leaves its view as it was. Pointer input is
 * queued in the script first and takes effect when it is played.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/value_data.h"
#include "client/match/board/board_view.h"
#include "client/match/board/forest.h"
#include "client/match/board/highlight_renderer.h"
#include "client/match/board/outcast_renderer.h"
#include "client/match/board_fixture.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/effects/targeted_effect.h"
#include "client/match/input/playmat_input.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/effects.h"
#include "game/board/board_layout.h"
#include "game/entities/entity_names.h"
#include "game/factions/fenlow/fenlow_turn.h"
#include "platform/content/picture.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_text.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "support/client/board_differences.h"

namespace client::match {
namespace {

namespace Attr = KavonAttributes;
using enum Factions;
using testing::ElementsAre;
using testing::IsEmpty;
using Words = std::vector<std::string>;

class BoardTest : public BoardFixture {
 protected:
  // Sets one attribute as the rules would and waits until the views have followed. The temporary
  // set serves to wrap the value in an attribute that fits the key. Half a second passes in here,
  // which tests that measure time must count in.
  template <class Key, class Value>
  void Change(EntityComponent& entity, const Key& key, Value value) {
    MutableAttributes attributes;
    attributes.SetAttribute(key, std::move(value));
    entity.ModifyAttribute(attributes.GetAttribute(key));
    Report(entity);
  }
  // Needed after each change that the views shall show, since the tree alone doesn't redraw them.
  // The wait leaves room for short animations.
  void Report(EntityComponent& entity) {
    UpdateManager::Get().Add(entity);
    RunFor(0.5);
  }
  // Puts a new entity on the pile without reporting it, so the caller must report the pile before
  // looking at the screen. The place in the tree comes first, then the name and attributes are
  // made known under the same id.
  EntityComponent& Add(EntityComponent& pile, const std::string& name, const MutableAttributes& attributes) {
    const EntityID id = EntityID::New();
    Tree().Add(id, {}, pile.ID());
    return Tree().Introduce(id, name, attributes);
  }

  // Returns the names of the visible pictures from art/, and the visible texts.
  static Words Seen(const SceneObject& place) {
    // The names come in the order in which the graphics are found, which is why the tests can
    // compare whole lists.
    Words seen;
    for (const Graphic* graphic : place.FindAllBelow<Graphic>()) {
      if (const auto* label = dynamic_cast<const Label*>(graphic)) seen.push_back(label->Text());
      const auto* image = dynamic_cast<const Image*>(graphic);
      // An image that is switched off or has no picture yields an empty path, which the check for
      // art/ then drops.
      const std::string path = image && image->Enabled() && image->Shown() ? image->Shown()->Path() : "";
      // Keeps what follows the last slash: art/markers/Scorched becomes Scorched.
      if (path.starts_with("art/")) seen.push_back(path.substr(path.rfind('/') + 1));
    }
    return seen;
  }
  Words SeenAt(int node, const char* part) const { return Seen(OrThrow(FindChild(View(node), part))); }
};

// Runs its tests once for each map; GetParam tells which one.
class EachBoardTest : public BoardTest, public testing::WithParamInterface<MapLayout> {};
INSTANTIATE_TEST_SUITE_P(Maps, EachBoardTest, testing::Values(MapLayout::Fall, MapLayout::Winter));

// Compares the drawn board with the layout that the rules use: the indices, the building spots,
// the paths, the rivers and the places of the forests.
TEST_P(EachBoardTest, ItIsTheMapOfTheRules) {
  Begin({Person(OstrelBryx), Computer(SkerraDynasties)}, GetParam());
  const std::vector<BoardNodeLayout>& nodes = GetLayout(GetParam()).nodes;
  const MapPlaces places = Finder::FindOrThrow<BoardView>().Places();
  ASSERT_EQ(places.nodes.size(), nodes.size());

  using Ways = std::set<std::pair<int, int>>;
  // Each way is kept once, with the lower index first, because both of its ends list each other as
  // neighbors. As sets, the two sides can be compared whatever the order of drawing.
  Ways paths, rivers;
  const auto isClearing = [&](int index) { return nodes[index].nodeType == NodeTypes::Clearing; };
  for (const BoardNodeLayout& node : nodes) {
    SCOPED_TRACE(node.index);
    EXPECT_EQ(Node(node.index).GetAttributeValue(Attr::Index), node.index);
    EXPECT_EQ(std::ranges::count(Seen(View(node.index)), "None"), node.buildableSpots);
    // Neighbors may be forests, to which no path is drawn. It is enough to check the other end:
    // clearings have the indices 0 to 11 and forests 12 to 18, so a forest is never the lower end
    // of a pair with a clearing.
    for (const int other : node.neighbors)
      if (node.index < other && isClearing(other)) paths.emplace(node.index, other);
    for (const int other : node.riverNeighbors)
      if (node.index < other) rivers.emplace(node.index, other);
    if (isClearing(node.index)) continue;

    // A forest lies among the clearings that it touches.
    vec2 least(1e6f), most(-1e6f);
    // The box starts inside out, at a million and minus a million, so that the first clearing sets
    // both of its corners. The comparison is made on the screen, where the player sees it.
    for (const int other : node.neighbors)
      if (isClearing(other)) least = glm::min(least, OnScreen(other)), most = glm::max(most, OnScreen(other));
    EXPECT_TRUE(Rect::Between(least, most).Contains(OnScreen(node.index)));
  }
  const auto drawn = [](const std::vector<MapPlaces::Way>& ways) {
    Ways ends;
    for (const MapPlaces::Way& way : ways) ends.emplace(way.from, way.to);
    return ends;
  };
  EXPECT_EQ(drawn(places.paths), paths);
  EXPECT_EQ(drawn(places.rivers), rivers);
}

// Plays at random with four factions and compares all that is drawn with the tree at each stop.
// The two maps get different opponents, so that more factions are covered.
TEST_P(EachBoardTest, ItShowsTheTreeAtEveryQuestion) {
  const bool fall = GetParam() == MapLayout::Fall;
  Begin({Person(FenlowAlliance), Computer(fall ? OstrelBryx : MechanicalOstrel),
         Computer(fall ? SkerraDynasties : VessaCult), Computer(fall ? Wendrik : Wendbot)},
        GetParam());
  // Ends after 50 questions, or sooner if no further question comes.
  for (int step = 0; step < 50 && RunToQuestion(); ++step) {
    RunFor(0.4);
    // Stops at the first difference, since later steps would mostly repeat it.
    ASSERT_THAT(BoardDifferences(), IsEmpty()) << "at step " << step;
    AnswerAtRandom();
  }
}

// Tests the comparison itself: if BoardDifferences overlooked a stale view, the test before this
// one would prove nothing.
TEST_F(BoardTest, WhatTheViewsHaveNotHeardOfIsADifference) {
  Begin();
  MutableAttributes torch;
  torch.SetAttribute(Attr::ItemType, ItemTypes::Torch);
  // Deliberately without a report, so that the tree holds a torch of which the view of clearing 5
  // knows nothing.
  Add(Node(5), std::string(EntityNames::KavonItem), torch);
  EXPECT_THAT(BoardDifferences(), ElementsAre("Clearing5 shows 0 of art/markers/Scorched, not 1"));

  // Binding the view to its entity again makes it read the contents afresh, which removes the
  // difference.
  View(5).Find<ContainerView>()->Init(&Node(5), nullptr);
  RunFor(0.1);
  EXPECT_THAT(BoardDifferences(), IsEmpty());
}

TEST_F(BoardTest, WhatCanBeChosenGlowsAndTakesAClick) {
  Begin();
  std::vector<int> glowing;
  for (int node = 0; node < 19; ++node)
    if (!SeenAt(node, "Ground/Glow").empty()) glowing.push_back(node);
  // These are the four corners, where the keep may be placed. Nodes 12 to 18 are forests and must
  // stay dark.
  EXPECT_THAT(glowing, ElementsAre(0, 2, 8, 11));

  // Two inputs that must not choose: a click on a clearing that isn't offered, and a drag that
  // begins on one that is.
  Script().Click(OnScreen(5)).Drag(OnScreen(2), OnScreen(2) - vec2(30, 0));
  Play(2);
  EXPECT_THAT(SeenAt(2, "Ground/Glow"), ElementsAre("Clearing")) << "neither chooses anything";
  Script().Click(OnScreen(8));
  Play(2);
  EXPECT_THAT(SeenAt(8, "Back"), testing::Contains("Keep"));
}

// A handler on a view gets its clicks even if the open question doesn't offer the place. A blocker
// swallows both the click and the drag, so nothing is chosen and the map stays put.
TEST_F(BoardTest, AHandlerHearsOfClicksInVainAndABlockerStopsAll) {
  Begin();
  std::vector<EntityID> heard;
  const Subscription listening =
      View(5).Add<ClickAndDragInputHandler>().OnClick.Listen([&](EntityID id) { heard.push_back(id); });
  View(8).Add<ClickAndDragInputHandler>().IsBlocker = true;
  const vec2 place = OnScreen(8);
  Script().Click(OnScreen(5)).Click(place).Drag(place, place + vec2(60, -30), 3);
  Play(2);
  EXPECT_THAT(heard, ElementsAre(Node(5).ID()));
  EXPECT_THAT(SeenAt(8, "Ground/Glow"), ElementsAre("Clearing")) << "it was not chosen";
  // Exactly equal, without tolerance: the drag of 60 by -30 that began on the blocker must not
  // have moved the camera at all.
  EXPECT_EQ(OnScreen(8), place);
}

TEST_F(BoardTest, AnAttackFliesFromOneEntityToTheOther) {
  Begin();
  const auto attack = std::make_shared<AttackEffect>();
  attack->attackerID = Node(0).ID();
  // A player can be a target as well as a clearing, though it has no place on the board.
  attack->defenderID = Tree().GetActiveLocalPlayer()->ID();
  const CommandPtr flight = MessageCommands().Create(attack);
  Execute(flight);
  // Looks the projectile up anew at each call and answers nothing if there is none. A kept
  // reference would outlive the object, which is gone after the flight.
  const auto bolt = [] {
    const auto roots = Scenes::Main().FindAll<FaceForwardRootModule>();
    return roots.empty() ? std::nullopt : std::optional(TransformOf(*roots[0]).Position());
  };
  RunFor(0.2);
  ASSERT_TRUE(bolt());
  const vec3 first = *bolt();
  RunFor(0.15);
  ASSERT_TRUE(bolt());
  // Within 0.15 seconds it must have come down by more than 50, so it is really under way and not
  // just shown.
  EXPECT_LT(bolt()->y, first.y - 50);
  RunFor(0.3);
  // By now 0.65 seconds have passed. The command has to be complete here, while the picture gets
  // another 0.3 seconds to vanish.
  EXPECT_TRUE(flight->Completed());
  RunFor(0.3);
  EXPECT_FALSE(bolt());

  // An attacker that isn't in the tree must lead to a complaint and not to a crash. Taking the
  // complaints also lets the test state exactly which one was expected.
  attack->attackerID = EntityID::New();
  Execute(MessageCommands().Create(attack));
  EXPECT_THAT(TakeComplaints(), ElementsAre("Trying to fire a projectile from nowhere."));
}

TEST_F(BoardTest, BannersPresentsAndFishComeAndGo) {
  Begin();
  Change(Node(2), Attr::RulingFaction, VessaCult);
  EXPECT_THAT(SeenAt(2, "Banner"), ElementsAre("VessaCult"));
  RunFor(0.5);
  const SceneObject& banner = *FindChild(View(2), "Banner");
  // The tooltip needs the pointer over the banner, so the middle of its rectangle is taken from
  // its own space to the world and from there to the screen.
  const vec3 middle = TransformOf(banner).PointToWorld(vec3(RectOf(banner).Area().Center(), 0));
  Script().Move(Camera::Main()->WorldToScreen(middle));
  Play(0.5);
  const SceneObject* tooltip = Finder::FindOrThrow<ZarqManager>().Shown();
  EXPECT_THAT(Seen(OrThrow(tooltip)), ElementsAre(testing::HasSubstr("Vessa Cult")));
  // Invalid stands for a clearing that nobody rules.
  Change(Node(2), Attr::RulingFaction, Invalid);
  EXPECT_THAT(SeenAt(2, "Banner"), IsEmpty());

  EXPECT_THAT(SeenAt(2, "Present"), IsEmpty());
  Change(Node(2), Attr::DeliveryChallengePresents, 2);
  EXPECT_THAT(SeenAt(2, "Present"), ElementsAre("Present", "2"));

  const auto swimming = [&] {
    Words seen;
    // Adds the lower end of the segment to the name of the fish, so that the test sees the right
    // river as well as the right picture.
    for (const auto* river : Finder::FindOrThrow<BoardView>().Object().FindAllBelow<RiverFishRenderer>())
      for (const std::string& fish : Seen(river->Object())) seen.push_back(fish + std::to_string(river->segment.lower));
    return seen;
  };
  using Fish = OrderedMap<PathSegment, Suits>;
  const auto fish = std::make_shared<Fish>();
  (*fish)[{6, 3}] = Suits::Fox;
  Change(*Tree().Playmat(), Attr::CurrentRiverFish, fish);
  EXPECT_THAT(swimming(), ElementsAre("FishFox3"));
  // A new, empty map takes the fish away again.
  Change(*Tree().Playmat(), Attr::CurrentRiverFish, std::make_shared<Fish>());
  EXPECT_THAT(swimming(), IsEmpty());
}

TEST_F(BoardTest, PrioritiesShowOnlyAgainstAutomatedOpponents) {
  Begin();
  EXPECT_THAT(SeenAt(3, "Priority"), IsEmpty());
  // A second match in the same test needs a fresh start before Begin.
  Restart();
  Begin({Person(SkerraDynasties), Computer(MechanicalOstrel)});
  const int priority = GetLayout(MapLayout::Fall).nodes[3].priorityMarker;
  EXPECT_THAT(SeenAt(3, "Priority"), ElementsAre("Priority", std::to_string(priority)));
}

// The same hint looks different to each faction, and a hint can be a price, a mere risk or
// nothing. One clearing is used throughout, while the faction of the local player is changed
// around it.
TEST_F(BoardTest, AHintTellsEachFactionWhatItNeeds) {
  Begin();
  EntityComponent &clearing = Node(0), &player = *Tree().GetActiveLocalPlayer();
  Change(clearing, Attr::RulingFaction, OstrelBryx);
  auto& hints = clearing.GetOne<HintIconData>();
  // Turns the local player into the given faction, lays the hint on clearing 0 and answers what is
  // then shown. It reports the clearing last, because the hints are drawn with it.
  const auto seenBy = [&](Factions faction, const MutableAttributes& hint, bool isOnlyRisk = false) {
    Change(player, Attr::Faction, faction);
    const auto all = std::make_shared<HintIconData::NewStyleHints>();
    (*all)[clearing.ID()] = std::make_shared<ReadOnlyAttributes>(hint);
    hints.SetNewStyleHints(all, isOnlyRisk);
    Report(clearing);
    return SeenAt(0, "Hints");
  };
  MutableAttributes dear, outrage, boots;
  dear.SetAttribute(Attr::ScoredSuits, std::vector{Suits::Fox});
  dear.SetAttribute(Attr::Cost, 2);
  outrage.SetAttribute(Attr::WillCauseOutrage, true);
  // More boots than there is room for: seven are asked and five are shown.
  boots.SetAttribute(Attr::ItemList, std::vector(7, ItemTypes::Boot));

  EXPECT_THAT(seenBy(Wendrik, boots), ElementsAre("Costs", "Boot", "Boot", "Boot", "Boot", "Boot"));
  // The hint names no suit, yet a Fox appears as the price. If it is only a risk, or for another
  // faction, the same hint becomes a line of text.
  EXPECT_THAT(seenBy(EbblingCompany, outrage), ElementsAre("Costs", "Fox"));
  EXPECT_THAT(seenBy(EbblingCompany, outrage, /*isOnlyRisk=*/true), ElementsAre("Outrage may cost a card"));
  EXPECT_THAT(seenBy(OstrelBryx, outrage), ElementsAre("Outrage may cost a card"));
  EXPECT_THAT(seenBy(OstrelBryx, {}), IsEmpty());

  Change(player, Attr::PlayerTurnLocation, FenlowCheckpoints::Sympathy);
  const auto station = [&](Factions faction) {
    MutableAttributes warrior;
    warrior.SetAttribute(Attr::Faction, faction);
    Add(clearing, "Warrior", warrior);
  };
  // Two warriors of each of two factions make four strangers, which is not yet martial law. It
  // takes three of one faction, so the next VessaCult warrior tips it.
  for (const Factions faction : {VessaCult, EbblingCompany, VessaCult, EbblingCompany}) station(faction);
  // The cost of 2 is shown as two pictures after the suit.
  EXPECT_THAT(seenBy(FenlowAlliance, dear), ElementsAre("Costs", "Fox", "OstrelBryx", "OstrelBryx"));
  EXPECT_THAT(SeenAt(0, "MartialLaw"), IsEmpty());
  station(VessaCult);
  // Called for its report, which makes the new warrior count; the answer isn't needed.
  seenBy(FenlowAlliance, dear);
  EXPECT_THAT(SeenAt(0, "MartialLaw"), ElementsAre("Martial law"));

  hints.SetHints({TargetStrength::Strong, TargetStrength::Super});
  EXPECT_THAT(seenBy(Wendrik, dear), ElementsAre("Costs", "Boot", "Rabbit"));
}

// A forest opens where a pawn stands, whether the pawn belongs to its view or is just flying over
// it, and closes when the pawn leaves, is switched off or is destroyed.
TEST_F(BoardTest, AForestOpensAroundAWandererAndNoOther) {
  Begin();
  constexpr int first = 12, last = 18;
  // Lists the forests whose canopy is less than half as high as usual, after giving the canopies
  // half a second to move.
  const auto open = [&] {
    RunFor(0.5);
    std::vector<int> forests;
    for (int forest = first; forest <= last; ++forest)
      if (View(forest).FindBelow<ForestCanopy>()->Height() < 0.5f) forests.push_back(forest);
    return forests;
  };
  EXPECT_THAT(open(), IsEmpty());

  SceneObject& pawn = View(13).CreateChild("Pawn");
  auto& setter = pawn.Add<ForestShaderCutoutPositionSetter>();
  EXPECT_THAT(open(), ElementsAre(13));
  SceneObject& second = View(17).CreateChild("Pawn");
  // It has a cutout id of its own, so both forests can be open at the same time.
  second.Add<ForestShaderCutoutPositionSetter>().cutoutId = CutoutID::Wendrik2;
  EXPECT_THAT(open(), ElementsAre(13, 17));

  // A flying pawn is a child of the flight layer, which covers the screen.
  SceneObject& flights = *ViewManager::Get().flightLayer;
  pawn.SetParent(&flights);
  // On this layer positions are those of the screen. Forest 14 has to open by where the pawn is
  // seen, as the pawn is no longer below any forest.
  TransformOf(pawn).SetPosition(vec3(OnScreen(14), 0));
  EXPECT_THAT(open(), ElementsAre(14, 17));
  setter.SetEnabled(false);
  second.Destroy();
  EXPECT_THAT(open(), IsEmpty());
}

TEST_F(BoardTest, TheEveningDimsTheLand) {
  Begin();
  const Graphic& land = *Finder::FindOrThrow<BoardView>().Object().FindBelow<PhaseTint>()->land;
  Change(*Tree().Playmat(), Attr::Phase, Phases::Evening);
  EXPECT_LT(land.Tint().g, 0.9f);
  Change(*Tree().Playmat(), Attr::Phase, Phases::Daylight);
  RunFor(0.5);
  // Change has already let half a second pass, so this is one second after the new phase, and the
  // land must still be tinted. At 1.6 seconds the tint has to be gone.
  EXPECT_NE(land.Tint(), Color{}) << "it takes a second";
  RunFor(0.6);
  EXPECT_EQ(land.Tint(), Color{});
}

TEST_F(BoardTest, TheOutcastAndItsSuccessorAreShown) {
  Begin({Person(OstrelBryx), Computer(VessaCult)});
  // The display is set up by hand below clearing 0, so that the test can look at it alone.
  const SceneObject& shown = Content::Main().Load<Template>("match/board/outcast")->Instantiate(&View(0));
  EntityComponent& marker = *Tree().GetPlayerPile(VessaCult, EntityNames::TokensArea)->Children()[0];
  EntityComponent& souls = *Tree().GetPlayerPile(VessaCult, EntityNames::LostSouls);
  Change(marker, Attr::Suit, Suits::Rabbit);
  Change(marker, Attr::OutcastType, OutcastTypes::Outcast);

  using enum Suits;
  // Souls are added one by one. The Bird counts for no suit, so Rabbit stays; one Fox then leads.
  // With one Fox and one Mouse there is a tie, and the present outcast stays again. The second
  // Mouse breaks the tie.
  const std::pair<Suits, const char*> lost[] = {{Bird, "Rabbit"}, {Fox, "Fox"}, {Mouse, "Rabbit"}, {Mouse, "Mouse"}};
  for (const auto& [suit, next] : lost) {
    MutableAttributes card;
    card.SetAttribute(Attr::Suit, suit);
    Add(souls, "Playable", card);
    Report(souls);
    // The present outcast, the arrow and the one that would come next.
    EXPECT_THAT(Seen(shown), ElementsAre("Rabbit", "right", next));
  }
  Change(marker, Attr::OutcastType, OutcastTypes::Hated);
  EXPECT_THAT(Seen(shown), testing::Contains("Hated"));

  // In this challenge, the cult's hand joins the lost souls first.
  const auto settings = Settings({Person(VessaCult)});
  settings->category = "challenge.souls";
  // Exchanges just the options that the client knows of; the match itself goes on as it was. The
  // report after it makes the display count again.
  KavonMatchHub::Get().SetGameData(Compose(IDComponent(settings->gameID), GameOptionsData(*settings)));
  Report(souls);
  EXPECT_EQ(Seen(shown).back(), "Invalid");
}

// Builds the views again from the tree, as is needed when a client has to catch up, and expects
// the same pieces as before. The answers afterwards show that the match can still be played.
TEST_F(BoardTest, TheTableCanBeDrawnAnewInTheMiddleOfAMatch) {
  Begin();
  const auto seen = [this] {
    std::string pieces;
    for (int node = 0; node < 12; ++node) pieces += fmt::format("{}", fmt::join(Seen(View(node)), " ")) + '\n';
    return pieces;
  };
  const std::string before = seen();
  Execute(ViewManager::Get().DeserializeOverTime());
  RunFor(3);
  EXPECT_EQ(seen(), before);
  // Random answers use the new views and the open question together, so a view that was left
  // unbound would show here.
  for (int answers = 0; answers < 5 && RunToQuestion(); ++answers) AnswerAtRandom();
  EXPECT_TRUE(RunToQuestion());
}

// Two helpers know the same key. The one registered first gets the effect, and a key that no
// helper knows passes without a complaint.
TEST_F(BoardTest, AHighlightIsShownByTheFirstWhoKnowsIt) {
  Begin();
  auto& highlights = Finder::FindOrThrow<HighlightRenderer>();
  const auto effect = std::make_shared<Template>();
  // A template made from text in the test, so that it doesn't depend on the game's content.
  effect->parsed = std::make_shared<SceneText>("test", R"({"components": [{"type": "FXUnit"}]})");
  FXHelper &first = View(0).Add<FXHelper>(), &second = View(1).Add<FXHelper>();
  for (FXHelper* helper : {&first, &second}) {
    helper->spawns = {{"Here", nullptr, effect}};
    highlights.RegisterHelper(*helper);
  }
  for (const char* key : {"Here", "Nowhere"}) highlights.SetVisible(key, true);
  RunFor(0.1);
  EXPECT_TRUE(first.GetSpawnedFX("Here"));
  EXPECT_FALSE(second.GetSpawnedFX("Here"));
  highlights.SetVisible("Here", false);
  EXPECT_FALSE(first.GetSpawnedFX("Here"));

  // A service may end the effect without naming its place.
  highlights.SetVisible("Here", true);
  RunFor(0.1);
  const auto message = std::make_shared<DespawnFXUnit>();
  message->fx = "Here";
  Execute(MessageCommands().Create(message));
  RunFor(0.1);
  EXPECT_FALSE(first.GetSpawnedFX("Here"));
}

}  // namespace
}  // namespace client::match
