/*
 * Checks how the platform and its window pass on quitting, resizing, links and input. Tests about
 * SDL input use its dummy video driver, put events into a queue by hand and then look at
 * app->Input() frame by frame. Much of this concerns events that arrive together but must be
 * spread over several frames, so that no click, tap or text is lost or misplaced. The others start
 * the platform through the fixture or from a command line.
 */
#include <SDL.h>

#include <cmath>
#include <cstdlib>
#include <cstring>

#include "platform/device/device.h"
#include "platform/platform_test.h"
#include "platform/window/screen.h"

namespace platform {
namespace {

using testing::ElementsAre;

class AppTest : public PlatformTest {};

TEST_F(AppTest, AListenerCanPutQuittingOff) {
  Loop& loop = Start().MainLoop();
  bool saved = false;
  const Subscription asking = app->OnQuitting.Listen([&](Platform::QuitRequest& request) {
    if (saved) return;
    // The first request is refused and a later one arranged. `saved` is set before the second
    // Quit, so this listener then lets it pass and Run can return.
    request.refused = true;
    loop.After(2, [&] { saved = true, app->Quit(); });
  });
  app->Quit();
  app->Run();
  EXPECT_TRUE(saved);
}

TEST_F(AppTest, AnotherSizeComesBetweenFramesAndIsToldBeforeAndAfter) {
  Window& window = Start({200, 100}).MainWindow();
  std::vector<int> widths;
  const auto note = [&] { widths.push_back(window.Size().x); };
  const Subscription listening[] = {window.OnResizing.Listen(note), window.OnResized.Listen(note)};
  window.Resize({300, 150}, true);
  // Resize only notes the wish; the size stays until the next frame. The same `note` then reads
  // 200 before the change and 300 after it.
  EXPECT_EQ(window.Size(), ivec2(200, 100));
  RunFrame();
  EXPECT_THAT(widths, ElementsAre(200, 300));
  EXPECT_TRUE(window.FullScreen());
  EXPECT_EQ(window.SafeArea(), (Rect{0, 0, 300, 150}));
}

TEST_F(AppTest, AWindowIsNoLargerThanItsScreen) {
  // SDL reads this variable when its video starts, so it has to be set before the Platform is
  // made.
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);  // a screen of 1024 by 768
  app = std::make_unique<Platform>(Options{.size = {1920, 1080}, .content = folder});
  EXPECT_EQ(app->MainWindow().Size(), ivec2(1024, 768));
  // Width and height are limited separately: 1000 fits and stays, 4000 becomes 768.
  app->MainWindow().Resize({1000, 4000}, false);
  RunFrame();
  RunFrame();
  EXPECT_EQ(app->MainWindow().Size(), ivec2(1000, 768));
}

TEST_F(AppTest, ALinkOnTheCommandLineIsFollowed) {
  const char* line[] = {"vorn", "--headless", "--link=vorn://play?x=1"};
  // The number must match the entries of `line`, the program's name included.
  app = std::make_unique<Platform>(Options::FromCommandLine(3, line));
  Device device({.home = folder});
  std::vector<std::string> links;
  const Subscription listening = device.OnLink.Listen([&](const std::string& link) { links.push_back(link); });
  // The link is told in a frame and not while the Device is made, so a listener added afterwards
  // still hears of it.
  RunFrame();
  EXPECT_THAT(links, ElementsAre("vorn://play?x=1"));
}

TEST_F(AppTest, ComponentsCanUseThePlatformToTheirEnd) {
  struct Tidy final : Component {
    // Asks Platform::Main() and not `app`, because reset() empties the unique_ptr before it
    // deletes the object. Objects therefore have to go while Main() still works.
    void onDestroy() override { Platform::Main().touchesDriveMouse = true; }
  };
  Start();
  Create("Tidy").Add<Tidy>();
  app.reset();
  EXPECT_THAT(complaints, testing::IsEmpty());
}

// After a long frame, all of this input arrives at once. Without the wait, a password would go into the field for the
// name.
TEST_F(AppTest, WhatIsTypedAfterTabWaitsForTheNextFrame) {
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .content = folder});
  RunFrame();
  // Added to the window's own queue, because SDL 3 takes no text that is pushed.
  std::vector<SDL_Event>& events = static_cast<Screen&>(app->MainWindow()).events;
  const auto type = [&](const char* text) {
    SDL_Event typed{.text = {.type = SDL_TEXTINPUT}};
    // SDL's text event has room for 32 bytes with the closing zero, so texts given to `type` must
    // be short.
    std::strcpy(typed.text.text, text);
    events.push_back(typed);
  };
  type("ada");
  SDL_Event tab{.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = {.sym = SDLK_TAB}}};
  events.push_back(tab);
  type("secret");
  // This second Tab goes into SDL's queue and not the window's. After one frame it must be gone
  // from there, even though "secret" is still waiting.
  SDL_PushEvent(&tab);
  RunFrame();
  EXPECT_EQ(app->Input().typed, "ada");
  EXPECT_FALSE(SDL_HasEvent(SDL_KEYDOWN)) << "SDL forgets what it still has as the next field begins to be edited";
  RunFrame();
  EXPECT_EQ(app->Input().typed, "secret");
}

