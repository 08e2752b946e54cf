/*
 * Plays battles by the real rules and checks what the client shows of them: stage, captions,
 * figures, board, camera and questions. A test calls seat(), may change the settings through
 * given(), and then calls begin(), which leaves an empty clearing in fieldID. It fills the
 * clearing with actions on the rules, and attack() starts the battle. The screen follows as frames
 * run: watch() runs them until nothing more comes, and note() records each change in forms, states
 * and captions. Answers go through press() and click(), so a button that is hidden or out of reach
 * fails the test.
 */
#include "game/battle/battle.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/match/battle/battle_companions.h"
#include "client/match/battle/battle_director.h"
#include "client/match/battle/battle_stage.h"
#include "client/match/camera/camera_control.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/data/presentation_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/hud/phase_button.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/selection/validators.h"
#include "client/match/sequences/reveals.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/match_thread.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/pickers/target_picker.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/lessons/tutorial_step.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "game/match/saved_game.h"
#include "platform/app.h"
#include "platform/content/content.h"
#include "platform/input/input_script.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/template.h"
#include "platform/scene/transform.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"
#include "support/client/board_differences.h"
#include "support/client/client_match_test.h"
#include "support/inspection/flaws.h"
#include "support/player/audit.h"
#include "support/player/sight.h"

namespace client::match {
namespace {

using enum Factions;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// A person plays the industry. In its first daylight a test empties a clearing, puts pieces there and has them fight.
class BattleOnScreen : public ClientMatchTest {
 protected:
  // Players have only the cards that the test gives them.
  void seat(std::vector<Factions> opponents, MapLayout map = MapLayout::Fall) {
    std::vector<Seat> seats = {Person(OstrelBryx)};
    for (const Factions faction : opponents) seats.push_back(Computer(faction));
    // A fixed seed, so that the match is set up alike in each run.
    settings = Settings(seats, /*seed=*/1, map);
    for (const auto& player : settings->kavonPlayers) player->skipDraw = true;
  }
  // Changes count between seat() and begin(), which hands the settings to the match.
  KavonPlayerMatchInitData& given(Factions faction) const { return *settings->GetPlayerInitData(faction); }

  void begin() {
    ASSERT_TRUE(StartMatch(settings).Succeeded());
    // Getting to the first daylight goes at ten times the speed. Afterwards the scale has to be 1
    // again, since tests measure how long things stay on the screen.
    Clock::Main().SetTimeScale(10);
    while (RunToQuestion() && !Question()->Root().Prompt()->id.ends_with("OstrelBryxChoicePhase")) AnswerAtRandom();
    Clock::Main().SetTimeScale(1);
    // all_of() also holds for a clearing without pieces, so that is ruled out first.
    const auto holdsOnlyWarriors = [](const Entity* node) {
      return !node->Children().empty() && std::ranges::all_of(node->Children(), [](const Entity* piece) {
        return PieceType(*piece) == PieceTypes::Warrior;
      });
    };
    // The result is used without a check, so the map has to have a clearing with nothing but
    // warriors after the setup.
    Entity& clearing = **std::ranges::find_if(Rules().playmat->board->Children(), holdsOnlyWarriors);
    fieldID = clearing.entityID;
    // Goes through a copy, because each move takes a piece out of the list of children.
    for (Entity* piece : std::vector(clearing.Children())) {
      perform(Make<Move>(*piece, *player(Faction(*piece)).warriorArea, Rules()));
    }
  }

  KavonPlayerEntity& player(Factions faction) const { return *Rules().GetPlayerForFaction(faction); }
  // Looked up by its ID each time: leaveAndContinue() replaces the entities of the match, and
  // several tests point fieldID at another clearing.
  KavonBoardNode& field() const { return dynamic_cast<KavonBoardNode&>(*Rules().entities.at(fieldID)); }
  // Runs an action. With the default thread, the open question stays open.
  void perform(ActionPtr action, std::string_view threadName = MatchThread::Cheats) const {
    // The rules have changed when this returns, but the client hasn't shown it yet. That takes
    // frames, so whoever looks at the screen afterwards calls watch() first.
    action->context = Context(player(OstrelBryx));
    MatchThread& thread = Rules().GetThread(threadName);
    thread.PushAction(std::move(action));
    thread.Run();
  }
  void place(Entity& piece) const {
    perform(Make<Move>(piece, field(), Rules()));
    // A move alone doesn't settle who rules the clearing, so that is worked out again after it.
    perform(Make<AssignNodeRulingFactions>(std::vector{&field()}, Rules()));
  }
  // Takes warriors from the supply, which has to hold as many. begin() has sent the warriors of
  // the emptied clearing back there.
  void deploy(Factions faction, int warriors) const {
    while (warriors-- > 0) place(*player(faction).warriorArea->Children().front());
  }
  void build(BuildingTypes type) const { place(*player(OstrelBryx).SupplyForBuildingType(type)->Children().front()); }
  void bringPawn(Factions faction) const { place(*player(faction).GetActivePieces(PieceTypes::Pawn, faction).front()); }
  // Takes a card from the deck.
  Entity& put(const ArchetypeID& card, Entity& pile) const {
    for (Entity* entity : Rules().playmat->deck->Children()) {
      if (ArchID(*entity) != card) continue;
      perform(Make<Move>(*entity, pile, Rules()));
      // Returns at once, since the move has changed the list that the loop goes through.
      return *entity;
    }
    throw std::logic_error("No such card in the deck");
  }
  // Sets the die itself. The hits may still differ from it: a roll of 3 with one fighter is
  // capped, and extra hits are added.
  void fixRoll(Factions faction, int roll) const {
    perform(ChangeAttribute(player(faction), KavonAttributes::OverrideRollAmount, roll));
  }

  // Needs a piece of the defender in the clearing, as the first one found becomes the target.
  // Returns when the rules have gone as far as they can. No frame has run since the battle began,
  // so a test can still act before the screen shows any of it.
  void attack(Factions attacker, int attackersRoll, Factions defender, int defendersRoll) {
    fixRoll(attacker, attackersRoll);
    fixRoll(defender, defendersRoll);
    // Shows the pieces placed so far, so that their arrival doesn't mix with the battle.
    watch();
    const auto battle = Make<Battle>(Rules(), /*payBattleCost=*/false, /*reportLog=*/true);
    battle->attackerOverride = &player(attacker);
    Entity* target = *std::ranges::find(field().Children(), defender, [](Entity* piece) { return Faction(*piece); });
    // The turn that it interrupts must not go on afterwards.
    const auto waitForEver = []() -> Steps<ActionPtr> {
      while (true) co_yield nullptr;
    };
    perform(AsAction(waitForEver, Rules()), MatchThread::Main);
    // Pushed after the endless action, the battle runs before it. When it is over, the thread
    // stays in that action and never gets back to the turn.
    perform(Targeting(battle, *target), MatchThread::Main);
  }

  // The stage that is open, or none.
  static BattleStage* stage() {
    // The director has two stages, the large scene and the window of a quick battle. The active
    // one is the open one.
    const BattleDirector& director = BattleDirector::Get();
    for (const Ref<BattleStage>& each : {director.scene, director.quick}) {
      if (each->Object().ActiveInHierarchy()) return each.Get();
    }
    return nullptr;
  }
  static std::string plain(const Label& label) {
    std::string text = label.Text();
    // Takes out tags, so that "+1 <x> or 2" becomes "+1  or 2" with both blanks left. Each tag has
    // to be closed.
    for (std::size_t open; (open = text.find('<')) != text.npos;) text.erase(open, text.find('>') + 1 - open);
    return text;
  }
  // Returns what the screen shows: "3 hits, 2 of 3 stand".
  static std::string shown(const BattleSideView& side) {
    const auto figures = side.Object().FindAllBelow<BattleFigure>();
    // A figure that has fallen stays and shows its cross, so those without one still stand.
    const auto standing =
        std::ranges::count(figures, false, [](BattleFigure* one) { return one->cross->ActiveSelf(); });
    const std::string hits = side.hits->Text().empty() ? "no roll" : plain(*side.hits);
    return hits + ", " + std::to_string(standing) + " of " + std::to_string(figures.size()) + " stand";
  }
  // Counts what the client shows in the clearing. The rules may have removed pieces already, and
  // the tests use that difference to see when the board follows.
  std::size_t piecesOnTheBoard() const { return ViewManager::Get().FindContainer(fieldID)->Views().size(); }

