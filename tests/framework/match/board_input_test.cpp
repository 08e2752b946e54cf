/*
 * Plays a real match up to the question from where to move, then feeds it scripted mouse, touch,
 * key and gamepad input. The tests cover two things: dragging a piece to a clearing, and enlarging
 * the piece under the pointer. Each one starts with BeginMove, adds steps to the script, lets them
 * run with Play, and lets more time pass with RunFor where something has to settle. Results are
 * read from the piece monitor, the magnifier, the places of the views and the question that is
 * asked next.
 */
#include <algorithm>
#include <optional>

#include "client/core/screen/resolution.h"
#include "client/match/board_fixture.h"
#include "client/match/layouts/stacked_layout.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/choices.h"
#include "client/match/selection/responder.h"
#include "client/ui/views/unit_view.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "framework/match/input/board_magnifier.h"
#include "framework/match/input/draggable_view.h"
#include "framework/match/input/piece_monitor.h"
#include "game/entities/entity_names.h"
#include "game/match/prompts.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

class BoardInputTest : public BoardFixture {
 protected:
  // The table as this program sets it, with the player asked from where to move.
  void BeginMove() {
    RegisterFrameworkMatch();
    Begin();
    for (const char* part : {"framework/pointing", "framework/table"})
      Content::Main().Load<Template>(part)->Instantiate();
    // Answers at random until the wanted prompt comes up. The loop also ends when no further
    // question comes or after 300 answers, and the assertion at the end then reports it.
    for (int step = 0; step < 300 && RunToQuestion() && Asked() != Prompts::Origin; ++step) AnswerAtRandom();
    // The question can be there before the responder takes input, and a press in between would be
    // lost on the test.
    RunUntil([] { return KavonSelectionResponder::Get().TakesInput(); }, 5);
    RunFor(0.5);
    ASSERT_EQ(Asked(), Prompts::Origin);
  }
  // An empty id stands for no question as well as for one without a prompt, so a check with
  // EXPECT_NE also passes when nothing is asked.
  std::string Asked() const { return Question() && Question()->Prompt() ? Question()->Prompt()->id : ""; }
  // The player's first figure, and the middle of its picture.
  UnitView& Figure() const {
    // Searches anew on each call, so after a move it may find another figure. Tests that follow
    // one piece keep the reference.
    for (const EntityComponent* clearing : Tree().Clearings())
      for (const EntityComponent* piece : clearing->Children())
        if (piece->OwningPlayerID() == Tree().GetActiveLocalPlayerID() && piece->EntityName() == EntityNames::Warrior)
          return dynamic_cast<UnitView&>(ViewManager::Get().ViewFor(piece->ID()));
    throw std::logic_error("There is no figure");
  }
  static vec2 PlaceOf(const EntityView& view) { return ScreenAreaOf(view.Object()).Center(); }
  void Press(vec2 place, bool down) {
    // The pointer moves first, so that the button changes when it is already at the place.
    Script().Move(place).Do([=](InputState& input) {
      down ? input.mouseButtons.Press(InputState::MouseButton::Left)
           : input.mouseButtons.Release(InputState::MouseButton::Left);
    });
    Play(0.1);
  }
  void MoveTo(vec2 place) {
    Script().Move(place);
    Play(0.5);
  }
};

TEST_F(BoardInputTest, AFigureIsDraggedToWhereItShallGo) {
  BeginMove();
  UnitView& figure = Figure();
  const vec2 start = PlaceOf(figure);
  const auto& monitor = BoardgamePieceMonitor::Get();

  Press(start, true);
  // Far enough from the start to count as a drag, but not yet over a clearing, so there are valid
  // targets and no drop target.
  MoveTo(start + vec2(40, 60));
  EXPECT_EQ(monitor.ActivePiece(), &figure);
  // The next line takes the first target, which an empty list doesn't have.
  ASSERT_FALSE(monitor.ValidTargets().empty());
  EXPECT_FALSE(monitor.DropTarget());
  const EntityComponent& goal = *Tree().Find(monitor.ValidTargets().front());
  const vec2 dropped = PlaceOf(ViewManager::Get().ViewFor(goal.ID()));
  MoveTo(dropped);
  EXPECT_EQ(monitor.DropTarget(), goal.ID());
  Press(dropped, false);
  // Measured right after the release: the figure must still lie where it was dropped, not start
  // again from its old clearing.
  EXPECT_LT(glm::distance(PlaceOf(figure), dropped), 2) << "it doesn't go the way a second time";
  RunToQuestion();
  if (Asked() == Prompts::NumberToMove) {  // others could go with it
    Question()->As<IntChoiceRequiredNode>()->Select(1);
    Question()->Root().Advance();
    RunToQuestion();
  }
  RunFor(1);
  EXPECT_EQ(figure.Data()->Parent(), &goal);
  EXPECT_FALSE(monitor.ActivePiece());
  // The label counts only warriors of the same owner. With two of them in the goal before and one
  // moved there, it must read 3.
  const auto isOfItsStack = [&](const EntityComponent* piece) {
    return piece->OwningPlayerID() == figure.Data()->OwningPlayerID() && piece->EntityName() == EntityNames::Warrior;
  };
  EXPECT_EQ(figure.Object().Parent()->FindBelow<StackCountRenderer>()->text->Text(),
            std::to_string(std::ranges::count_if(goal.Children(), isOfItsStack)));
}