// Otherwise the click would go to whatever the mouse has reached since.
TEST_F(AppTest, AClickInASlowFrameCountsWhereItWasMade) {
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .content = folder});
  RunFrame();
  // A motion without a button, which may be merged with the next: 90 doesn't show up in a frame of
  // its own below.
  const auto move = [](int x) {
    SDL_Event moved{.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = 50}};
    SDL_PushEvent(&moved);
  };
  const auto click = [](int x) {
    for (const auto& [type, state] : {std::pair(SDL_MOUSEBUTTONDOWN, SDL_PRESSED), {SDL_MOUSEBUTTONUP, SDL_RELEASED}}) {
      SDL_Event button{
          .button = {.type = type, .button = SDL_BUTTON_LEFT, .state = static_cast<Uint8>(state), .x = x, .y = 50}};
      SDL_PushEvent(&button);
    }
  };
  move(20);
  click(20);
  move(90);
  move(150);
  click(150);
  // The pointer leaves after the second click, and the frame of that click must still report 150.
  SDL_Event covered{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}};
  SDL_PushEvent(&covered);
  for (const int x : {20, 150}) {
    RunFrame();
    EXPECT_EQ(app->Input().mouse.x, x);
    // Press and release both count, so one whole click in a frame makes 2 changes.
    EXPECT_EQ(app->Input().mouseButtons.Changes(InputState::MouseButton::Left), 2);
  }
}

TEST_F(AppTest, WhoGoesToAnotherWindowLetsGoOfWhatTheyHold) {
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .content = folder});
  RunFrame();
  SDL_Event pressed{
      .button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED, .x = 20, .y = 50}};
  SDL_PushEvent(&pressed);
  RunFrame();
  EXPECT_TRUE(app->Input().mouseButtons.Any());
  // No release follows the press, so losing the focus alone must let go of the button.
  SDL_Event left{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
  SDL_PushEvent(&left);
  RunFrame();
  EXPECT_FALSE(app->Input().mouseButtons.Any());
  EXPECT_EQ(app->Input().mouse, vec2(-1)) << "Over nothing that it could do there";
}

// Otherwise the desktop would never be locked while the program is minimized.
TEST_F(AppTest, TheScreenIsKeptAwakeOnlyWhileTheWindowHasTheFocus) {
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .content = folder});
  app->MainWindow().KeepAwake(true);
  EXPECT_FALSE(SDL_IsScreenSaverEnabled());
  for (const SDL_WindowEventID change : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_FOCUS_GAINED}) {
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(change)}};
    SDL_PushEvent(&event);
    RunFrame();
    // Keeping awake means that the screen saver is off. It must come back on when the focus is
    // lost and go off again when it returns, without another call of KeepAwake.
    EXPECT_EQ(SDL_IsScreenSaverEnabled(), change == SDL_WINDOWEVENT_FOCUS_LOST);
  }
}

TEST_F(AppTest, TwoTapsInASlowFrameAreTwo) {
  setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1);
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .content = folder});
  RunFrame();
  for (const int tap : {7, 8})
    for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      // SDL gives finger positions as parts of the window's size, so 0.7 and 0.8 of 200 become 140
      // and 160.
      SDL_Event event{.tfinger = {.type = type, .fingerId = tap, .x = 0.1f * static_cast<float>(tap), .y = 0.5f}};
      SDL_PushEvent(&event);
    }
  std::vector<float> places;
  for (int frame = 0; frame < 5; ++frame) {
    RunFrame();
    // All four events are waiting before the first of these frames, but the second finger must not
    // appear until the first one is gone.
    EXPECT_LE(app->Input().touches.size(), 1u);
    // Counts a touch by its beginning, so one that lasts several frames is noted once. Rounding
    // removes the error of the float multiplication.
    for (const InputState::Touch& touch : app->Input().touches)
      if (touch.phase == TouchPhase::Began) places.push_back(std::round(touch.position.x));
  }
  EXPECT_THAT(places, ElementsAre(140, 160));
}

}  // namespace
}  // namespace platform