  // Runs until the client has shown all that the rules have sent, and the player can answer, or until the condition
  // holds. Records what the stage shows meanwhile.
  void watch(const std::function<bool()>& until = [] { return false; }) {
    const auto& pump = Finder::FindOrThrow<KavonMatchMessageConsumer>();
    int framesAtRest = 0;
    ASSERT_TRUE(RunUntil(
        [&] {
          if (const BattleStage* open = stage()) note(*open);
          // The pump may be idle for a moment between two messages. Only more than 60 idle frames
          // in a row count as rest, and any message starts the count again.
          framesAtRest = pump.Idle() ? framesAtRest + 1 : 0;
          // The condition is asked in every frame, after the stage has been recorded, so tests
          // also use it to press keys or add up time. Since rest ends the run as well, a caller
          // that relies on the condition has to check it afterwards.
          return until() || framesAtRest > 60;
        },
        60));
  }
  void note(const BattleStage& open) {
    // Adds an entry only if it differs from the last one, so the lists hold changes and not
    // frames.
    const auto add = [](std::vector<std::string>& list, const std::string& entry) {
      if (!list.empty() && list.back() == entry) return false;
      list.push_back(entry);
      return true;
    };
    add(forms, open.Name());
    add(states, shown(*open.attacker) + " | " + shown(*open.defender));
    // The counter starts again with each new caption. It passes 12 once for each, which makes the
    // check below run a single time, and not at all for a caption that goes sooner.
    if (add(captions, open.caption->Text())) sinceCaption = 0, captionStarts.push_back(Clock::Main().Time());
    // Checks each caption once, when it has been laid out.
    if (++sinceCaption == 12) EXPECT_THAT(inspection::FlawsBelow(open.Object()), IsEmpty());
  }

  // Waits for the input to be handled, but not for what it brings about. Use this instead of
  // press() to catch something that happens right after the click.
  void click(vec2 point) {
    const InputScript& script = Platform::Main().Script().Click(point).Wait(2);
    RunUntil([&] { return script.Ended(); });
  }
  // Presses the first thing on the screen that glows, or else the button that says this.
  void press(std::string_view word = {}) {
    const std::vector<Sighted> seen = ChoosableOnScreen();
    const auto thing =
        std::ranges::find_if(seen, [&](const Sighted& each) { return word.empty() ? each.glows : each.Says(word); });
    // Leaves press() but not the test, which goes on without the click. The word in the message
    // tells which press it was.
    ASSERT_NE(thing, seen.end()) << word;
    click(thing->point);
    watch();
  }

  // After a battle, no stage, report, figure or prompt may remain, not even hidden ones, and the
  // board must agree with the rules.
  void expectNothingLeft() {
    EXPECT_FALSE(stage());
    EXPECT_FALSE(BattleDirector::Get().Report());
    EXPECT_THAT(BattleDirector::Get().Object().FindAllBelow<BattleFigure>(Inactive::Include), IsEmpty());
    EXPECT_THAT(PromptCopies(), IsEmpty());
    EXPECT_THAT(OpenPrompts(), IsEmpty());
    EXPECT_THAT(BoardDifferences(), IsEmpty());
  }

  void leaveAndContinue() {
    const RoutineHandle leaving = Execute(KavonExitMatch(/*resign=*/false));
    // Waits for both: the command has ended and the entities are gone. The saved game is then
    // loaded as a new match, so references to the rules' entities from before are no longer valid.
    ASSERT_TRUE(RunUntil([&] { return leaving.Ended() && !TryMatchEntities(); }));
    auto& saves = Finder::FindOrThrow<SaveMetaDataProvider>();
    const auto record = saves.LoadDataFromMeta(saves.GetSaveForGame(settings->gameID).value());
    ASSERT_TRUE(StartMatch(GetSavedGameMatchInitData(record)).Succeeded());
    watch();
  }

  std::shared_ptr<KavonMatchInitData> settings;
  EntityID fieldID;
  // Each change of the open stage's name, of both sides as shown(), and of the caption.
  std::vector<std::string> forms, states, captions;
  std::vector<double> captionStarts;  // in seconds
  // Frames since the caption changed, counting the one in which it did.
  int sinceCaption = 0;
};

TEST_F(BattleOnScreen, TheHandMakesRoomForTheSceneAndShowsWhileThePlayerLooksAtTheBoard) {
  seat({SkerraDynasties});
  begin();
  // Tells by the height of the hand's panel whether the hand is in view or has been moved down.
  const auto isUp = [] { return RectOf(*Scenes::Main().Find<HideHandDuringBattleIntro>()).AnchoredPosition().y > 0; };
  // With this card in hand, the player is asked for an ambush, and that question holds the battle
  // open while the test looks around.
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 2);
  EXPECT_TRUE(isUp());
  attack(SkerraDynasties, 0, OstrelBryx, 0);
  watch();
  EXPECT_FALSE(isUp());
  press("putaside");
  EXPECT_TRUE(isUp());
  press("return");
  EXPECT_FALSE(isUp());
  press("no ambush");
  EXPECT_TRUE(isUp());

  // The window of a quick battle leaves room for the hand, so it stays up even while the question
  // is open.
  KavonPrefs().QuickBattle.Set(true);
  attack(SkerraDynasties, 0, OstrelBryx, 0);
  watch();
  EXPECT_TRUE(isUp());
  press("no ambush");
}

TEST_F(BattleOnScreen, TheSceneLeavesTheButtonOfTheChatFree) {
  seat({SkerraDynasties});
  begin();
  // The chat belongs to online matches. This one is local, so the test brings in the button
  // itself.
  const SceneObject& host = Content::Main().Load<Template>("match/online/host")->Instantiate();
  const SceneObject& button = OrThrow(FindChild(host, "Chat/Open"));
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 2);
  attack(SkerraDynasties, 0, OstrelBryx, 0);
  watch([] { return stage(); });
  ASSERT_TRUE(stage());
  const Rect area = ScreenAreaOf(button);
  // Tries two points, 60 percent of the way from the middle to opposite corners, so they lie well
  // within the button. The first hit is what a click would reach.
  for (const vec2 point : {area.Min(), area.Max()}) {
    std::vector<PointerHit> hits;
    EventSystem::Current()->RaycastAll(glm::mix(area.Center(), point, 0.6f), hits);
    ASSERT_FALSE(hits.empty());
    EXPECT_EQ(hits[0].object.Get(), &button) << hits[0].object->Name();
  }
}

TEST_F(BattleOnScreen, TheWindowOfAQuickBattleLeavesTheClearingFreeToWhichTheCameraFlies) {
  KavonPrefs().QuickBattle.Set(true);
  seat({SkerraDynasties});
  begin();
  // The test deploys nobody for the defender, so a piece from the setup has to stand in this
  // clearing for attack() to find.
  fieldID = Tree().Clearings()[1]->ID();
  deploy(SkerraDynasties, 1);
  watch();
  auto& camera = CameraControlProvider::Get();
  // Starts close to the ground at another place, so that the camera has to fly to the battle.
  camera.Place(camera.Bounded({{7.5, -2.6}, camera.minHeight}));
  RunFor(1);
  attack(SkerraDynasties, 0, OstrelBryx, 0);
  // Looks while the battle is running, since the window is gone when it is over.
  watch([this] { return captions.size() == 2; });
  const vec3 place = TransformOf(*ViewManager::Get().Find(fieldID)).Position();
  EXPECT_FALSE(ScreenAreaOf(*stage()->window).Contains(camera.TargetCamera().WorldToScreen(place)));
  watch();
}

