/*
 * Plays the scripted guide match from the home screen to its end by looking at what can be chosen
 * on the screen and clicking on it. DoWhatIsAsked takes one step, and PlayUntil repeats it until a
 * condition holds and returns the kinds of steps taken, which the tests compare with the expected
 * course. Other tests leave the usual path: they open the settings, ask to be shown the way, skip
 * the tour, use a gamepad, or leave the match and continue it. Waiting matters throughout, since
 * popups and the camera need time to arrive.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>

#include "client/match/camera/camera_control.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/host/exit_match.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/lessons/tutorial_mark.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/views/unit_view.h"
#include "foundation/commands/command_util.h"
#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/cutscenes/pieces.h"
#include "framework/match/guide/arrow.h"
#include "framework/match/guide/playbill.h"
#include "framework/match/guide/popup.h"
#include "framework/match/hints/hinter.h"
#include "framework/match/hints/info_views.h"
#include "framework/match/model/match_timeline.h"
#include "framework/menus/start/program.h"
#include "framework/ui/paths/path_mesh.h"
#include "game/attributes.h"
#include "game/setup/standard_decks.h"
#include "platform/animation/animator.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "support/menus/menus_test.h"
#include "support/player/sight.h"
#include "tutorials/register.h"

namespace framework::menus {
namespace {

using client::match::ChoosableOnScreen;
using client::match::Sighted;

// The scripted match is played as a person would who does what it asks for.
class Guide : public MenusTest {
 protected:
  Guide() {
    program = OwnProgram;
    // The tutorials have to be registered before EnterFromHome launches the program.
    tutorials::RegisterTutorials(tutorials::Hints::Told);
  }

  void EnterFromHome() {
    Launch();
    Await("Home");
    Click("Dialogs/Home/Look/Buttons/Alone");
    Picture("framework-alone");
    Aim("Dialogs/Alone/Look/Buttons/Guide");
    Loop::Main().SetFrameRate(15);  // few frames make it quick
  }

  using MenusTest::Press;
  // Clicks on what has exactly this wording and answers whether it was there. Tests pass it to
  // PlayUntil as the end condition, so the click that ends the play is made here and doesn't
  // appear among the returned steps.
  static bool Press(std::string_view wording) {
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto found = std::ranges::find(sighted, wording, &Sighted::wording);
    if (found != sighted.end()) Platform::Main().Script().Click(found->point);
    return found != sighted.end();
  }

  static void Hold(bool down) {
    Platform::Main().Script().Do([down](InputState& input) {
      down ? input.mouseButtons.Press(InputState::MouseButton::Left)
           : input.mouseButtons.Release(InputState::MouseButton::Left);
    });
    // Running the script at once leaves the button down after the return, so a test can wait or
    // take a picture while something is held.
    Platform::Main().RunScript();
  }
  void Drag(std::string_view piece, std::string_view goal) {
    const vec2 from = match::ScreenPositionOf(match::ViewAt(piece)->Object(), {0, 30, 0});
    const vec2 to = match::ScreenPositionOf(match::ViewAt(goal)->Object());
    Platform::Main().Script().Move(from);
    Hold(true);
    // The pointer goes by way of the middle and then rests on the goal, so the piece is seen to be
    // dragged and the picture shows it before it is dropped.
    Platform::Main().Script().Move((from + to) / 2.0f).Move(to).Wait(20);
    Platform::Main().RunScript();
    Picture("guide-drag");
    Hold(false);
  }

  // Clicks on whatever is asked for next. Answers what that was: empty when there was nothing to do.
  std::string DoWhatIsAsked() {
    // The order of the checks decides when several things are on offer. A popup is continued
    // first, then comes a piece that waits for a click, then whatever glows, and an ability only
    // when nothing else is asked for.
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto press = [&](auto fits) {
      const auto found = std::ranges::find_if(sighted, fits);
      if (found != sighted.end()) Platform::Main().Script().Click(found->point);
      return found != sighted.end();
    };
    if (press([](const Sighted& each) { return each.Says("continue continue"); })) return "popup";
    if (const auto* piece = Scenes::Main().Find<match::ShowCutSceneOnClick>()) {
      Platform::Main().Script().Click(match::ScreenPositionOf(piece->Object()));
      return "piece";
    }
    if (press([](const Sighted& each) { return each.glows; })) return "choice";
    for (const char* ability : {"ability march", "ability battle"})
      if (press([&](const Sighted& each) { return each.wording == ability; })) return ability;
    return "";
  }

  static bool SeesClearing(std::string_view clearing) {
    return client::match::CameraLocationManager::Get().SeesWell(
        TransformOf(match::ViewAt(clearing)->Object()).Position());
  }

  // Does what is asked for until `ends` holds. Returns all of it.
  std::vector<std::string> PlayUntil(const std::function<bool()>& ends) {
    std::vector<std::string> done;
    // With 0.7 seconds for each look, 150 looks give the match 105 seconds before it counts as
    // endless.
    for (int looks = 0; looks < 150; ++looks) {
      RunUntil([] { return false; }, 0.7);
      // The end is checked before the next step is taken. Whatever fulfils it, such as a popup, is
      // still untouched when the caller goes on.
      if (ends()) return done;
      const std::string next = DoWhatIsAsked();
      // Repeated steps are listed once: three popups and a piece give "popup", "piece". Looks with
      // nothing to do don't separate them either.
      if (!next.empty() && (done.empty() || done.back() != next)) {
        done.push_back(next);
        // The name uses the step up to its first space, so "ability march" as the third step gives
        // guide-03-ability. A step without a space is used whole.
        Picture(fmt::format("guide-{:02}-{}", done.size(), next.substr(0, next.find(' '))));
      }
    }
    ADD_FAILURE() << "The Guide has no end";
    return done;
  }
};

TEST_F(Guide, APressInTheSettingsLeavesItsTextUnread) {
  EnterFromHome();
  const auto isTold = [] {
    return std::ranges::any_of(ChoosableOnScreen(), [](const Sighted& each) { return each.Says("continue continue"); });
  };
  ASSERT_TRUE(RunUntil(isTold));
  // The condition never holds, so this simply lets a second pass. The same form is used for
  // waiting in the other tests.
  RunUntil([] { return false; }, 1);
  Stroke(Key::Escape);
  Click("Panel/Content/Tabs/Gameplay");
  Stroke(Key::Escape);
  // The clicks and keys in the settings mustn't reach the popup behind them, so it has to be there
  // again when they close.
  EXPECT_TRUE(RunUntil(isTold, 3));
}

TEST_F(Guide, IsWonByDoingWhatItAsksFor) {
  EnterFromHome();
  const auto playbill = [] {
    const auto* shown = Scenes::Main().Find<match::Playbill>();
    // The playbill object can exist while its look is hidden, so only an active look counts as
    // shown.
    return shown && shown->look->ActiveSelf() ? shown : nullptr;
  };
  ASSERT_TRUE(RunUntil([&] { return playbill() != nullptr; }));
  RunUntil([] { return false; }, 0.3);
  Picture("guide-playbill");
  std::vector<std::string> lines;
  for (const Label* label : playbill()->look->FindAllBelow<Label>()) lines.push_back(label->Text());
  EXPECT_THAT(lines, testing::IsSupersetOf<std::string>(
                         {"A Stranger", "19 more warriors wait at home",
                          fmt::format("{} cards lie ready", game::StandardDecks::DrawDeck.size())}));

  // The march is pressed by the condition itself, which is why it is missing from the steps
  // expected below.
  auto done = PlayUntil([] { return Press("ability march"); });
  EXPECT_THAT(done, testing::ElementsAre("popup", "piece"));
  RunUntil([] { return false; }, 0.7);
  // The drop on BoardNode_9 has to be refused. The warrior then still stands at BoardNode_8, where
  // the second drag picks it up.
  for (const char* goal : {"BoardNode_9", "BoardNode_7"}) {  // the first is not where it shall go
    Drag("BoardNode_8/Warrior", goal);
    RunUntil([] { return false; }, 1);
  }
  EXPECT_TRUE(RunUntil([] { return match::PieceAt("BoardNode_7")->Children().size() == 2; }, 5));

  // The Guide doesn't let the player skip the second move.
  const auto* line = Scenes::Main().Find<client::match::SelectionPromptRenderer>();
  ASSERT_TRUE(RunUntil([] { return std::ranges::count(ChoosableOnScreen(), true, &Sighted::glows) > 0; }, 5));
  RunUntil([] { return false; }, 0.5);
  EXPECT_EQ(line->promptText->Text(), "Choose the warriors to move.");
  const auto* arrow = Scenes::Main().Find<client::match::TutorialMark>();
  const auto* tray = Scenes::Main().Find<match::MatchTimeline>();
  ASSERT_TRUE(arrow && tray);
  EXPECT_GT(arrow->Object().Find<Canvas>()->sortingOrder, tray->Object().Find<Canvas>()->sortingOrder)
      << "the line that tells whose turn it is would hide the arrow";

  done = PlayUntil([] {
    const auto* popup = Scenes::Main().Find<match::TutorialRenderer>();
    // The play stops with the victory popup still open. That is the single "popup" that the next
    // PlayUntil finds on its way home.
    return popup->wideanimator->Object().ActiveSelf() && popup->titleText->Text() == "Your First Victory";
  });
  // The first choice is the second move of the march.
  EXPECT_THAT(done, testing::ElementsAre("choice", "popup", "ability battle", "choice"));
  EXPECT_TRUE(SeesClearing("BoardNode_7")) << "the clearing that was won";
  const EntityComponent& playmat = *client::match::MatchEntities().Playmat();
  EXPECT_THAT(playmat.GetAttributeValue(game::KavonAttributes::CompletedObjectives, {}), testing::SizeIs(1));

  done = PlayUntil([this] { return Screen() == "Home"; });
  EXPECT_THAT(done, testing::ElementsAre("popup")) << "the results have such a button, too";
  Settle();
  Click("Dialogs/Home/Look/Buttons/Alone");
  Picture("guide-won");
  Click("Dialogs/Alone/Look/Buttons/Lessons");
  Picture("guide-lessons");
  Stroke(Key::Escape);
  Await("Home");
  // The mark on the guide's button has to be invisible once the guide is won.
  EXPECT_EQ(At("Dialogs/Alone/Look/Buttons/Guide/New").Find<CanvasGroup>()->alpha, 0);
}

TEST_F(Guide, ShowsTheWayUntilTheQuestionIsAnswered) {
  EnterFromHome();
  // This only looks for the button and doesn't press it, so that the camera can be moved away
  // first.
  PlayUntil([] { return std::ranges::count(ChoosableOnScreen(), "ok show me", &Sighted::wording) > 0; });
  auto& camera = client::match::CameraControlProvider::Get();
  camera.Place(camera.Bounded({{-20, 20}, camera.minHeight}));  // zoomed in elsewhere
  // Neither clearing may be in view now. Otherwise seeing both of them later wouldn't show that
  // the camera had moved.
  ASSERT_FALSE(SeesClearing("BoardNode_7") || SeesClearing("BoardNode_8"));
  EXPECT_TRUE(Press("ok show me"));
  const EntityComponent* warrior = match::PieceAt("BoardNode_8/Warrior");
  const auto viewsOfIt = [&] {
    return std::ranges::count(Scenes::Main().FindAll<client::ui::UnitView>(), warrior, &client::ui::UnitView::Data);
  };
  // The number of views before the preview appears is the measure for both checks: more while the
  // way is shown, and the same again at the end.
  const auto usual = viewsOfIt();
  const auto road = [] { return Scenes::Main().Find<ui::PathMirrelRoad>() != nullptr; };
  EXPECT_TRUE(RunUntil([&] { return viewsOfIt() > usual && road(); }, 2));
  RunUntil([] { return false; }, 0.6);
  EXPECT_TRUE(SeesClearing("BoardNode_7") && SeesClearing("BoardNode_8"));
  Picture("guide-way");
  EXPECT_TRUE(Press("cancel look there"));
  const auto* arrow = Scenes::Main().Find<match::UIArrow>();
  EXPECT_TRUE(RunUntil([&] { return arrow->arrowRoot->ActiveSelf(); }, 2));
  RunUntil([] { return false; }, 1);
  Picture("guide-arrow");
  Stroke(Key::Return);
  EXPECT_FALSE(arrow->arrowRoot->ActiveSelf()) << "also for who has no mouse";
  // The battle is pressed only once BoardNode_7 has both its children, because the second half of
  // the condition isn't reached before that.
  PlayUntil([] { return match::PieceAt("BoardNode_7")->Children().size() == 2 && Press("ability battle"); });
  EXPECT_EQ(viewsOfIt(), usual);
  EXPECT_FALSE(road() || arrow->arrowRoot->ActiveSelf());
}

TEST_F(Guide, ATourTellsMoreOfWhatIsHeldAndCanBeSkipped) {
  EnterFromHome();
  PlayUntil([] { return Scenes::Main().Find<match::ShowCutSceneOnClick>() != nullptr; });
  RunUntil([] { return false; }, 1.5);
  // The object to hold is searched below the warrior's view, so the pointer aims at the sign and
  // not at the warrior itself.
  const auto* sign = match::ViewAt("BoardNode_8/Warrior")->Object().FindBelow<match::ShowInfoViewOnTapAndHold>();
  ASSERT_TRUE(sign);
  Platform::Main().Script().Move(match::ScreenPositionOf(sign->Object(), {0, -20, 0}));
  Hold(true);
  // The button stays down during this wait, and the info view has to vanish soon after it is
  // released.
  EXPECT_TRUE(RunUntil([] { return Scenes::Main().Find<match::InfoView>() != nullptr; }, 1));
  RunUntil([] { return false; }, 0.3);
  Picture("guide-held");
  Hold(false);
  EXPECT_TRUE(RunUntil([] { return !Scenes::Main().Find<match::InfoView>(); }, 1));

  EXPECT_TRUE(Press("skip skip"));
  EXPECT_TRUE(RunUntil([] { return Press("ability march"); }, 6));
  // Skipping must leave nothing of the tour behind: no piece that waits for a click, no held
  // camera and no arrow.
  EXPECT_FALSE(Scenes::Main().Find<match::ShowCutSceneOnClick>());
  EXPECT_FALSE(client::match::CameraControlProvider::Get().Held);
  EXPECT_FALSE(Scenes::Main().Find<match::UIArrow>()->arrowRoot->ActiveSelf());
  Picture("guide-skipped");
}

TEST_F(Guide, TheTourIsTakenByGamepadToo) {
  EnterFromHome();
  const auto popupStands = [] {
    return std::ranges::any_of(ChoosableOnScreen(), [](const Sighted& each) { return each.Says("continue continue"); });
  };
  ASSERT_TRUE(RunUntil(popupStands, 15));
  // The popup gets time to come to rest before the gamepad is used on it.
  RunUntil([] { return false; }, 0.7);
  Press(GamepadButton::Down);
  Press(GamepadButton::South);
  EXPECT_FALSE(popupStands());
  const auto waitsForRecruiter = [] { return Scenes::Main().Find<match::ShowCutSceneOnClick>() != nullptr; };
  ASSERT_TRUE(RunUntil(waitsForRecruiter, 10));
  RunUntil([] { return false; }, 1);
  Press(GamepadButton::Up);  // shows the focus
  Press(GamepadButton::Left);
  RunUntil([] { return false; }, 0.5);
  const SceneObject* selected = EventSystem::Current()->Selected();
  ASSERT_TRUE(selected);
  for (const auto* mark : selected->FindAllBelow<match::HintView>())
    EXPECT_EQ(mark->Object().Find<CanvasGroup>()->alpha, 1) << "its name, and the frame of what is selected";
  Picture("guide-gamepad");
  Press(GamepadButton::South);
  // The button has to do the same as a click on the piece, after which the tour no longer waits
  // for it.
  EXPECT_TRUE(RunUntil([&] { return !waitsForRecruiter(); }, 3));
}

TEST_F(Guide, GoesOnWhereItWasLeft) {
  EnterFromHome();
  PlayUntil([] { return Press("ability battle"); });
  // Leaving without resigning keeps the match, so that it can be continued from the menu.
  const RoutineHandle leaving = Execute(client::match::KavonExitMatch(/*resign=*/false));
  EXPECT_TRUE(RunUntil([&] { return leaving.Ended() && Screen() == "Home"; }));
  Settle();
  Click("Dialogs/Home/Look/Buttons/Alone");
  Picture("guide-left");
  EXPECT_FALSE(At("Dialogs/Alone/Look/Buttons/Lessons/Next").ActiveSelf()) << "first comes what was begun";
  Click("Dialogs/Alone/Look/Buttons/Guide");
  Aim("Panel/Buttons/Continue");
  const auto done = PlayUntil([this] { return Screen() == "Home"; });
  // The battle was chosen before leaving but not carried out, so the continued match asks for it
  // once more.
  EXPECT_THAT(done, testing::ElementsAre("ability battle", "choice", "popup"));
}

}  // namespace
}  // namespace framework::menus