TEST_F(BoardInputTest, AFigureThatIsDroppedBesideTheClearingsGoesBack) {
  BeginMove();
  UnitView& figure = Figure();
  const EntityComponent* origin = figure.Data()->Parent();
  const vec2 start = PlaceOf(figure);
  Press(start, true);
  // A place with no clearing under it.
  MoveTo({300, 200});
  EXPECT_NE(PlaceOf(figure), start);
  Press({300, 200}, false);
  // The way back takes time: just after the release the figure is still more than 10 pixels off,
  // and a second later it is within 1 pixel of its start.
  EXPECT_GT(glm::distance(PlaceOf(figure), start), 10) << "it is on its way";
  RunFor(1);
  EXPECT_LT(glm::distance(PlaceOf(figure), start), 1);
  EXPECT_EQ(figure.Data()->Parent(), origin);
  EXPECT_FALSE(BoardgamePieceMonitor::Get().ActivePiece());
  // A failed drag must not leave the figure chosen as the origin, which would bring up the next
  // question.
  EXPECT_NE(Asked(), Prompts::Destination);
}

TEST_F(BoardInputTest, AFigureThatIsntLetGoOverAClearingGoesBack) {
  // Keys or another window take the figure from the hand, or it leaves the clearing just as it is let go.
  for (const std::optional<vec2> end : {std::optional<vec2>(), {vec2(-1)}, {vec2(300, 200)}}) {
    SCOPED_TRACE(end ? end->x : 0);
    BeginMove();
    UnitView& figure = Figure();
    const EntityComponent* origin = figure.Data()->Parent();
    const vec2 start = PlaceOf(figure);
    Press(start, true);
    MoveTo(start + vec2(40, 60));
    const EntityComponent& goal = *Tree().Find(BoardgamePieceMonitor::Get().ValidTargets().front());
    MoveTo(PlaceOf(ViewManager::Get().ViewFor(goal.ID())));
    if (end)
      Script().Do([end](InputState& input) {
        // Place and release change in the same step, so the last place seen with the button down
        // is still the clearing. A drop that trusted that older place would move the figure.
        input.mouse = *end;
        input.mouseButtons.Release(InputState::MouseButton::Left);
      });
    else
      Script().Stroke(Key::Tab);
    Play(0.5);
    RunToQuestion();
    RunFor(1);
    EXPECT_EQ(figure.Data()->Parent(), origin);
    // This prompt would mean that the destination had been accepted.
    EXPECT_NE(Asked(), Prompts::NumberToMove);
    // Each round needs a match of its own, because BeginMove begins one.
    Restart();
  }
}

TEST_F(BoardInputTest, AFingerDragsAPieceAheadOfItself) {
  BeginMove();
  UnitView& figure = Figure();
  const vec2 start = PlaceOf(figure), goal = start + vec2(40, -60);
  // The piece is held 0.4 inches from the finger so that the finger doesn't cover it; at 100 DPI
  // that is 40 pixels.
  const float ahead = 0.4f * ScreenResolution::DPI();
  const auto touch = [&](vec2 place, TouchPhase phase) {
    Script().Do([=](InputState& input) { input.touches = {{1, place, vec2(0), phase}}; });
    Play(0.1);
  };
  touch(start, TouchPhase::Began);
  touch(goal, TouchPhase::Moved);
  // Holds the finger still for a moment, so that the piece has caught up before it is measured.
  touch(goal, TouchPhase::Stationary);
  EXPECT_NEAR(PlaceOf(figure).y, goal.y + ahead, 1);
  touch(goal, TouchPhase::Ended);
}