TEST_F(BattleOnScreen, AQuestionInABattleDoesntTakeTheCameraAwayFromIt) {
  seat({SkerraDynasties});
  begin();
  fieldID = Tree().Clearings()[1]->ID();
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  deploy(SkerraDynasties, 2);
  // In the last turn, the player has looked at another place.
  auto& camera = CameraControlProvider::Get();
  auto& locations = CameraLocationManager::Get();
  camera.Place(camera.Bounded({{7.5, -2.6}, camera.minHeight}));
  // Makes this the place that the player last chose. A question that led the camera back there
  // would take it away from the battle.
  locations.RecordPlayerLocation();
  const auto seesBattle = [&] { return locations.SeesWell(TransformOf(*ViewManager::Get().Find(fieldID)).Position()); };
  // Both forms are tried, since they are separate stages.
  for (const bool quick : {true, false}) {
    SCOPED_TRACE(quick);
    KavonPrefs().QuickBattle.Set(quick);
    attack(SkerraDynasties, 0, OstrelBryx, 0);
    watch();
    EXPECT_TRUE(seesBattle());
    press("no ambush");
    EXPECT_TRUE(seesBattle());
  }
}

TEST_F(BattleOnScreen, WhoFightsSeesWhereTheLossesFallThoughTheyHaveMovedTheMapMeanwhile) {
  seat({SkerraDynasties});
  begin();
  fieldID = Tree().Clearings()[1]->ID();
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  // Four on each side are enough for two battles in which each side loses one.
  deploy(SkerraDynasties, 4);
  deploy(OstrelBryx, 4);
  auto& control = CameraControlProvider::Get();
  const vec3 place = TransformOf(*ViewManager::Get().Find(fieldID)).Position();
  for (const bool quick : {true, false}) {
    SCOPED_TRACE(quick);
    KavonPrefs().QuickBattle.Set(quick);
    attack(SkerraDynasties, 1, OstrelBryx, 1);
    watch();
    control.Place(control.Bounded({{7.5, -2.6}, control.minHeight}));
    // Place() puts the camera there directly. The drag by one pixel makes it a move of the
    // player's own, and even after that the camera has to come back for the losses.
    control.TranslateScreenDelta({100, 100}, {101, 100});
    EXPECT_FALSE(CameraLocationManager::Get().SeesWell(place));
    press("no ambush");
    EXPECT_TRUE(CameraLocationManager::Get().SeesWell(place));
  }
}

TEST_F(BattleOnScreen, TheWindowOfAQuickBattleLeavesTheLossesFreeThoughThePlayerHasMovedTheMapMeanwhile) {
  KavonPrefs().QuickBattle.Set(true);
  seat({SkerraDynasties});
  begin();
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  auto& control = CameraControlProvider::Get();
  const struct {
    // The clearings lie in different parts of the map, and each focus puts its clearing elsewhere
    // on the screen, so a window at one fixed place wouldn't do for both.
    int clearing;
    vec2 focus;
  } cases[] = {{1, {3, -0.2}}, {4, {-4, 3}}};
  for (const auto& [clearing, focus] : cases) {
    SCOPED_TRACE(clearing);
    fieldID = Tree().Clearings()[clearing]->ID();
    const vec3 place = TransformOf(*ViewManager::Get().Find(fieldID)).Position();
    deploy(SkerraDynasties, 2);
    deploy(OstrelBryx, 2);
    attack(SkerraDynasties, 1, OstrelBryx, 1);
    watch();
    control.Place(control.Bounded({focus, control.minHeight}));
    control.TranslateScreenDelta({100, 100}, {101, 100});
    const std::vector<Sighted> seen = ChoosableOnScreen();
    // Clicks without press(), which would run until the battle is over. The next watch() stops at
    // the first piece that leaves the board, while the window is still open.
    click(std::ranges::find_if(seen, [](const Sighted& each) { return each.Says("no ambush"); })->point);
    const std::size_t before = piecesOnTheBoard();
    watch([&] { return piecesOnTheBoard() < before; });
    ASSERT_TRUE(stage());
    EXPECT_FALSE(ScreenAreaOf(*stage()->window).Contains(control.TargetCamera().WorldToScreen(place)));
    watch();
  }
}

TEST_F(BattleOnScreen, AQuestionStaysPutAsideWhileCardsAreLookedAtAndPutAsideToo) {
  KavonPrefs().QuickBattle.Set(true);
  seat({SkerraDynasties});
  begin();
  // A crafted card that can be used in battle brings a question, and its "Use none" is both in the
  // prompt and on the button in the corner.
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 2);
  attack(OstrelBryx, 3, SkerraDynasties, 2);
  watch();
  const Button& corner = *Scenes::Main().Find<PhaseButton>()->Object().Find<Button>();
  press("putaside");
  // Opens a second prompt, the cards of the hand, over a question that is already put aside.
  Execute(
      std::make_shared<RevealCardPileCommand>(OstrelBryx, EntityNames::Hand, std::vector<std::string>{"RevealHand"}));
  watch();
  // The hand is put aside, brought back and closed. The question below stays put aside all the
  // while, so the button in the corner, which would give up the card, has to stay off. Only the
  // next "return" leads back to the question.
  for (const std::string_view word : {"putaside", "return", "cancel ok"}) {
    press(word);
    EXPECT_FALSE(corner.IsInteractable()) << word;
  }
  press("return");
  EXPECT_TRUE(corner.IsInteractable());
  EXPECT_EQ(corner.Object().FindBelow<Label>()->Text(), "Use none") << "Both buttons do the same";
  press("use none");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, WhoIsAttackedSeesWhereThoughTheyHaveJustMovedTheMap) {
  seat({SkerraDynasties});
  begin();
  fieldID = Tree().Clearings()[1]->ID();
  deploy(SkerraDynasties, 2);
  auto& control = CameraControlProvider::Get();
  const Camera& camera = control.TargetCamera();
  const vec3 place = TransformOf(*ViewManager::Get().Find(fieldID)).Position();
  for (const bool quick : {true, false}) {
    SCOPED_TRACE(quick);
    KavonPrefs().QuickBattle.Set(quick);
    watch();
    control.Place(control.Bounded({{7.5, -2.6}, control.minHeight}));
    // Makes sure that the clearing is out of view, or the check after the battle would prove
    // nothing.
    EXPECT_FALSE(camera.PixelRect().Contains(camera.WorldToScreen(place)));
    attack(SkerraDynasties, 0, OstrelBryx, 0);
    // The drag comes after the rules have begun the battle and before a frame has shown it. Such a
    // move mustn't keep the camera from flying there.
    control.TranslateScreenDelta({100, 100}, {101, 100});
    watch();
    EXPECT_TRUE(camera.PixelRect().Contains(camera.WorldToScreen(place)));
  }
}

TEST_F(BattleOnScreen, CardsThatWerePutAsideBeforeABattleDontHideIt) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 4);
  deploy(SkerraDynasties, 4);
  Execute(
      std::make_shared<RevealCardPileCommand>(OstrelBryx, EntityNames::Hand, std::vector<std::string>{"RevealHand"}));
  watch();
  // These cards stay put aside during both battles. The stage has to be fully visible
  // nevertheless, and the battle's own question has to be open for an answer.
  press("putaside");
  for (const bool quick : {true, false}) {
    SCOPED_TRACE(quick);
    KavonPrefs().QuickBattle.Set(quick);
    attack(OstrelBryx, 1, SkerraDynasties, 1);
    watch();
    EXPECT_EQ(stage()->Object().Find<CanvasGroup>()->alpha, 1);
    EXPECT_TRUE(Scenes::Main().Find<PhaseButton>()->Object().Find<Button>()->IsInteractable());
    press("use none");
  }
}

