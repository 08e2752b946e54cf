#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>

#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/cutscenes/pieces.h"
#include "framework/menus/start/program.h"
#include "platform/app.h"
#include "support/menus/menus_test.h"
#include "support/player/sight.h"

namespace framework::menus {
namespace {

class Guide : public MenusTest {
 protected:
  Guide() { program = OwnProgram; }

  void Look(const std::string& name) { Picture(fmt::format("guide-{:03}-{}", pictures++, name)); }

  bool Press(std::string_view word) {
    const auto sighted = client::match::ChoosableOnScreen();
    const auto found = std::ranges::find_if(sighted, [&](const auto& thing) { return thing.Says(word); });
    if (found == sighted.end()) return false;
    Platform::Main().Script().Click(found->point);
    return true;
  }
  int pictures = 0;
};

TEST_F(Guide, Explore) {
  Launch();
  Await("Home");
  Aim("Dialogs/Home/Look/Buttons/Guide");
  for (int i = 0; i < 45; ++i) {
    RunUntil([] { return false; }, 0.7);
    std::string what = "wait";
    if (Screen() == "Game Results") break;
    std::string list;
    if (Press("continue continue")) {
      what = "continue";
    } else if (auto* piece = Scenes::Main().Find<match::ShowCutSceneOnClick>()) {
      what = "piece";
      Platform::Main().Script().Click(match::SeenAt(piece->Object(), {0, 20, 0}));
    } else {
      for (const auto& thing : client::match::ChoosableOnScreen()) {
        if (!thing.glows && thing.wording.find("ability") != 0) continue;
        list += (thing.glows ? "*" : "") + (thing.entity ? thing.entity->EntityName() : "") + ":" + thing.wording + "; ";
        if (!thing.glows || what != "wait") continue;
        what = "glow";
        Platform::Main().Script().Click(thing.point);
      }
      if (what == "wait") for (const char* word : {"ability march", "ability battle"})
        if (what == "wait" && Press(word)) what = word;
    }
    fmt::print("{} {} [{}] {}\n", pictures, what, Screen(), list);
    Look(what);
  }
}

}  // namespace
}  // namespace framework::menus
