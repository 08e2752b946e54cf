#pragma once

#include <string_view>
#include <vector>

#include "support/menus/publishing_test.h"

namespace client::menus {

// Opens every screen and dialog of the menus by clicks from the landing menu, with a stand-in for the services.
class ScreensTest : public PublishingTest {
 protected:
  // Saves a Picture() of each screen, and fails the test if one has flaws.
  void SeeAllScreens();

 private:
  using Way = std::vector<std::string_view>;

  void seeSignedOut();
  void seeSignedIn();
  // Clicks along `way` from the landing menu, saves the picture, and returns to the landing menu.
  void see(std::string_view picture, const Way& way);
  void press(std::string_view path);
  void goHome();
};

}  // namespace client::menus