TEST_F(BattleOnScreen, ACraftedCardIsNotGivenUpByWhoLooksAtTheBoard) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 2);
  attack(OstrelBryx, 3, SkerraDynasties, 2);
  watch();
  // Keeps the question alive, so that the comparison of addresses below can't be fooled by a new
  // one in the same place.
  const auto question = Question()->Share();
  const auto stroke = [this](Key key) {
    Platform::Main().Script().Stroke(key);
    Platform::Main().RunScript();
    watch();
  };
  const Button& corner = *Scenes::Main().Find<PhaseButton>()->Object().Find<Button>();
  for (const bool quick : {false, true}) {
    SCOPED_TRACE(quick);
    KavonPrefs().QuickBattle.Set(quick);
    press("putaside");
    EXPECT_FALSE(corner.IsInteractable());
    // Keys can reach the button that leads back, though they begin at the one in the corner.
    stroke(Key::Right);
    // Tab goes through the buttons one by one. The limit of 8 ends the loop if the button can't be
    // reached, and the checks after it then fail.
    for (int tabs = 0; tabs < 8 && EventSystem::Current()->Selected()->Name() != "Return"; ++tabs) stroke(Key::Tab);
    stroke(Key::Return);
    EXPECT_TRUE(corner.IsInteractable());
    // Still the same question: the Return key has pressed the button that leads back and not the
    // one that gives up the card.
    EXPECT_EQ(Question(), question.get());
  }
  press("use none");
  watch();
  expectNothingLeft();
}

TEST_F(BattleOnScreen, TheAbilityThatFightsGivesUpNoCraftedCard) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 2);
  // The battle comes from the ability here and not from attack(), so the dice have to be set
  // before.
  fixRoll(OstrelBryx, 3);
  fixRoll(SkerraDynasties, 2);
  watch();
  press("ability recruit");  // from then on there is somebody to attack
  press("ability battle");
  press();
  // The turn's abilities have to be out of reach while the battle asks, even with the question put
  // aside. Pressing one would leave the question and so give up the card.
  const auto isAbility = [](const Sighted& each) { return each.Says("ability"); };
  EXPECT_TRUE(std::ranges::none_of(ChoosableOnScreen(), isAbility));
  press("putaside");
  EXPECT_TRUE(std::ranges::none_of(ChoosableOnScreen(), isAbility));
  press("return");
  press("use none");
}

TEST_F(BattleOnScreen, WhoUsesNoCardsStillSeesTheClearingWhenTheBattleIsOver) {
  seat({SkerraDynasties});
  begin();
  fieldID = Tree().Clearings()[1]->ID();
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 2);
  fixRoll(OstrelBryx, 3);
  fixRoll(SkerraDynasties, 2);
  watch();
  press("ability recruit");  // from then on there is somebody to attack
  auto& camera = CameraControlProvider::Get();
  camera.Place(camera.Bounded({{7.5, -2.6}, camera.minHeight}));
  // As the last place that the player chose, this is where the camera could return when the
  // question closes. It has to stay at the clearing instead.
  CameraLocationManager::Get().RecordPlayerLocation();
  press("ability battle");
  press();
  press("cancel");  // "Use none"
  EXPECT_TRUE(CameraLocationManager::Get().SeesWell(TransformOf(*ViewManager::Get().Find(fieldID)).Position()));
}

TEST_F(BattleOnScreen, ARecordThatIsIncompleteIsTriedOnce) {
  seat({SkerraDynasties});
  begin();
  for (int record = 0; record < 2; ++record) {
    // Such a record names a phase and a clearing but nobody who fights.
    const auto battle = Make<CombatInfo>();
    battle->phase = 1;
    battle->nodeToBattleIn = fieldID;
    perform(ChangeAttribute(*Rules().playmat, KavonAttributes::CombatDetails, battle));
    RunFor(2);
    // Two seconds are many frames. One complaint for each record means that the client doesn't try
    // the same one again in every frame, while the second loop shows that it does try a new one.
    EXPECT_THAT(TakeComplaints(), testing::SizeIs(1));
  }
}

TEST_F(BattleOnScreen, DiceComeBeforeLossesAndTheBoardFollowsWhenItCanBeSeen) {
  seat({SkerraDynasties});
  begin();
  for (const bool quick : {false, true}) {
    KavonPrefs().QuickBattle.Set(quick);
    forms = states = captions = {};
    // The first battle leaves two attackers and no defender, so these numbers make it three
    // against two both times.
    deploy(OstrelBryx, quick ? 1 : 3);
    deploy(SkerraDynasties, 2);
    attack(OstrelBryx, 3, SkerraDynasties, 1);

    watch([] { return stage(); });
    watch([&] {
      EXPECT_EQ(piecesOnTheBoard(), 5u);
      // The board may change once it can be seen: in the scene when the stage has faded by more
      // than half, in the quick form with the third caption. Up to then, the clearing has to show
      // all five pieces.
      return quick ? captions.size() == 3 : stage()->Object().Find<CanvasGroup>()->alpha < 0.5f && states.size() > 1;
    });
    std::map<std::size_t, double> secondsWith;
    // Adds up how long each number of pieces was on the board. The comma makes the condition
    // false, so this runs until the battle has been shown to its end.
    watch([&] { return secondsWith[piecesOnTheBoard()] += Clock::Main().DeltaTime(), false; });
    EXPECT_EQ(piecesOnTheBoard(), 2u);
    EXPECT_GT(secondsWith[4], 0.25) << "The attacker's loss goes first";
    // A short while with three pieces is allowed, as the two defenders may go a few frames apart.
    EXPECT_LT(secondsWith[3], 0.15) << "Both defenders go together";
    EXPECT_THAT(forms, ElementsAre(quick ? "Quick" : "Scene"));
    EXPECT_THAT(
        states,
        ElementsAre("no roll, 3 of 3 stand | no roll, 2 of 2 stand", "3 hits, 3 of 3 stand | 1 hit, 2 of 2 stand",
                    "3 hits, 2 of 3 stand | 1 hit, 2 of 2 stand", "3 hits, 2 of 3 stand | 1 hit, 0 of 2 stand"));
    EXPECT_THAT(captions, ElementsAre(HasSubstr("Ostrel Bryx attacks Skerra Dynasties in a "), HasSubstr("higher die"),
                                      "Ostrel Bryx loses 1 piece. Skerra Dynasties loses 2 pieces."));
    // The record keeps all 3 hits, although only two pieces were there to fall.
    EXPECT_EQ(Tree().GetPlayerByFaction(OstrelBryx)->GetOne<PendingBattleDamageData>().TotalDamage(), 3);
    EXPECT_EQ(Tree().GetPlayerByFaction(SkerraDynasties)->GetOne<PendingBattleDamageData>().TotalDamage(), 1);
    expectNothingLeft();
  }
}

TEST_F(BattleOnScreen, EachPressBringsTheNextStepAndAnswersNoQuestionUnseen) {
  seat({SkerraDynasties});
  begin();
  Entity& ambush = put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  const auto beginBattle = [&] {
    deploy(OstrelBryx, 2);
    deploy(SkerraDynasties, 2);
    attack(SkerraDynasties, 1, OstrelBryx, 1);
    // Starts the record anew, so that the captions of one battle can be compared with those of
    // another.
    captions.clear();
  };
  beginBattle();
  watch();
  press("no ambush");  // which also closes the question that begin() has left open

  InputScript& script = Platform::Main().Script();
  const vec2 picture{640, 400};
  // The first one does nothing and gives the time and the story that the others are compared with.
  const std::vector<std::function<void()>> presses = {
      [] {},
      [&] { script.Click(picture); },
      [&] { script.Tap(picture); },
      [&] { script.Press(GamepadButton::South); },
      [&] { script.Stroke(Key::Return); },
  };
  // Presses again when the last press and its pause are over, and only while a stage is open. The
  // 20 frames between them leave time for a step to show.
  const auto hurry = [&](const std::function<void()>& press) {
    if (!stage() || !script.Ended()) return;
    press();
    script.Wait(20);
  };
  beginBattle();
  double secondsAsked = 0;
  // Goes on pressing while the question comes up. After it has been there for half a second in
  // all, it must still be unanswered.
  watch([&] {
    hurry(presses.back());
    if (Question()) secondsAsked += Clock::Main().DeltaTime();
    return secondsAsked > 0.5;
  });
  ASSERT_TRUE(Question());
  press("no ambush");
  // Without the card there is no question in the battles that follow, so their length depends on
  // the presses alone.
  perform(Make<Move>(ambush, *Rules().playmat->discard, Rules()));

  std::vector<double> seconds;
  std::vector<std::string> story;
  for (const auto& press : presses) {
    beginBattle();
    seconds.push_back(0);
    watch([&] {
      hurry(press);
      if (stage()) seconds.back() += Clock::Main().DeltaTime();
      return false;
    });
    if (story.empty()) story = captions;
    // Hurrying may shorten a step but not skip it: the captions are the same, in the same order,
    // in less than half the time.
    EXPECT_EQ(captions, story);
    if (seconds.size() > 1) EXPECT_LT(seconds.back(), seconds.front() / 2);
  }
  expectNothingLeft();
}

