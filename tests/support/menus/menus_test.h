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

// The whole client from its real start, in a home folder of its own, used as a person uses it. The test fails for any
// warning or error in the log that it doesn't take.
//
// Things on the screen are named by their way from the top of the front-most prompt: "Buttons/Play".
class MenusTest : public testing::Test {
 protected:
  MenusTest();
  ~MenusTest() override;

  // Ends the program, if it runs, and starts it again. Only its files are left. No frame has run after this.
  virtual void Launch();
  // The same with the files of another home.
  void LaunchIn(const std::filesystem::path& folder);
  // Launches, and goes on to the landing menu, where no lesson is offered.
  void LaunchToLanding();
  // Only the program's files are left, if any.
  void End() { client.reset(); }

  bool RunUntil(const std::function<bool()>& condition, double limit = 60);
  // Until prompts have closed and opened. Whatever stands there then must have no flaws.
  void Settle();

  // None while nothing is asked or shown.
  SceneObject* FrontMost() const;
  // The name of the front-most prompt's template, or empty.
  std::string Screen() const;
  SceneObject& At(std::string_view path) const;
  // What the label there, or the first one below, says.
  std::string Text(std::string_view path) const;
  // Has the next frames click there; Click() also runs them, and settles.
  void Aim(std::string_view path);
  void Click(std::string_view path);
  // Rests on something there, and answers what its tooltip says: empty for none.
  std::string Tooltip(std::string_view path);
  void Stroke(Key key);
  // Whether somebody who taps Return without looking leaves things as they are.
  bool TappingDenies();
  void Press(GamepadButton button);

  // Until this is the front-most prompt, and has opened. Throws when it doesn't come.
  void Await(std::string_view screen);
  // Clicks into the text field there or below, and types this in the place of what it holds.
  void Fill(std::string_view path, std::string_view text);
  // Clicks on the arrow of a choice until its label says this.
  void TurnTo(const std::string& choice, const std::string& label, std::string_view wanted);
  // Waits for a message, and puts it away. Answers what it has said.
  std::string TakeMessage();

  // Opens the settings over a match.
  void ClickTheCog();

  // The names of the front-most prompt's controls to which no row of arrow keys leads, or that Up and Down pass over.
  std::vector<std::string> ControlsOutOfReach();

  // The warnings and errors so far, which are then forgiven.
  std::vector<std::string> TakeComplaints();
  // Writes the screen into `pictureFolder`, if there is one.
  void Picture(const std::string& name);

  Program program;
  Options options{.headless = true, .paints = false};
  // As a person has chosen it in the settings.
  bool largeText = false;
  TemporaryFolder home;
  // At first what $VORN_PICTURES names.
  std::filesystem::path pictureFolder;

 private:
  std::vector<std::string> complaints;
  Subscription log;
  std::unique_ptr<Client> client;
};

}  // namespace client::menus
