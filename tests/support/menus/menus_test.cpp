/*
 * Starts and ends the client, feeds it scripted input, and reads the result from its scene. Paths
 * are resolved by At() below the prompt that FrontMost() finds, so each step acts on what is in
 * front at that moment. Input is queued in the platform's script and takes effect only when frames
 * run. Most actions therefore end in Settle(), which plays the script, lets animations finish and
 * inspects the screen. Log entries gather in `complaints` from the constructor on, and the
 * destructor fails the test if some are left.
 */
#include "support/menus/menus_test.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "ai/register.h"
#include "client/core/scene/or_throw.h"
#include "client/match/magnifier/beside.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/tooltips/tooltip_activator.h"
#include "foundation/commands/finder.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"
#include "platform/ui/text_input.h"
#include "runtime/entropy.h"
#include "runtime/log.h"
#include "runtime/object_path.h"
#include "support/inspection/flaws.h"
#include "support/inspection/hidden_letters.h"
#include "support/player/sight.h"
#include "tutorials/register.h"

namespace client::menus {

namespace {

// Returns whether the control lies on the way up or down from `from` to `to`.
bool liesBetween(const SceneObject& control, const SceneObject& from, const SceneObject& to) {
  constexpr float slack = 3;
  const Rect area = match::ScreenAreaOf(control), start = match::ScreenAreaOf(from), end = match::ScreenAreaOf(to);
  // With `from` at y 0 to 20 and `to` at 60 to 80, a control at 30 to 50 lies between, since 30 >
  // 17 and 50 < 63. One at 15 to 35 doesn't, as it overlaps `from` by more than the slack.
  // Sideways, it must overlap `from`. If both ends are the same control, nothing taller than twice
  // the slack can qualify.
  return area.y > std::min(start.Max().y, end.Max().y) - slack && area.Max().y < std::max(start.y, end.y) + slack &&
         area.x < start.Max().x && area.Max().x > start.x;
}

}  // namespace

MenusTest::MenusTest() {
  if (const char* folder = std::getenv("VORN_PICTURES")) pictureFolder = folder;
  ai::RegisterAI();
  tutorials::RegisterTutorials(tutorials::Hints::Withheld);
  // Fixed before a client exists, so that its random numbers are the same in each run.
  entropy::Fix(1);
  SetLogToStderr(false);
  log = ListenToLog([this](const LogEntry& entry) {
    if (entry.Kind != LogKind::Log) complaints.push_back(entry.Text);
  });
}

MenusTest::~MenusTest() {
  // The client ends before the complaints are checked, so what it logs while shutting down counts
  // too.
  client.reset();
  SetLogToStderr(true);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

void MenusTest::Launch() { LaunchIn(home.Path()); }

void MenusTest::LaunchIn(const std::filesystem::path& folder) {
  // Without this, the new client would be constructed while the old one still lives, because the
  // assignment destroys the old one last.
  client.reset();
  client = std::make_unique<Client>(options, DeviceSettings{.platform = PlatformKind::Linux, .home = folder}, program);
  // On a machine without an identifier, such as a container, the client would draw a random one, which would change all
  // later random numbers.
  Device::Main().facts.identifier = "a machine";
  if (largeText) KavonPrefs().PlatformOverride.Set(static_cast<int>(LayoutPlatform::Phone));
}

void MenusTest::LaunchToLanding() {
  Launch();
  // Launch() has run no frame yet, so both settings are in place before the first one.
  Prefs().ShowTutorialClient.Set(false);
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing"; }));
  Settle();
}

bool MenusTest::RunUntil(const std::function<bool()>& condition, double limit) {
  return Loop::Main().RunUntil(condition, limit);
}

void MenusTest::Settle() {
  Platform::Main().RunScript();
  // The condition is never true, so this runs for the full 0.7 seconds.
  RunUntil([] { return false; }, 0.7);
  EXPECT_THAT(inspection::FlawsOnScreen(), testing::IsEmpty());
  std::vector<std::string> hidden = inspection::HiddenLettersOnScreen();
  // One screen may just be replacing another, if a service has answered late. So this looks again after a while.
  if (!hidden.empty()) {
    RunUntil([] { return false; }, 0.7);
    hidden = inspection::HiddenLettersOnScreen();
  }
  EXPECT_THAT(hidden, testing::IsEmpty());
}

SceneObject* MenusTest::FrontMost() const {
  // Each find replaces the one before, so the last prompt of the last scope that has one wins.
  // This relies on the scopes being listed from back to front.
  SceneObject* found = nullptr;
  for (const KavonModalScope scope : EnumUtil::Values<KavonModalScope>())
    if (const auto* prompter = KavonGenericPrompter::For(scope))
      for (const auto* prompt : prompter->Object().FindAllBelow<PromptAnims>()) found = &prompt->Object();
  return found;
}

std::string MenusTest::Screen() const { return FrontMost() ? FrontMost()->Name() : ""; }

SceneObject& MenusTest::At(std::string_view path) const {
  SceneObject* found = FrontMost() ? FindChild(*FrontMost(), path) : nullptr;
  if (!found) throw std::runtime_error("\"" + Screen() + "\" has no " + std::string(path));
  return *found;
}

std::string MenusTest::Text(std::string_view path) const { return OrThrow(At(path).FindBelow<Label>()).Text(); }

void MenusTest::Aim(std::string_view path) {
  // Opposite corners give the centre: (100, 40) and (180, 60) lead to a click at (140, 50). The
  // click is only queued, so a caller can wait for its effect with a condition and a limit of its
  // own.
  const auto corners = RectOf(At(path)).WorldCorners();
  Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
}

void MenusTest::Click(std::string_view path) {
  Aim(path);
  Settle();
}

std::string MenusTest::Tooltip(std::string_view path) {
  const auto corners = RectOf(At(path)).WorldCorners();
  Platform::Main().Script().Move(vec2(corners[0] + corners[2]) / 2.0f);
  RunUntil([] { return false; }, 1);
  // The pointer has rested for a second by now, to give the tooltip time to appear. at() throws if
  // the scene has no activator.
  const SceneObject* shown = Scenes::Main().FindAll<TooltipActivator>().at(0)->Shown();
  return shown ? shown->FindBelow<Label>()->Text() : "";
}

void MenusTest::Stroke(Key key) {
  Platform::Main().Script().Stroke(key);
  Settle();
}

bool MenusTest::TappingDenies() {
  Stroke(Key::Return);  // the first key only shows what is selected
  return EventSystem::Current()->Selected() == &At("Panel/Buttons/Deny");
}

void MenusTest::Press(GamepadButton button) {
  Platform::Main().Script().Press(button);
  Settle();
}

void MenusTest::Await(std::string_view screen) {
  // An exception ends the test here, whereas a mere failure would let it go on clicking on the
  // wrong screen.
  if (!RunUntil([&] { return Screen() == screen; }, 15))
    throw std::runtime_error("\"" + Screen() + "\" stands where \"" + std::string(screen) + "\" should");
  Settle();
}

void MenusTest::Fill(std::string_view path, std::string_view text) {
  TextInput& field = OrThrow(At(path).FindBelow<TextInput>());
  const auto corners = RectOf(field).WorldCorners();
  Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
  // The click has to be played before the text is marked, or it would come later and could undo
  // the marking. Backspace then deletes the marked text, so an empty `text` just clears the field.
  Platform::Main().RunScript();
  field.SetMarked(0, field.Text().size());
  Platform::Main().Script().Stroke(Key::Backspace).Type(text);
  Platform::Main().RunScript();
}

void MenusTest::TurnTo(const std::string& part, const std::string& label, std::string_view wanted) {
  // The two parts of the path are joined as they are, so `label` brings its own slash or is empty.
  // The bound of eight clicks ends the search if the wanted value isn't offered.
  for (int clicks = 0; Text(part + label) != wanted && clicks < 8; ++clicks) Click(part + "/Arrows/Next");
  EXPECT_EQ(Text(part + label), wanted);
}

std::string MenusTest::TakeMessage() {
  Await("Message");
  const std::string text = Text("Panel/Content/Message");
  Click("Panel/Buttons/Ok");
  return text;
}

void MenusTest::ClickTheCog() {
  const std::vector<match::Sighted> sighted = match::ChoosableOnScreen();
  const auto cog = std::ranges::find_if(sighted, [](const match::Sighted& thing) { return thing.Says("settings"); });
  if (cog == sighted.end()) throw std::runtime_error("The cog can't be reached");
  Platform::Main().Script().Click(cog->point);
  Await("Settings");
}

std::vector<std::string> MenusTest::ControlsOutOfReach() {
  EventSystem& events = Finder::FindOrThrow<EventSystem>();
  // The first key makes sure that something is selected, from which the search can start.
  Stroke(Key::Up);
  std::vector<SceneObject*> reached{&OrThrow(events.Selected())};
  std::vector<const SceneObject*> passed;
  // This is a breadth-first search. `reached` grows while the loop runs, which is why it goes by
  // index: an iterator could become invalid.
  for (std::size_t from = 0; from < reached.size(); ++from) {
    for (const Key key : {Key::Left, Key::Right, Key::Up, Key::Down}) {
      // Each key starts from the same control again, since the key before may have moved the
      // selection.
      events.Select(reached[from]);
      Platform::Main().Script().Wait(10).Stroke(key);
      Platform::Main().RunScript();
      if (!std::ranges::count(reached, events.Selected())) reached.push_back(events.Selected());
      if (key != Key::Up && key != Key::Down) continue;
      for (const Selectable* control : FrontMost()->FindAllBelow<Selectable>())
        if (liesBetween(control->Object(), *reached[from], *events.Selected())) passed.push_back(&control->Object());
    }
  }
  // Puts the selection back where the search began.
  events.Select(reached.front());

  std::vector<std::string> missed;
  // Controls that are disabled or take no part in navigation aren't expected to be reached. One
  // that Up or Down jumps over is reported even if another key reaches it.
  for (const Selectable* control : FrontMost()->FindAllBelow<Selectable>())
    if (control->IsInteractable() && control->navigation.mode != NavigationMode::None &&
        (!std::ranges::count(reached, &control->Object()) || std::ranges::count(passed, &control->Object())))
      missed.push_back(control->Object().Parent()->Name() + '/' + control->Object().Name());
  return missed;
}

// The exchange leaves an empty list, so the destructor sees only what is logged later.
std::vector<std::string> MenusTest::TakeComplaints() { return std::exchange(complaints, {}); }

void MenusTest::Picture(const std::string& name) {
  if (!pictureFolder.empty()) Window::Main().SavePicture(pictureFolder / (name + ".png"));
}

}  // namespace client::menus
