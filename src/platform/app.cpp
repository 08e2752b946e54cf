#include "platform/app.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <charconv>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/content/font.h"
#include "platform/scene/canvas.h"
#include "platform/window/devices.h"
#include "platform/window/screen.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "runtime/unhandled.h"

namespace platform {
namespace {

Platform* mainPlatform = nullptr;

constexpr std::int64_t framesBetweenCleanups = 18'000;

int parseNumber(std::string_view text, std::string_view option) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < 0)
    throw std::invalid_argument("The option " + std::string(option) + " needs a number");
  return number;
}

// Returns the value that follows one of `names` in the argument, with or without "=" between them. Returns nullopt if
// the argument doesn't begin with any of these names.
std::optional<std::string_view> valueBehind(std::string_view argument, std::initializer_list<std::string_view> names) {
  for (const std::string_view name : names) {
    if (!argument.starts_with(name)) continue;
    argument.remove_prefix(name.size());
    if (argument.starts_with('=')) argument.remove_prefix(1);
    return argument;
  }
  return {};
}

// Makes malloc() map large blocks separately, so that the memory of a freed picture goes back to the system. Otherwise,
// the picture would leave a gap between small objects, which malloc() would keep.
void keepPicturesApart() {
  mallopt(M_MMAP_THRESHOLD, 4 << 20);
  mallopt(M_TRIM_THRESHOLD, 1 << 20);
}

Options completed(Options options) {
  if (options.content.empty()) options.content = Content::FindFolder();
  if (!HasFonts())
    throw std::runtime_error(
        "No font is installed, so there would be nothing to read. On Debian one comes with the "
        "package fonts-dejavu-core.");
  return options;
}

}  // namespace

Options Options::FromCommandLine(int argc, const char* const* argv) {
  Options options;
  for (int i = 1; i < argc; ++i) {
    const std::string_view argument = argv[i];
    const std::string_view name = argument.substr(0, argument.find('='));
    const std::string_view value = argument.substr(std::min(argument.size(), name.size() + 1));
    const auto link = valueBehind(argument, {"--link"}), token = valueBehind(argument, {"--token", "-t"});
    if (link || token) {
      std::string_view secret = link ? *link : *token;
      options.secrets.push_back(i);
      if (secret.empty() && !argument.ends_with('=') && i + 1 < argc) {
        // Neither a link nor a token begins with a dash, so this is another option.
        if (*argv[i + 1] == '-') throw std::invalid_argument("The option " + std::string(argument) + " needs a value");
        options.secrets.push_back(++i), secret = argv[i];
      }
      (link ? options.link : options.token) = secret;
    } else if (name == "--headless") {
      options.headless = true;
    } else if (name == "--fullscreen") {
      options.fullScreen = true;
    } else if (name == "--size") {
      const std::size_t cross = value.find('x');
      if (cross == value.npos) throw std::invalid_argument("The option --size needs a size such as 1280x720");
      options.size = {parseNumber(value.substr(0, cross), name), parseNumber(value.substr(cross + 1), name)};
    } else if (name == "--content") {
      options.content = value;
    } else if (name == "--frames") {
      options.frames = parseNumber(value, name);
    } else if (name == "--picture") {
      options.picture = value;
    } else if (std::ranges::count(options.secrets, i - 1) && !argument.starts_with('-')) {
      throw std::invalid_argument("There is an unexpected argument after a link or a token");
    } else {
      options.arguments.emplace_back(argument);
    }
  }
  return options;
}

Platform::Platform(Options wanted)
    : options(completed(std::move(wanted))),
      content(options.content),
      screen(std::make_unique<Screen>(options)),
      loop(options.headless ? Clock::Kind::Simulated : Clock::Kind::Real) {
  if (mainPlatform) throw std::logic_error("There is a platform already");
  mainPlatform = this;
  keepPicturesApart();
  runtime::LogUnhandledExceptions();
  RegisterPlatform();
  subscriptions = {loop.OnInput.Listen([this] { readInput(); }), loop.OnDraw.Listen([this] { draw(); })};
}

Platform::~Platform() {
  // Destroys all scenes before anything else, because their objects may still use the platform.
  loop.End();
  mainPlatform = nullptr;
}

Platform* Platform::Find() { return mainPlatform; }

Platform& Platform::Main() {
  if (!mainPlatform) throw std::logic_error("The platform is used before there is any");
  return *mainPlatform;
}

