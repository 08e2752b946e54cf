/*
 * Puts randomly built panels on the screen of a headless platform and fails if one costs too much
 * memory or processor time. The fixture starts the platform and writes two pictures into a
 * temporary folder, and the test turns each allowed component type into a JSON sample. For each
 * panel, `object` builds a tree from these samples, `spoilt` swaps their values, and the written
 * files are loaded as a bundle, shown, clicked and destroyed. The random choices share one
 * generator, so an extra roll shifts those after it.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <boost/json.hpp>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <optional>
#include <string>
#include <string_view>

#include "client/shell/shell.h"
#include "fuzz/damage.h"
#include "platform/app.h"
#include "platform/content/bundle.h"
#include "platform/drawing/raster.h"
#include "platform/scene/canvas.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_text.h"
#include "platform/storage/files.h"
#include "platform/ui/event_system.h"
#include "runtime/log.h"
#include "support/temporary_folder.h"

namespace client::shell {
namespace {

namespace json = boost::json;

// All components that the templates of bundles may have, with those of their members that are absent until somebody
// sets them.
constexpr std::pair<const char*, const char*> allowed[] = {
    {"Image", R"({"picture": "", "color": ""})"},
    {"Label", R"({"color": "", "font": "fonts/title", "icons": "bundles/wild", "outline": "", "outlineWidth": 2,
                  "shadow": "", "shadowOffset": [2, -2]})"},
    {"RichTextLocalizer", "{}"},
    {"ClipArea", "{}"},
    {"LayoutElement", "{}"},
    {"SizeFitter", "{}"},
    {"HorizontalLayout", "{}"},
    {"VerticalLayout", "{}"},
    {"GridLayout", "{}"},
    {"ZipperLayout", "{}"},
    {"Button", R"({"onClick": [{"object": ".", "call": "OpenMoreInfoUrl", "argument": ""}]})"},
    {"StateLook", R"({"style": "bundles/wild/looks"})"},
    {"FocusFrame", R"({"control": "."})"},
    {"SelectableStringTooltipSource", "{}"},
    {"SelectableValidationResolver", "{}"},
    {"OpenURLButton", "{}"},
};

// Many of these sit at the edge of a type: 1e-38 is below the smallest normal float, 3.3e38 is
// just under the largest, 1e300 fits only a double, and 4294967296 is one more than 32 bits hold.
constexpr double oddNumbers[] = {0,      1,     2,       0.5,  0.01,  1e-6, 1e-20, 1e-38,      17,           40,
                                 99.5,   300,   999,     3e3,  12345, 1e6,  1e9,   1e12,       1e20,         1e30,
                                 3.3e38, 1e300, 1.7e308, 4096, 31,    7,    -0.0,  2147483647, 4294967296.0, 65536};
// `dot` and `tall` are files from the constructor, `frame` and `part` are entries of sheet.json,
// and nothing here writes `none`, so that one is a missing picture.
constexpr const char* pictures[] = {"bundles/wild/dot",  "bundles/wild/tall", "bundles/wild/frame",
                                    "bundles/wild/part", "ui/panel",          "ui/button",
                                    "ui/clock",          "art/news/Tidings",  "bundles/wild/none"};
constexpr const char* colors[] = {"ink", "#ff880040", "fox nan", "fox 1e30", "cream 0.3"};
constexpr const char* texts[] = {"The market is open.", "<size=99999>Huge</size> <size=nan>x <size=1e30%>y",
                                 "<sprite name=\"part\"><sprite name=\"dot\"> and <b>so</b> on\n\n\nand on", "nan", ""};

// Shows what somebody who controls a bundle could publish: panels in which every number is an odd one.
class Published : public testing::Test {
 protected:
  Published() {
    RegisterShell();
    runtime::SetLogToStderr(false);
    platform.emplace(Options{.size = {1280, 720}, .headless = true});
    for (const auto& [name, size] : {std::pair{"dot.png", ivec2(3, 3)}, {"tall.png", ivec2(20, 900)}})
      files::Write(folder / name, EncodePng(*CreateSurface(size)), files::Durable::No);
  }
  // Runs before the members are destroyed, so the log is back on while the platform shuts down.
  ~Published() override { runtime::SetLogToStderr(true); }

  // The size is deduced, so a braced list works as well as a named array. With string literals, T
  // is a pointer to the literal, which outlives the list.
  template <class T, std::size_t size>
  T oneOf(const T (&all)[size]) {
    return all[damage.Roll(size)];
  }
  double number() {
    const double odd = oneOf(oddNumbers);
    return damage.Roll(4) ? odd : -odd;
  }

  // Copies a value and replaces only its leaves, so keys and array lengths stay as they were. An
  // array hands its own name down to its items. Strings under names that aren't handled below,
  // such as `file` or `font`, stay intact, so that the references in the sheet still lead to a
  // picture.
  json::value spoilt(std::string_view name, const json::value& value) {
    if (const json::array* items = value.if_array()) {
      json::array others;
      for (const json::value& item : *items) others.push_back(spoilt(name, item));
      return others;
    }
    if (const json::object* members = value.if_object()) {
      json::object others;
      for (const auto& [key, member] : *members) others[key] = spoilt(key, member);
      return others;
    }
    if (value.is_number()) {
      if (damage.Roll(3) == 0) return value;
      // JSON has no literal for these, so they go in as strings where a number belongs.
      if (damage.Roll(20) == 0) return oneOf({"nan", "inf", "-inf", "1e999"});
      const double other = number();
      // An integer stays one if the new number is small enough: 99.5 becomes 99, while 1e9 is
      // written as a double. Without the limit, casting something like 1e30 to int would be
      // undefined.
      return value.is_int64() && std::abs(other) < 1e9 ? json::value(static_cast<int>(other)) : json::value(other);
    }
    if (value.is_bool()) return damage.Roll(2) == 1;
    if (name == "picture") return oneOf(pictures);
    if (name == "text") return oneOf(texts);
    if (name == "color" || name == "outline" || name == "shadow") return oneOf(colors);
    if (name == "fill") return oneOf({"Whole", "Horizontal", "Vertical", "Radial"});
    if (name == "alignment") return oneOf({"TopLeft", "Center", "BottomRight"});
    return value;
  }

  // Returns a component with the usual value of each of its members, and with the members in `absent`.
  json::object component(const char* type, std::string_view absent) {
    SceneObject& object = Scenes::Main().Active().Create("Sample");
    object.SetActive(false);
    object.Add(components::Find(type)->create());
    json::object members = json::parse(WriteObjects(object)).at("components").at(0).as_object();
    object.DestroyNow();
    const json::value others = json::parse(json::string_view(absent.data(), absent.size()));
    for (const auto& [name, value] : others.as_object()) members[name] = value;
    return members;
  }

  // Needs `samples` to be filled, in the order of `allowed`.
  json::object object(int depth) {
    json::object node{{"name", "a"}};
    if (damage.Roll(3))
      node["rect"] =
          json::object{{"at", {0.5, 0.5}}, {"position", {number(), number()}}, {"size", {number(), number()}}};
    else
      node["rect"] = json::object{{"fill", {3, 3, 3, 3}}};
    // Replaces the rect chosen above in one of four objects, to cover the form with anchors and a
    // pivot too.
    if (damage.Roll(4) == 0)
      node["rect"] = spoilt("rect", json::parse(R"({"anchorMin": [0, 0], "anchorMax": [1, 1],
                                                    "pivot": [0.5, 0.5], "size": [3, 3], "position": [1, 1]})"));
    if (damage.Roll(5) == 0) node["scale"] = {number(), number(), 1};
    if (damage.Roll(5) == 0) node["rotation"] = {number(), number(), number()};
    json::array parts, children;
    for (std::size_t count = 1 + damage.Roll(3); count > 0; --count) {
      // Two times out of three this takes one of the first two entries, Image or Label, and
      // otherwise any of the 16. Reordering `allowed` would change which types are frequent. The
      // same type may come up twice in one object.
      const std::size_t kind = damage.Roll(3) ? damage.Roll(2) : damage.Roll(std::size(allowed));
      parts.push_back(spoilt("", samples[kind]));
    }
    // Objects at depth 3 get no children, so a panel has at most 1 + 4 + 16 + 64 = 85 objects.
    for (std::size_t count = depth < 3 ? damage.Roll(5) : 0; count > 0; --count) children.push_back(object(depth + 1));
    node["components"] = parts;
    node["children"] = children;
    return node;
  }

  void write(const std::string& name, const json::value& value) {
    files::Write(folder / name, json::serialize(value), files::Durable::No);
  }

  fuzz::Damage damage{fuzz::Seed()};
  TemporaryFolder folder;
  // Declared after `folder`, so it is destroyed first and the files outlast it.
  std::optional<Platform> platform;
  std::vector<json::object> samples;
};

// Returns the physical memory that this process uses now.
long memoryInMB() {
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  // The second number in statm counts resident pages. With pages of 4096 bytes, 25600 of them are
  // 104857600 bytes, which the shift turns into 100.
  return resident * sysconf(_SC_PAGESIZE) >> 20;
}

TEST_F(Published, PanelsWithOddNumbersDoNoHarm) {
  for (const auto& [type, absent] : allowed) {
    ASSERT_TRUE(IsAllowedInBundles(type)) << type;
    samples.push_back(component(type, absent));
  }
  Scenes::Main().Active().Create("Events").Add<EventSystem>();
  SceneObject& screen = Scenes::Main().Active().Create("Canvas");
  screen.Add<Canvas>();

  // Processor time, because a busy machine takes longer.
  constexpr double mostSeconds = 20;
  constexpr long mostMemory = 800;
  // Measured once, before the first panel, so memory that earlier panels fail to give back counts
  // toward the limit as well.
  const long usual = memoryInMB();
  const char* const wanted = std::getenv("VORN_PANELS");
  // A value that isn't a number counts as 0, and then no panel is shown.
  for (int panel = 0; panel < (wanted ? std::atoi(wanted) : 30); ++panel) {
    const std::clock_t start = std::clock();
    write("sheet.json", spoilt("", json::parse(R"({"frame": {"file": "tall.png", "border": [3, 3, 3, 3]},
                                   "part": {"file": "tall.png", "crop": [1, 1, 9, 9], "pivot": [0, 1],
                                   "border": [0, 2, 0, 0], "unitsPerWorldUnit": 10}})")));
    write("looks.json", spoilt("", json::parse(R"({"Normal": {"picture": "", "color": "", "offset": [1, 1]}})")));
    write("panel.json", object(0));
    // Created anew in each round, after its three files have been overwritten. It lives until the
    // end of the round, and so longer than the panel made from it.
    const Bundle bundle("wild", folder.Path());
    SceneObject& shown = bundle.Find<Template>("panel")->Instantiate(&screen);
    for (int frame = 0; frame < 3; ++frame) {
      platform->Script().Click({damage.Roll(1280), damage.Roll(720)});
      platform->MainLoop().RunFrame();
    }
    // Checked while the panel still exists, so that its own memory is included. The time is
    // checked after its destruction, which therefore counts too.
    ASSERT_LT(memoryInMB() - usual, mostMemory) << files::Read(folder / "panel.json");
    shown.DestroyNow();
    ASSERT_LT(static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC, mostSeconds)
        << files::Read(folder / "panel.json");
  }
}

}  // namespace
}  // namespace client::shell