TEST_F(BattleOnScreen, WhoeverPressesToHurryAnswersNoQuestionInItsFirstHalfSecond) {
  seat({SkerraDynasties});
  begin();
  Entity& crafted = put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  Entity& ambush = put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  // Sets up one of two questions and makes sure that the other can't come: the attacker with a
  // crafted card, or the defender with an ambush. The card that isn't wanted goes to the discard
  // pile, and later calls bring it back from there.
  const auto beginBattle = [&](bool isAttacked) {
    Entity* const discard = Rules().playmat->discard;
    perform(Make<Move>(crafted, *(isAttacked ? discard : player(OstrelBryx).persistentArea), Rules()));
    perform(Make<Move>(ambush, *(isAttacked ? player(OstrelBryx).hand : discard), Rules()));
    deploy(OstrelBryx, 2);
    deploy(SkerraDynasties, 2);
    isAttacked ? attack(SkerraDynasties, 0, OstrelBryx, 0) : attack(OstrelBryx, 2, SkerraDynasties, 2);
  };
  for (const bool isAttacked : {false, true}) {
    const std::string_view skip = isAttacked ? "no ambush" : "use none";
    beginBattle(isAttacked);
    watch();
    // The card, and each button that leaves the question: in the prompt, and for the crafted card also in the corner.
    std::vector<vec2> places;
    for (const Sighted& each : ChoosableOnScreen())
      if (each.glows || each.Says(skip)) places.push_back(each.point);
    EXPECT_EQ(places.size(), isAttacked ? 2u : 3u);
    // Ends the battle that served to find the places. The loop then fights once more for each of
    // them, with clicks on that very spot.
    press(skip);

    for (const vec2 place : places) {
      SCOPED_TRACE(testing::Message() << skip << " at " << place.x << ", " << place.y);
      beginBattle(isAttacked);
      InputScript& script = Platform::Main().Script();
      double secondsAsked = 0;
      EXPECT_TRUE(RunUntil([&] {
        // Whoever clicks quickly doesn't hold the mouse still.
        if (script.Ended()) script.Click(place + vec2(12, 0)).Wait(8).Click(place - vec2(12, 0)).Wait(8);
        const std::vector<IPrompt*> open = OpenPrompts();
        // Time counts from when the prompt can take an answer, not from when the rules have asked.
        if (KavonSelectionResponder::Get().HasOpenPrompt() && !open.empty() && !open.front()->Resolved())
          secondsAsked += Clock::Main().DeltaTime();
        // There is no question before it is asked either, so the time tells "answered" from "not
        // yet asked". If no press ever counted, RunUntil() would fail.
        return secondsAsked > 0 && !Question();
      })) << "a later press counts";
      EXPECT_GE(secondsAsked, 0.5);
      watch();
    }
  }
  expectNothingLeft();
}

TEST_F(BattleOnScreen, PressesThatHurryABattleDontChooseACardRightAfterIt) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::RoadBootsFox, *player(OstrelBryx).hand);
  // Asks for a card of the hand, outside any battle, and calls the given function in each frame
  // until that question has come.
  const auto askForCard = [&](const std::function<void()>& meanwhile) {
    const auto pick = Make<SelectedFrom>(*player(OstrelBryx).hand, Rules());
    pick->Ask(player(OstrelBryx), Prompts::Outrage);
    perform(pick, MatchThread::Main);
    RunUntil([&] { return meanwhile(), Question() && Question()->Root().Prompt()->id == Prompts::Outrage; });
  };
  const auto fight = [&] {
    deploy(OstrelBryx, 2);
    deploy(SkerraDynasties, 2);
    attack(OstrelBryx, 1, SkerraDynasties, 1);
  };
  fight();  // so that the question that begin() has left open isn't asked again
  watch();
  // Asks once without hurry, to learn where the card will be. The later clicks aim at that spot.
  askForCard([] {});
  watch();
  const std::vector<Sighted> seen = ChoosableOnScreen();
  const auto card = std::ranges::find_if(seen, &Sighted::glows);
  ASSERT_NE(card, seen.end());
  const vec2 place = card->point;
  press();

  InputScript& script = Platform::Main().Script();
  const std::function<void()> presses[] = {[&] { script.Click(place); }, [&] { script.Stroke(Key::Return); }};
  for (const auto& press : presses) {
    fight();
    const auto hurry = [&] {
      if (!script.Ended()) return;
      press();
      script.Wait(10);
    };
    watch([&] { return stage(); });
    // Presses through the battle until its stage closes, and askForCard() goes on with the same
    // presses. There is no pause between the battle and the question that would make it easy.
    watch([&] { return hurry(), !stage(); });
    askForCard(hurry);
    double secondsAsked = 0;
    EXPECT_TRUE(RunUntil([&] {
      hurry();
      secondsAsked += Clock::Main().DeltaTime();
      return !Question();
    }));
    // The presses do choose the card in the end, but not before the player has had half a second
    // to see the question.
    EXPECT_GE(secondsAsked, 0.5);
  }
}

TEST_F(BattleOnScreen, PressesThatHurryABattleDontCloseAHintAtOnce) {
  seat({SkerraDynasties});
  begin();
  deploy(OstrelBryx, 2);
  deploy(SkerraDynasties, 2);
  attack(SkerraDynasties, 1, OstrelBryx, 1);
  InputScript& script = Platform::Main().Script();
  const auto hurry = [&] {
    if (script.Ended()) script.Stroke(Key::Return).Wait(10);
  };
  // Hurries the battle up to its second caption, so the hint appears in the middle of a row of
  // presses.
  watch([&] { return stage() && (hurry(), captions.size() == 2); });

  KavonTutorialAction step;
  step.text = std::make_shared<LocalizableText>("battle.nofight");
  // This kind of hint closes at a press anywhere, which is why a press meant for the battle could
  // close it.
  step.dialogType = TutorialDialogType::ClickToContinue;
  const auto hint = std::make_shared<TutorialPrompt>(step);
  Execute(DisplayKavonPrompt(KavonModalScope::CombatTutorials, hint));
  double secondsShown = 0;
  EXPECT_TRUE(RunUntil([&] {
    hurry();
    // Counts from when the hint has been seen, so the time until it opens doesn't help.
    if (hint->TheySeenMe) secondsShown += Clock::Main().DeltaTime();
    return hint->Resolved();
  }));
  EXPECT_GE(secondsShown, 0.5);
}