Window& Platform::MainWindow() { return *screen; }

void Platform::Run() {
  const std::int64_t first = loop.Time().FrameCount();
  loop.RunUntil([&] { return quit || (options.frames && loop.Time().FrameCount() - first >= options.frames); });
  if (!options.picture.empty()) screen->SavePicture(options.picture);
}

void Platform::Quit() {
  QuitRequest request;
  OnQuitting.Raise(request);
  if (!request.refused) quit = true;
}

void Platform::RunScript() {
  loop.RunUntil([this] { return script.Ended(); });
  loop.RunFrame();
}

void Platform::readInput() {
  screen->ApplySize();
  input.NextFrame();
  if (!options.headless) readDevices();
  script.Play(input);
  if (!multiTouch && !input.touches.empty()) {
    const auto came = [](const InputState::Touch& touch) { return touch.phase == TouchPhase::Began; };
    input.touches.erase(std::remove_if(input.touches.begin() + 1, input.touches.end(), came), input.touches.end());
  }
  if (touchesDriveMouse) driveMouse();
}

void Platform::readDevices() {
  // Takes all events out of SDL's queue at once. SDL would delete typed text that is still in the queue when the focus
  // goes from one text field to the next.
  std::vector<SDL_Event>& events = screen->events;
  for (SDL_Event event; SDL_PollEvent(&event);) events.push_back(event);
  // Tab and Return may select another control, and the user means the next keys for that control. So all events after
  // Tab or Return wait for the next frame, when the control is selected.
  const auto leadsOn = [this] { return input.keys.Pressed(Key::Tab) || input.keys.Pressed(Key::Return); };
  // A click must be handled at the place where it was made. So if the pointer moves or leaves the window right after a
  // click, the movement waits for the next frame.
  const auto movesOn = [this](const SDL_Event& event) {
    const bool hasClicked = (input.mouseButtons.pressed | input.mouseButtons.released).any();
    const bool hasTouched = std::ranges::count(input.touches, TouchPhase::Began, &InputState::Touch::phase) > 0;
    // Two quick taps have the same finger ID, and a frame can hold only one tap of each finger. So the second tap waits
    // for the next frame.
    const auto hasLeft = [](const InputState::Touch& touch) { return touch.brief || touch.phase == TouchPhase::Ended; };
    const bool tapsAgain = event.type == SDL_FINGERDOWN && std::ranges::any_of(input.touches, hasLeft);
    const bool leaves = event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_LEAVE;
    const bool moves = event.type == SDL_MOUSEMOTION || leaves;
    return tapsAgain || (moves && hasClicked) || (event.type == SDL_FINGERMOTION && hasTouched);
  };
  auto next = events.begin();
  for (; next != events.end() && !leadsOn() && !movesOn(*next); ++next) {
    const SDL_Event& event = *next;
    screen->HandleEvent(event);
    TakeInput(event, *screen, input);
    switch (event.type) {
      case SDL_QUIT:
        Quit();
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) OnFocus.Raise(true);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) OnFocus.Raise(false);
        break;
      case SDL_APP_WILLENTERBACKGROUND:
        OnPause.Raise(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        OnPause.Raise(false);
        break;
      case SDL_APP_LOWMEMORY:
        OnLowMemory.Raise();
        break;
      default:
        break;
    }
  }
  events.erase(events.begin(), next);
}

void Platform::driveMouse() {
  using Button = InputState::MouseButton;
  const InputState::Touch* finger = input.FirstFinger();
  const bool touches = finger && finger->phase != TouchPhase::Ended;
  if (finger) {
    input.mouseMovement += mouseIsFinger ? finger->position - input.mouse : vec2(0);
    input.mouse = finger->position;
  }
  if (touches != mouseIsFinger)
    touches ? input.mouseButtons.Press(Button::Left) : input.mouseButtons.Release(Button::Left);
  mouseIsFinger = touches;
}

void Platform::draw() {
  for (Canvas* canvas : Listed<Canvas>::All())
    if (!canvas->Destroyed() && canvas->Object().ActiveInHierarchy()) canvas->Fit();
  OnLayout.Raise();
  screen->Draw();
  // This unloads unused content only every few minutes. Some of it is needed again and again, for example in battles,
  // and shouldn't have to be read from its file each time.
  if (loop.Time().FrameCount() % framesBetweenCleanups == 0) content.UnloadUnused();
}

}  // namespace platform
