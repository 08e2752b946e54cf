#include <gmock/gmock.h>

#include <deque>
#include <set>

#include "framework/menus/dialogs/dialog_button.h"
#include "framework/menus/home_fixture.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/button.h"
#include "support/gameserver/game_server.h"
#include "support/menus/online_test.h"
#include "support/service/publications.h"

namespace framework::menus {
namespace {

// Presses every button of every dialog, and goes back to the home screen by Escape alone each time.
template <class Base>
class Everywhere : public Base {
 protected:
  void Visit() {
    seen = {"Home"};
    std::set<std::string> pressed;
    // How a dialog is reached from the home screen, by its buttons.
    std::deque<std::vector<std::string>> ways{{}};
    for (; !ways.empty(); ways.pop_front()) {
      follow(ways.front());
      for (const auto& [path, there] : buttons()) {
        if (!pressed.insert(path).second) continue;
        SCOPED_TRACE(path);
        follow(ways.front());
        if (!this->At(path).template Find<platform::Button>()->Interactable()) {
          EXPECT_NE(this->Tooltip(path), "");
          if (!there.empty()) closed.insert(there);
          continue;
        }
        press(path);
        if (there.empty() || !seen.insert(there).second) continue;
        this->Picture("framework-to-" + there);
        if (dialog().empty()) continue;
        EXPECT_EQ(dialog(), there);
        ways.push_back(ways.front());
        ways.back().push_back(path);
      }
    }
    follow({});
  }

  std::set<std::string> seen, closed;
  // Buttons that aren't pressed. "Guide" leads into a match, which has its own way out. "Card" changes a deck, which
  // Escape doesn't discard.
  std::set<std::string> leftOut{"Guide", "Card"};

 private:
  // The one in front; empty while a screen of the game takes its place.
  std::string dialog() const {
    const auto* top = this->Screen() == "Home" ? ui::DialogRenderer::Top() : nullptr;
    return top && top->Visible() ? top->Object().Name() : "";
  }

  // Returns the buttons of the dialog in front, each with the dialog to which it leads, or "".
  std::vector<std::pair<std::string, std::string>> buttons() const {
    std::vector<std::pair<std::string, std::string>> found;
    for (const auto* button : ui::DialogRenderer::Top()->Object().template FindAllBelow<platform::Button>()) {
      if (leftOut.contains(button->Object().Name())) continue;
      std::string path = button->Object().Name();
      for (const SceneObject* above = button->Object().Parent(); above->Name() != "Dialogs"; above = above->Parent())
        path = above->Name() + '/' + path;
      const auto* way = button->Object().template Find<DialogButton>();
      found.emplace_back("Dialogs/" + path, way ? way->dialog : "");
    }
    return found;
  }
  // Waits until no spinner shows, because some buttons ask a service first.
  void press(const std::string& path) {
    this->Click(path);
    EXPECT_TRUE(this->RunUntil([&] { return !this->Screen().empty() && this->Screen() != "Waiting For Server"; }, 15));
    this->Settle();
  }
  void follow(const std::vector<std::string>& way) {
    for (int strokes = 0; strokes < 9 && dialog() != "Home"; ++strokes) this->Stroke(Key::Escape);
    ASSERT_EQ(dialog(), "Home") << "with \"" << this->Screen() << "\" in front";
    for (const std::string& path : way) press(path);
  }
};

using EverywhereAlone = Everywhere<HomeTest>;
using EverywhereOnline = Everywhere<OnlineTest>;

TEST_F(EverywhereAlone, WhatNeedsAServiceSaysSo) {
  LaunchHome();
  Visit();
  EXPECT_THAT(closed, testing::ElementsAre("Alert", "Board", "Cards", "Feedback", "Friends", "Leaderboards", "Mail",
                                           "Offers", "Online"));
}

TEST_F(EverywhereOnline, AllDialogsAreReached) {
  program = OwnProgram;
  standin::GameServer gameServer(service.accounts);
  Configure(gameServer.Configuration() +
            standin::PublishNews(service.network, {{.id = "1", .type = "shop", .title = "A Lamp", .product = "lamp"},
                                                   {.id = "2", .type = "alert", .alertName = "Maintenance"}}));
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  const standin::Account& ada = service.accounts.Add("Ada");
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  // A new alert opens the news by itself.
  Await("News");
  Stroke(Key::Escape);
  Visit();
  EXPECT_THAT(closed, testing::IsEmpty());
  std::set<std::string> all;
  for (const auto& dialog : At("Dialogs").Children()) all.insert(dialog->Name());
  // No button names these two dialogs. "Login" comes before dialogs that need an account, and "Rules" opens
  // "Rule Book".
  all.erase("Login");
  all.erase("Rule Book");
  EXPECT_EQ(seen, all);
}

}  // namespace
}  // namespace framework::menus