TEST_F(BattleOnScreen, EachExtraHitIsExplainedAndTheDefenderChoosesItsLosses) {
  seat({SkerraDynasties}, MapLayout::Winter);
  given(SkerraDynasties).skerraStartingLeader = archetypes::VanguardLeader;
  begin();
  deploy(SkerraDynasties, 1);
  for (const BuildingTypes type : {BuildingTypes::Sawmill, BuildingTypes::Workshop}) build(type);
  for (int wood = 0; wood < 2; ++wood) place(*player(OstrelBryx).tokensArea->Children().back());
  // The roll of 3 is capped at 1, as there is one warrior, and an undefended clearing and the
  // leader add 1 each: 3 - 2 + 1 + 1 = 3 hits. With two buildings and two wood, one of four pieces
  // survives, so the defender has a choice.
  attack(SkerraDynasties, 3, OstrelBryx, 0);
  watch();
  EXPECT_THAT(captions, ElementsAre(HasSubstr("attacks"), HasSubstr("higher die"), HasSubstr("each of its warriors"),
                                    HasSubstr("no hits of its own"), HasSubstr("Vanguard")));
  // Compares the start of a caption with the start of the next. The last one has no next and is
  // left out.
  for (std::size_t i = 0; i + 1 < captions.size(); ++i)
    EXPECT_GT(captionStarts[i + 1] - captionStarts[i], 1.2) << "too short to read: " << captions[i];
  EXPECT_EQ(plain(*stage()->attacker->reasons), "-2 Few fighters\n+1 Undefended\n+1 Vanguard");
  ASSERT_EQ(Question()->Kind(), "AssignBattleDamange");

  press("putaside");
  // Put aside, the stage stays open but can't be seen, so that the board behind it can.
  EXPECT_EQ(stage()->Object().Find<CanvasGroup>()->alpha, 0);
  press("return");
  EXPECT_EQ(stage()->Object().Find<CanvasGroup>()->alpha, 1);

  const std::vector<Sighted> seen = ChoosableOnScreen();
  std::vector<Sighted> pieces;
  std::ranges::copy_if(seen, std::back_inserter(pieces), &Sighted::glows);
  ASSERT_EQ(pieces.size(), 4u);
  const EntityID spared = RealID(*pieces[1].entity);
  // Leaves out the second piece, so that a client that simply took the first three wouldn't pass.
  for (const int lost : {0, 2, 3}) click(pieces[lost].point);
  press("remove");
  EXPECT_EQ(states.back(), "3 hits, 1 of 1 stand | 0 hits, 1 of 4 stand");
  EXPECT_EQ(Tree()[spared].Parent()->ID(), fieldID);
  expectNothingLeft();
}

TEST_F(BattleOnScreen, AHitThatASturdyBuildingWithstandsIsExplained) {
  seat({MechanicalOstrel});
  auto& config = *(given(MechanicalOstrel).tickwellConfig = std::make_shared<TickwellConfig>());
  config.difficulty = archetypes::MechanicalOstrelNormal;
  config.traits = {archetypes::MechanicalOstrelSturdy};
  begin();
  deploy(OstrelBryx, 1);
  place(*player(MechanicalOstrel).SupplyForBuildingType(BuildingTypes::Sawmill)->Children().front());
  // With a roll of 0, what remains is the one hit for an undefended building. A sturdy one falls
  // only to two, so nothing is lost, and the caption has to say why.
  attack(OstrelBryx, 0, MechanicalOstrel, 1);
  watch();
  EXPECT_EQ(
      std::ranges::count_if(captions, [](const std::string& text) { return text.find("roll") != std::string::npos; }),
      1)
      << "Two sentences about a side that can't roll a hit";
  EXPECT_THAT(captions.back(),
              EndsWith("Mechanical Ostrel loses nothing. Sturdy: 2 hits remove one building or token."));
  expectNothingLeft();
}

TEST_F(BattleOnScreen, AnAmbushIsPlayedOrKeptAndMayEndTheBattleBeforeTheDice) {
  seat({SkerraDynasties});
  given(SkerraDynasties).skerraStartingLeader = archetypes::ArtificerLeader;
  begin();
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 2);
  attack(SkerraDynasties, 0, OstrelBryx, 0);
  watch();
  // Keeps the card: nobody rolls a hit, so the same pieces can fight again below, and the hand
  // still holds the one card.
  press("no ambush");
  EXPECT_EQ(captions.back(), "Skerra Dynasties loses nothing. Ostrel Bryx loses nothing.");
  EXPECT_EQ(Tree().GetPlayerPile(OstrelBryx, EntityNames::Hand)->Children().size(), 1u);

  captions.clear();
  attack(SkerraDynasties, 3, OstrelBryx, 0);
  watch();
  // Plays the card that glows. Its two hits remove both attackers, so there is nobody left to roll
  // for, and both sides stay at "no roll" although the dice were set.
  press();
  EXPECT_THAT(captions, ElementsAre(HasSubstr("attacks"), HasSubstr("Ostrel Bryx plays an ambush"),
                                    HasSubstr("dice are not rolled"),
                                    testing::StartsWith("The ambush dealt 2 hits. Skerra Dynasties loses 2 pieces.")));
  EXPECT_EQ(states.back(), "no roll, 0 of 2 stand | no roll, 1 of 1 stand");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, AnEnlargedAmbushHidesNeitherTheBattleNorTheQuestion) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 2);
  // The pairs cover both forms with both kinds of input. Rolls of 0 and an ambush that is kept
  // leave everyone standing for the next one.
  for (const auto& [quick, byKeys] : {std::pair(false, true), {false, false}, {true, true}, {true, false}}) {
    SCOPED_TRACE(std::string(quick ? "quick battle" : "scene") + (byKeys ? ", keys" : ", mouse"));
    KavonPrefs().QuickBattle.Set(quick);
    // Makes the keyboard the last device used when the question comes, so the card is enlarged
    // because it is selected. With the mouse, the pointer has to rest on it, which can be done
    // only once its place is known.
    if (byKeys) Platform::Main().Script().Stroke(Key::Left);
    attack(SkerraDynasties, 0, OstrelBryx, 0);
    watch();
    const std::vector<Sighted> seen = ChoosableOnScreen();
    if (!byKeys) Platform::Main().Script().Move(std::ranges::find_if(seen, &Sighted::glows)->point);
    RunFor(1);
    const SceneObject* enlarged = Scenes::Main().FindAll<ZarqManager>().at(0)->Shown();
    ASSERT_TRUE(enlarged);
    const SceneObject& panel = *Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0)->panel;
    // What the player needs to decide: the parts of the prompt, the caption and every figure. The
    // loop below compares each with the enlarged card, and areas that merely touch don't count as
    // covered.
    std::vector<const SceneObject*> needed = {FindChild(panel, "Title"), FindChild(panel, "Choices"),
                                              FindChild(panel, "Buttons"), &stage()->caption->Object()};
    for (const BattleFigure* figure : stage()->Object().FindAllBelow<BattleFigure>())
      needed.push_back(&figure->Object());
    for (const SceneObject* object : needed) {
      const Rect covered = ScreenAreaOf(*enlarged).Intersection(ScreenAreaOf(*object));
      EXPECT_FALSE(covered.width > 0 && covered.height > 0) << object->Name();
    }
    press("no ambush");
  }
}

TEST_F(BattleOnScreen, QuestionsLeaveTheCaptionOfAQuickBattleFreeToRead) {
  KavonPrefs().QuickBattle.Set(true);
  seat({SkerraDynasties, Wendrik});
  given(Wendrik).startingCharacter = WendrikCharacters::Warden;
  begin();
  fieldID = Tree().Clearings()[0]->ID();  // at the top, so the window opens below it
  put(archetypes::AmbushBird, *player(OstrelBryx).hand);
  deploy(SkerraDynasties, 2);
  // With the Warden there, a second question follows the ambush, so each platform is checked with
  // two prompts.
  bringPawn(Wendrik);
  for (const LayoutPlatform platform : {LayoutPlatform::Tablet, LayoutPlatform::Phone}) {
    PlatformUtil::SetCurrentPlatform(platform);
    attack(SkerraDynasties, 0, OstrelBryx, 0);
    watch();
    for (const std::string_view answer : {"no ambush", "enlist"}) {
      SCOPED_TRACE(EnumUtil::ToString(platform) + ", " + std::string(answer));
      Label& caption = *stage()->caption;
      const Rect box = ScreenAreaOf(caption.Object());
      // The label's box can be higher than its text. The height of the text is in the label's own
      // units, so it is scaled by the box's height on the screen over its height in the layout,
      // and then centred in the box.
      const float height = caption.RenderedSize().y * box.height / RectOf(caption).Area().height;
      const Rect text{box.x, box.Center().y - height / 2, box.width, height};
      const SceneObject& panel = *Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0)->panel;
      EXPECT_LE(text.Intersection(ScreenAreaOf(panel)).height, 0);
      press(answer);
    }
  }
  // The platform is shared by the whole program and would otherwise stay a phone for the tests
  // that follow.
  PlatformUtil::ResetCurrentPlatform();
}

