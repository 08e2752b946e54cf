#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/startup/client.h"
#include "runtime/scene.h"
#include "support/temporary_folder.h"

namespace client::menus {

// Runs the whole client from its real start, in a home folder of its own, and uses it as a person does. The test fails
// if there is a warning or an error in the log that TakeComplaints() hasn't returned.
//
// Objects on the screen are named by their path below the front-most prompt, such as "Buttons/Play".
class MenusTest : public testing::Test {
 protected:
  MenusTest();
  ~MenusTest() override;

  // Ends the program, if it runs, and starts it again. Only its files are left. No frame runs within this call.
  virtual void Launch();
  // Like Launch(), but with the files of another home folder.
  void LaunchIn(const std::filesystem::path& folder);
  // Starts the program, and runs until the landing menu is open. No lesson is offered there.
  void LaunchToLanding();
  // Ends the program, if it runs. Only its files are left.
  void End() { client.reset(); }

  bool RunUntil(const std::function<bool()>& condition, double limit = 60);
  // Plays the input script, and waits until prompts have finished opening and closing. Fails the test if the screen has
  // flaws then.
  void Settle();

  // Returns the prompt in front, or nullptr if none is open.
  SceneObject* FrontMost() const;
  // The name of the front-most prompt's template, or empty.
  std::string Screen() const;
  SceneObject& At(std::string_view path) const;
  // Returns the text of the label at the path, or of the first label below it.
  std::string Text(std::string_view path) const;
  // Makes the next frames click on the object. Click() also runs these frames, and calls Settle().
  void Aim(std::string_view path);
  void Click(std::string_view path);
  // Rests the pointer on the object, and returns the text of its tooltip; empty if it has none.
  std::string Tooltip(std::string_view path);
  void Stroke(Key key);
  // Presses Return, which only makes the selection visible, and returns whether "Deny" is selected. It should be, so
  // that a user who presses Return again without looking changes nothing.
  bool TappingDenies();
  void Press(GamepadButton button);

  // Runs until this is the prompt in front and has opened. Throws if it doesn't appear.
  void Await(std::string_view screen);
  // Clicks on the text field at the path or below it, and replaces its content with this text.
  void Fill(std::string_view path, std::string_view text);
  // Clicks on the arrow of a choice until its label says `wanted`.
  void TurnTo(const std::string& choice, const std::string& label, std::string_view wanted);
  // Waits for a message, closes it, and returns its text.
  std::string TakeMessage();

  // Opens the settings over a match.
  void ClickTheCog();

  // Returns the names of the controls in the front-most prompt that arrow keys can't reach, or that Up and Down skip.
  std::vector<std::string> ControlsOutOfReach();

  // Returns the warnings and errors logged so far, and forgets them, so that they don't fail the test.
  std::vector<std::string> TakeComplaints();
  // Saves a picture of the screen in `pictureFolder`, if that is set.
  void Picture(const std::string& name);

  Program program;
  Options options{.headless = true, .paints = false};
  // Whether the next launch uses the large text that a user can choose in the settings.
  bool largeText = false;
  TemporaryFolder home;
  // Initially the value of the environment variable VORN_PICTURES.
  std::filesystem::path pictureFolder;

 private:
  std::vector<std::string> complaints;
  Subscription log;
  std::unique_ptr<Client> client;
};

}  // namespace client::menus
