#pragma once

#include <string_view>
#include <vector>

#include "support/menus/publishing_test.h"

namespace client::menus {

// Every screen and dialog of the menus, by clicks from the landing menu, with the stand-in service behind them.
class ScreensTest : public PublishingTest {
 protected:
  // Each gets its Picture(), and must have no flaws.
  void SeeAllScreens();

 private:
  using Way = std::vector<std::string_view>;

  void seeSignedOut();
  void seeSignedIn();
  // From the landing menu, and back to it.
  void see(std::string_view picture, const Way& way);
  void press(std::string_view path);
  void goHome();
};

}  // namespace client::menus