TEST_F(BattleOnScreen, AnAmbushIsFoiledAndOneThatCannotBePlayedStaysSecret) {
  seat({SkerraDynasties});
  begin();
  for (const Factions faction : {OstrelBryx, SkerraDynasties}) put(archetypes::AmbushBird, *player(faction).hand);
  // This crafted card keeps the defender from playing the ambush. A caption about it would tell
  // the attacker what is in the other hand, so there must be none.
  Entity& guard = put(archetypes::AmbushGuardMouse, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 3);
  attack(OstrelBryx, 0, SkerraDynasties, 0);
  watch();
  EXPECT_THAT(captions, Not(Contains(HasSubstr("ambush"))));

  perform(Make<Move>(guard, *Rules().playmat->discard, Rules()));
  attack(OstrelBryx, 1, SkerraDynasties, 0);
  watch();
  // Answers the ambush with the player's own card. The two hits don't happen, and the single loss
  // comes from the attacker's roll of 1.
  press();
  EXPECT_THAT(captions, Contains(HasSubstr("Ostrel Bryx foils the ambush")));
  EXPECT_EQ(states.back(), "1 hit, 3 of 3 stand | 0 hits, 2 of 3 stand");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, TheWardenJoinsAndAWandererLosesItems) {
  seat({SkerraDynasties, Wendrik});
  given(Wendrik).startingCharacter = WendrikCharacters::Warden;
  given(Wendrik).startingQuests = {archetypes::TorchHammerFox, archetypes::BootPairMouse, archetypes::TeaBootFox};
  given(SkerraDynasties).skerraStartingLeader = archetypes::ArtificerLeader;
  begin();
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 5);
  bringPawn(Wendrik);
  auto& quests = Rules().playmat->availableQuests->Children();
  // One of the three quests goes, so the list has to show the two that are left and not those of
  // the start.
  perform(Make<Move>(*quests.front(), *dynamic_cast<WendrikPlayer&>(player(Wendrik)).questDiscard, Rules()));
  attack(SkerraDynasties, 0, OstrelBryx, 3);
  watch();
  // Opens the list of quests before the player answers, as the rewards matter for whether to
  // enlist. "ok" closes it after the answer.
  click(ScreenAreaOf(*FindChild(stage()->Object(), "Quests/Open")).Center());
  press("enlist");
  std::vector<std::string> rewards;
  for (const Label* label : Scenes::Main().FindAll<Label>())
    if (label->Name() == "Reward") rewards.push_back(plain(*label));
  EXPECT_THAT(rewards, ElementsAre("+1  or 2 cards", "+2  or 2 cards")) << "for the wanderer";
  press("ok");
  EXPECT_THAT(captions, Contains(HasSubstr("The Warden fights at the side of Ostrel Bryx")));
  EXPECT_EQ(states.back(), "0 hits, 2 of 5 stand | 3 hits, 2 of 2 stand");

  // The person only watches this one.
  perform(Make<Move>(**std::ranges::find(field().Children(), OstrelBryx, [](Entity* one) { return Faction(*one); }),
                     *player(OstrelBryx).warriorArea, Rules()));
  attack(SkerraDynasties, 2, Wendrik, 1);
  watch();
  // The setting hasn't changed. The second battle takes the quick form because the person doesn't
  // fight in it.
  EXPECT_THAT(forms, ElementsAre("Scene", "Quick"));
  EXPECT_EQ(captions.back(), "Skerra Dynasties loses 1 piece. Wendrik has 2 items damaged.");
  // The wanderer's figures are items, so two damaged ones leave three of five, and no piece leaves
  // the clearing for them.
  EXPECT_EQ(states.back(), "2 hits, 1 of 2 stand | 1 hit, 3 of 5 stand");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, ASharpshotFallsFirstAndItsVictimMayReturnBeforeTheBoardHasShownIt) {
  seat({Wendbot});
  given(Wendbot).tickwellConfig = std::make_shared<TickwellConfig>(
      TickwellConfig{archetypes::WendbotEasy, {archetypes::WendbotSharpshot}, archetypes::WendbotPilfererArchetype});
  begin();
  // Brings a question after the dice, which holds the battle open when the first victim has
  // already fallen.
  put(archetypes::CounterHitBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  bringPawn(Wendbot);
  attack(Wendbot, 0, OstrelBryx, 2);
  watch();
  EXPECT_THAT(captions, Contains(HasSubstr("Sharpshot")));
  EXPECT_THAT(states, Contains("no roll, 5 of 5 stand | no roll, 2 of 3 stand"));
  ASSERT_TRUE(stage());

  Entity& victim = *Rules().entities.at(BattleDirector::Get().Report()->defender.combatants.front().piece);
  // In the rules the victim is back in the supply, while the board on the screen still has it in
  // the clearing.
  ASSERT_EQ(victim.Parent(), player(OstrelBryx).warriorArea);
  // The rules place the same piece again, next door, before the client has shown its fall. Both
  // changes have to come out right, which expectNothingLeft() checks by comparing the boards.
  perform(Make<Move>(victim, *field().Neighbors().front(), Rules()));
  perform(Make<AssignNodeRulingFactions>(field().Neighbors(), Rules()));
  watch();
  press("use none");
  EXPECT_EQ(captions.back(), "Wendbot has 2 items damaged. Ostrel Bryx loses 1 piece.");
  expectNothingLeft();
}

// No rules do this, but a faulty host may.
TEST_F(BattleOnScreen, BeginsAnewInItsMiddleAndEndsTwice) {
  seat({SkerraDynasties});
  begin();
  deploy(OstrelBryx, 1);
  deploy(SkerraDynasties, 1);
  attack(OstrelBryx, 1, SkerraDynasties, 1);
  watch([] { return stage() != nullptr; });
  BattleDirector& director = BattleDirector::Get();
  // Calls the steps directly and out of order, while the battle is being shown. The second
  // HideBattle() finds nothing left to hide, and neither may leave figures or a stage behind.
  director.ShowMarksman();
  director.ShowBattle();
  RunFor(0.1);
  director.HideBattle();
  director.HideBattle();
  watch();
  expectNothingLeft();
}

TEST_F(BattleOnScreen, MercenariesFightAndFallAtTheAttackersSide) {
  seat({SkerraDynasties, EbblingCompany});
  begin();
  deploy(OstrelBryx, 1);
  deploy(EbblingCompany, 2);
  deploy(SkerraDynasties, 3);
  // Two mercenaries join one warrior, so three figures stand on this side and the roll of 3 isn't
  // capped at 1. The two losses are then split between their owners, and the caption names each.
  perform(ChangeAttribute(player(OstrelBryx), KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries}));
  attack(OstrelBryx, 3, SkerraDynasties, 2);
  watch();
  EXPECT_EQ(states.back(), "3 hits, 1 of 3 stand | 2 hits, 0 of 3 stand");
  EXPECT_EQ(captions.back(),
            "Ostrel Bryx loses 1 piece. Ebbling Company loses 1 piece. Skerra Dynasties loses 3 pieces.");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, TheStoryOfABattleNamesTheDiceOnlyIfTheyExplainTheLosses) {
  seat({SkerraDynasties});
  begin();
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 1);
  attack(OstrelBryx, 1, SkerraDynasties, 0);
  ASSERT_TRUE(RunUntil([] { return BattleDirector::Get().Report() != nullptr; }));
  // A copy, since the director drops its report when the battle is over. The test changes the copy
  // to try other stories without fighting them.
  BattleReport report = *BattleDirector::Get().Report();
  watch();
  report.attacker.die = 2;
  report.defender.die = 1;
  EXPECT_THAT(report.Story(), HasSubstr("rolls 2"));
  report.defender.ambushCard = report.defender.player;  // any entity will do
  EXPECT_THAT(report.Story(), AllOf(HasSubstr("rolls 2"), HasSubstr("The ambush dealt 2 hits.")));
  // With the roll capped, the dice no longer explain the losses, so the story leaves them out for
  // both sides.
  report.defender.reasons = {{.ofAttacker = false, .flavor = CappedRoll, .amount = -1}};
  EXPECT_THAT(report.Story(), Not(HasSubstr("rolls")));
}