TEST_F(BoardInputTest, WhatThePointerRestsOnIsEnlarged) {
  BeginMove();
  const auto& magnifier = *Scenes::Main().FindAll<ZarqInstantiator>().front();
  const vec2 place = PlaceOf(Figure());
  MoveTo(place);
  ASSERT_TRUE(magnifier.Shown());
  // What is shown is a view of its own, so the entities are compared and not the views.
  EXPECT_EQ(magnifier.Shown()->Find<EntityView>()->EntityId(), Figure().EntityId());
  // The manager is off as long as something is enlarged and must be on again once it closes,
  // however that happens.
  EXPECT_FALSE(Finder::FindOrThrow<ZarqManager>().IsZarqEnabled());
  for (const EntityComponent* clearing : Tree().Clearings())
    for (const EntityComponent* piece : clearing->Children()) {
      if (!ViewManager::Get().HasViewFor(piece->ID())) continue;
      MoveTo(PlaceOf(ViewManager::Get().ViewFor(piece->ID())));
      // Not every piece has to be enlarged, but one that is must have text.
      if (magnifier.Shown()) EXPECT_NE(magnifier.Shown()->FindBelow<Label>()->Text(), "") << piece->EntityName();
    }
  MoveTo({640, 5});
  EXPECT_FALSE(magnifier.Shown());
  EXPECT_TRUE(Finder::FindOrThrow<ZarqManager>().IsZarqEnabled());

  MoveTo(place);
  ASSERT_TRUE(magnifier.Shown());
  // Using the gamepad takes the mouse out of use, so the picture closes although the pointer still
  // rests on the piece.
  Script().Press(GamepadButton::LeftStick);
  Play(0.5);
  EXPECT_FALSE(magnifier.Shown()) << "the pointer is out of use";
  EXPECT_TRUE(Finder::FindOrThrow<ZarqManager>().IsZarqEnabled());
}

TEST_F(BoardInputTest, AClickAndABattleCloseWhatIsEnlargedUntilTheMouseMoves) {
  BeginMove();
  const auto& magnifier = *Scenes::Main().FindAll<ZarqInstantiator>().front();
  const vec2 place = PlaceOf(Figure());
  MoveTo(place);
  ASSERT_TRUE(magnifier.Shown());
  // The click chooses the figure and closes the picture. The pointer stays where it is, and that
  // alone must not open it again; 12 pixels of movement do.
  Script().Click(place);
  Play(1);
  EXPECT_EQ(Asked(), Prompts::Destination);
  EXPECT_FALSE(magnifier.Shown());
  MoveTo(place + vec2(12, 0));
  EXPECT_TRUE(magnifier.Shown());
  // A battle does this when it opens.
  Finder::FindOrThrow<ZarqManager>().PutAway();
  // A whole second without mouse movement, in which the picture must stay away.
  RunFor(1);
  EXPECT_FALSE(magnifier.Shown());
  MoveTo(place);
  EXPECT_TRUE(magnifier.Shown());
}

TEST_F(BoardInputTest, AFingerThatHasReadAPieceChoosesNothing) {
  BeginMove();
  const auto& magnifier = *Scenes::Main().FindAll<ZarqInstantiator>().front();
  const vec2 place = PlaceOf(Figure());
  const auto touch = [&](TouchPhase phase, double seconds) {
    Script().Do([=](InputState& input) { input.touches = {{1, place, vec2(0), phase}}; });
    Play(seconds);
  };
  touch(TouchPhase::Began, 0.1);
  // Holding still for a second opens the picture. Lifting the finger afterwards must not count as
  // a tap, so the question stays the same.
  touch(TouchPhase::Stationary, 1);
  ASSERT_TRUE(magnifier.Shown());
  touch(TouchPhase::Ended, 0.5);
  EXPECT_EQ(Asked(), Prompts::Origin);
}

TEST_F(BoardInputTest, WhatIsEnlargedMayGoAsAButtonIsPressed) {
  BeginMove();
  const auto& magnifier = *Scenes::Main().FindAll<ZarqInstantiator>().front();
  MoveTo(PlaceOf(Figure()));
  ASSERT_TRUE(magnifier.Shown());
  // The press and the loss of the figure fall into one step, so whatever handles the press meets a
  // piece that is already going. The figure is looked up only when the step runs.
  Script().Do([this](InputState& input) {
    input.mouseButtons.Press(InputState::MouseButton::Left);
    Figure().Object().Destroy();
  });
  Play(0.5);
  EXPECT_FALSE(magnifier.Shown());
  EXPECT_TRUE(Finder::FindOrThrow<ZarqManager>().IsZarqEnabled());
}

}  // namespace
}  // namespace framework::match
