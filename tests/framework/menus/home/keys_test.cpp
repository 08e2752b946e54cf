/*
 * Drives the home screen by arrow keys, Return and Escape, and checks which control is selected
 * and which dialog is in front. Going back must restore the selection to the button that led away,
 * after dialogs, questions and screens of the game alike.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "framework/menus/home_fixture.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/app.h"
#include "platform/ui/event_system.h"
#include "runtime/scene.h"

namespace framework::menus {
namespace {

class HomeByKeys : public HomeTest {
 protected:
  // Gives the bare name, not the path, so controls of the same name in two dialogs look alike. It
  // is empty when nothing is selected.
  static std::string Selected() {
    const SceneObject* selected = EventSystem::Current()->Selected();
    return selected ? selected->Name() : "";
  }
  static std::string Dialog() { return DialogRenderer::Top()->Object().Name(); }
};

TEST_F(HomeByKeys, EveryDialogIsReachedAndLeft) {
  LaunchHome();
  Stroke(Key::Down);
  EXPECT_EQ(Selected(), "Alone");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  Stroke(Key::Return);
  EXPECT_EQ(Dialog(), "Alone");
  EXPECT_NE(Selected(), "") << "keys have something to begin with";
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  Stroke(Key::Escape);
  EXPECT_EQ(Dialog(), "Home");
  // The limit ends the search if Options can't be reached; the check of the dialog then fails
  // instead of the test hanging.
  for (int press = 0; press < 9 && Selected() != "Options"; ++press) Stroke(Key::Down);
  Stroke(Key::Return);
  EXPECT_EQ(Dialog(), "Options");
  Stroke(Key::Escape);
  EXPECT_EQ(Selected(), "Options") << "where the keys were";
  for (const char* dialog : {"Rules", "Tray"}) {
    SCOPED_TRACE(dialog);
    Click(Button("Home", "Options"));
    Click(Button("Options", dialog));
    EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
    Stroke(Key::Escape);
    EXPECT_EQ(Dialog(), "Options");
    Stroke(Key::Escape);
    EXPECT_EQ(Dialog(), "Home");
  }
}

TEST_F(HomeByKeys, AScreenOfTheGameLeadsBackToItsButton) {
  LaunchHome();
  Stroke(Key::Down);
  Stroke(Key::Return);
  // Selects the button directly, so the test doesn't depend on its place in the dialog.
  EventSystem::Current()->Select(&At(Button("Alone", "Lessons")));
  Stroke(Key::Return);
  ASSERT_TRUE(RunUntil([this] { return Screen() != "Home"; }));
  Settle();
  Stroke(Key::Escape);
  Await("Home");
  Settle();
  EXPECT_EQ(Dialog(), "Alone");
  EXPECT_EQ(Selected(), "Lessons");
  Stroke(Key::Escape);
  EXPECT_EQ(Dialog(), "Home");
  EXPECT_EQ(Selected(), "Alone");
}

TEST_F(HomeByKeys, HastyEscapesOutOfAScreenOfTheGameLeaveOneDialog) {
  LaunchHome();
  // Runs through 13 pauses between the first two Escapes, 0 to 12, each with 1 to 3 before the
  // third. For example, 7 waits 2 and then 2.
  for (int pauses = 0; pauses < 39; ++pauses) {
    Click(Button("Home", "Options"));
    Click(Button("Options", "Settings"));
    Platform::Main().Script().Stroke(Key::Escape).Wait(pauses / 3).Stroke(Key::Escape).Wait(1 + pauses % 3);
    Stroke(Key::Escape);
    const auto dialogs = Scenes::Main().FindAll<DialogRenderer>();
    EXPECT_EQ(std::ranges::count_if(dialogs, &DialogRenderer::Visible), 1) << pauses;
    // Brings the next pass back to the Home dialog, however many Escapes the hasty ones used up.
    for (int strokes = 0; strokes < 5 && (Screen() != "Home" || Dialog() != "Home"); ++strokes) Stroke(Key::Escape);
  }
}

TEST_F(HomeByKeys, AQuestionInFrontTakesThemAll) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  Click(Button("Alone", "Computer"));
  Stroke(Key::Down);
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  // Twelve presses are more than the five names allowed, so a selection that slips to the dialog
  // behind would show.
  for (int press = 0; press < 12; ++press) {
    Stroke(Key::Down);
    EXPECT_THAT(Selected(), testing::AnyOf("0", "1", "2", "3", "Cancel"));
  }
  Stroke(Key::Escape);
  EXPECT_EQ(Dialog(), "Alone");
  Click(Button("Alone", "Computer"));
  EXPECT_EQ(Dialog(), "Answers") << "and it can be asked again";
}

TEST_F(HomeByKeys, AQuestionInFrontLeadsBackToItsButton) {
  LaunchHome();
  Stroke(Key::Down);
  Stroke(Key::Return);
  EventSystem::Current()->Select(&At(Button("Alone", "Computer")));
  Stroke(Key::Return);
  EXPECT_EQ(Dialog(), "Answers");
  Stroke(Key::Escape);
  EXPECT_EQ(Selected(), "Computer");
}

}  // namespace
}  // namespace framework::menus