TEST_F(BattleOnScreen, TheDeviceChangesHandsWhileLossesWaitToBeShown) {
  settings = Settings({Person(OstrelBryx), Person(Wendrik)});
  for (const auto& each : settings->kavonPlayers) each->skipDraw = true;
  given(Wendrik).startingCharacter = WendrikCharacters::Warden;
  begin();
  deploy(OstrelBryx, 3);
  bringPawn(Wendrik);
  attack(OstrelBryx, 1, Wendrik, 1);
  // The question goes to the wanderer's player, who chooses the damaged items, so the device has
  // changed hands before the losses are known.
  ASSERT_TRUE(RunToQuestion());
  watch();
  EXPECT_EQ(Tree().GetActiveLocalPlayer(), Tree().GetPlayerByFaction(Wendrik));
  EXPECT_THAT(forms, ElementsAre("Scene"));
  while (Question()) AnswerAtRandom();
  watch([] { return !OpenPrompts().empty() && NameOf(*OpenPrompts().back()).ends_with("PassAndPlay"); });
  RunFor(1);
  press("ready");
  EXPECT_EQ(Tree().GetActiveLocalPlayer(), Tree().GetPlayerByFaction(OstrelBryx));
  // The attacker sees the losses when they have the device again, and the caption is the one that
  // was waiting for them.
  EXPECT_EQ(captions.back(), "Ostrel Bryx loses 1 piece. Wendrik has 1 item damaged.");
  expectNothingLeft();
  // The player who didn't see the battle is told of it when they get the device back.
  EXPECT_THAT(BattleDirector::Get().TakeNewsFor(player(Wendrik).entityID),
              ElementsAre(AllOf(HasSubstr("Ostrel Bryx rolls 1, and Wendrik rolls 1."), EndsWith(captions.back()))));
}

TEST_F(BattleOnScreen, WhoIsAttackedIsToldOfAnOlderBattleOnlyWhenThisOneIsOver) {
  settings = Settings({Person(OstrelBryx), Person(SkerraDynasties)});
  for (const auto& each : settings->kavonPlayers) each->skipDraw = true;
  begin();
  deploy(OstrelBryx, 5);
  deploy(SkerraDynasties, 3);
  // Waits for the prompt that hides the match while the device is passed on, collects all its
  // texts, and confirms that the next player is ready.
  const auto readCurtain = [this] {
    watch([] { return !OpenPrompts().empty() && NameOf(*OpenPrompts().back()).ends_with("PassAndPlay"); });
    std::string texts;
    for (const Label* label : KavonGenericPrompter::For(KavonModalScope::MenusModals)->Object().FindAllBelow<Label>())
      texts += label->Text();
    RunFor(3);
    press("ready");
    return texts;
  };
  // The defender has no card and isn't asked, so this battle passes without them and becomes news
  // for later.
  attack(OstrelBryx, 1, SkerraDynasties, 0);
  watch();
  // Whoever has a card is asked for an ambush, and so gets the device.
  put(archetypes::HitWardBird, *player(SkerraDynasties).hand);
  attack(OstrelBryx, 2, SkerraDynasties, 0);
  // The older battle, with its roll, would look like part of the new one here. It is held back
  // until the last curtain, which tells of both, the older one by its roll of 1.
  EXPECT_THAT(readCurtain(), AllOf(HasSubstr("is attacked"), Not(HasSubstr("rolls"))));
  while (Question()) AnswerAtRandom();
  readCurtain();
  perform(Rules().PassToPlayerAction(player(SkerraDynasties)), MatchThread::Main);
  EXPECT_THAT(readCurtain(), AllOf(HasSubstr("Ostrel Bryx rolls 1"), HasSubstr("Ostrel Bryx rolls 2")));
}

TEST_F(BattleOnScreen, TheOtherFormTakesOverInTheMiddleAndACardChangesTheHits) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::HitWardBird, *player(OstrelBryx).persistentArea);
  deploy(OstrelBryx, 3);
  deploy(SkerraDynasties, 2);
  attack(OstrelBryx, 3, SkerraDynasties, 2);
  watch();
  EXPECT_EQ(states.back(), "3 hits, 3 of 3 stand | 2 hits, 2 of 2 stand");
  auto& validator = Scenes::Main().Active().Create("Sign").Add<QuickBattleValidator>();
  RunFor(0.1);
  // The sign is valid while a battle is shown in the quick form. The scene is open now, so it
  // isn't, and it isn't after the battle either, though the setting stays on.
  EXPECT_FALSE(validator.Valid);
  // Changes the setting while a question is open. The stage is replaced at once, and the hits and
  // figures have to carry over.
  KavonPrefs().QuickBattle.Set(true);
  RunFor(0.1);
  EXPECT_TRUE(validator.Valid);
  // Uses the crafted card, which takes the defender's 2 hits back to 0. So none of the three
  // attackers falls, although the scene had already shown 2.
  press();
  EXPECT_FALSE(validator.Valid);
  validator.Object().Destroy();
  EXPECT_THAT(forms, ElementsAre("Scene", "Quick"));
  EXPECT_THAT(captions, Contains(HasSubstr("Ostrel Bryx discards a crafted card and takes no")));
  EXPECT_EQ(states.back(), "3 hits, 3 of 3 stand | 0 hits, 0 of 2 stand");
  expectNothingLeft();
}

TEST_F(BattleOnScreen, AMatchThatIsLeftInABattleGoesOnWithItsDiceAndLosses) {
  seat({SkerraDynasties});
  begin();
  put(archetypes::PricedHitBird, *player(OstrelBryx).persistentArea);
  put(archetypes::AmbushBird, *player(SkerraDynasties).hand);
  deploy(OstrelBryx, 4);
  deploy(SkerraDynasties, 4);
  fixRoll(OstrelBryx, 3);
  fixRoll(SkerraDynasties, 1);
  // Saves the board with the pieces and dice that were set by hand, so that continuing starts from
  // there.
  player(OstrelBryx).SaveGame({.force = true});
  leaveAndContinue();  // so that the question knows of these warriors

  // Answers through the selection itself and not through the screen, by picking the first offered
  // entity that fits. Advance() then confirms it.
  const auto choose = [&](const std::function<bool(const EntityComponent&)>& wanted) {
    auto& list = *Question()->As<IEntityListSelection>();
    const std::vector<EntityID> offered = list.AvailableSelections();
    const auto found = std::ranges::find_if(offered, [&](EntityID id) { return wanted(Tree()[id]); });
    ASSERT_NE(found, offered.end());
    list.Select(*found);
    Question()->Root().Advance();
  };
  choose([](const EntityComponent& ability) { return ability.EntityName() == "BattleAbility"; });
  choose([&](const EntityComponent& piece) { return piece.Parent()->ID() == fieldID; });
  // Leaves while the dice roll.
  watch([&] { return captions.size() == 3; });
  // What follows shows the continued match alone. A single state means that the dice aren't rolled
  // again and the ambush doesn't strike twice.
  states.clear();
  leaveAndContinue();

  // The ambush has taken two of four attackers, and the roll of 3 is capped at the two who are
  // left.
  EXPECT_THAT(states, ElementsAre("2 hits, 2 of 4 stand | 1 hit, 4 of 4 stand"));
  EXPECT_THAT(captions.back(), AllOf(HasSubstr("Ostrel Bryx attacks"), EndsWith("and Skerra Dynasties rolls 1.")));
  ASSERT_EQ(Question()->Kind(), "PlayInterrupt");
  // The card adds a hit: 3 instead of 2. The attacker's three losses are the two of the ambush and
  // one from the roll of 1.
  press();
  EXPECT_EQ(states.back(), "3 hits, 1 of 4 stand | 1 hit, 1 of 4 stand");
  EXPECT_EQ(captions.back(), "The ambush dealt 2 hits. Ostrel Bryx loses 3 pieces. Skerra Dynasties loses 3 pieces.");
  expectNothingLeft();
}

}  // namespace
}  // namespace client::match
