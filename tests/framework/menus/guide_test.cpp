#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>

#include "client/match/model/kavon_entities.h"
#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/cutscenes/pieces.h"
#include "framework/menus/start/program.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "support/menus/menus_test.h"
#include "support/player/sight.h"

namespace framework::menus {
namespace {

using client::match::ChoosableOnScreen;
using client::match::Sighted;

// The scripted match is played as a person would who does what it asks for.
class Guide : public MenusTest {
 protected:
  Guide() { program = OwnProgram; }

  void EnterFromHome() {
    Launch();
    Await("Home");
    Click("Dialogs/Home/Look/Buttons/Alone");
    Picture("framework-alone");
    Aim("Dialogs/Alone/Look/Buttons/Guide");
  }

  // Clicks on whatever is asked for next. Answers what that was: empty when there was nothing to do.
  std::string DoWhatIsAsked() {
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto press = [&](auto fits) {
      const auto found = std::ranges::find_if(sighted, fits);
      if (found != sighted.end()) Platform::Main().Script().Click(found->point);
      return found != sighted.end();
    };
    if (press([](const Sighted& each) { return each.Says("continue continue"); })) return "popup";
    if (const auto* piece = Scenes::Main().Find<match::ShowCutSceneOnClick>()) {
      Platform::Main().Script().Click(match::SeenAt(piece->Object()));
      return "piece";
    }
    if (press([](const Sighted& each) { return each.glows; })) return "choice";
    for (const char* ability : {"ability march", "ability battle"})
      if (press([&](const Sighted& each) { return each.wording == ability; })) return ability;
    return "";
  }

  // Until this has been done. Answers all that was.
  std::vector<std::string> PlayUntil(const std::function<bool(const std::string& done)>& ends) {
    std::vector<std::string> done;
    for (int looks = 0; looks < 150; ++looks) {
      RunUntil([] { return false; }, 0.7);
      const std::string next = DoWhatIsAsked();
      if (!next.empty() && (done.empty() || done.back() != next)) {
        done.push_back(next);
        Picture(fmt::format("guide-{:02}-{}", done.size(), next.substr(0, next.find(' '))));
      }
      if (ends(next)) return done;
    }
    ADD_FAILURE() << "The Guide has no end";
    return done;
  }
};

TEST_F(Guide, IsWonByDoingWhatItAsksFor) {
  EnterFromHome();
  const auto done = PlayUntil([this](const std::string&) { return Screen() == "Home"; });
  EXPECT_THAT(done, testing::ElementsAre("popup", "piece", "ability march", "choice", "popup", "ability battle",
                                         "choice", "popup"));  // the results are one of these
  Settle();
  Click("Dialogs/Home/Look/Buttons/Alone");
  Picture("guide-won");
  Click("Dialogs/Alone/Look/Buttons/Lessons");
  Picture("guide-lessons");
  Stroke(Key::Escape);
  Await("Home");
  Click("Dialogs/Home/Look/Buttons/Alone");
  EXPECT_EQ(At("Dialogs/Alone/Look/Buttons/Guide/New").Find<CanvasGroup>()->alpha, 0);
}

}  // namespace
}  // namespace framework::menus
