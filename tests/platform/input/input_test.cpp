/*
 * Plays scripted steps and raw SDL events and compares what the input shows frame by frame.
 * InputTest starts a platform and keeps a copy of the input from each animation step: a test
 * queues steps on Script(), calls RunScript() and goes through the copies with Each(). Where a
 * single event matters, it is handed to TakeInput() directly. BindingsTest reads the same input
 * through named bindings, and the last test parses a command line.
 */
#include <SDL.h>

#include "platform/input/input_bindings.h"
#include "platform/platform_test.h"
#include "platform/window/devices.h"
#include "platform/window/screen.h"

namespace platform {
namespace {

using testing::ElementsAre;
using Button = InputState::MouseButton;

// Records the input that each frame of a script showed.
class InputTest : public PlatformTest {
 protected:
  InputTest() {
    Start();
    listening = app->MainLoop().OnAnimation.Listen([this] { frames.push_back(app->Input()); });
  }
  // Collects one value per recorded frame and then empties the record, so the next script starts
  // afresh. A test that asks several questions about one run copies `frames` first and puts the
  // copy back before each further call.
  template <class Value>
  auto Each(Value value) {
    std::vector<decltype(value(frames[0]))> all;
    for (const InputState& frame : frames) all.push_back(value(frame));
    frames.clear();
    return all;
  }

  std::vector<InputState> frames;
  Subscription listening;
};

TEST_F(InputTest, AScriptPlaysTheMouse) {
  // Six frames come of it: move there, press, two steps, release, and one at rest. The mouse goes
  // from 0 to 10 and then (30 - 10) / 2 = 10 further in each step.
  app->Script().Drag({10, 20}, {30, 40}, 2);
  app->RunScript();
  const auto frames = this->frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Pressed(Button::Left); }),
              ElementsAre(false, true, false, false, false, false));
  this->frames = frames;
  // The frame of the press already counts as held, and that of the release no longer does.
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Held(Button::Left); }),
              ElementsAre(false, true, true, true, false, false));
  this->frames = frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Released(Button::Left); }),
              ElementsAre(false, false, false, false, true, false));
  this->frames = frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseMovement.x; }), ElementsAre(10, 0, 10, 10, 0, 0));
}

TEST_F(InputTest, AFingerIsAlsoTheMouse) {
  app->Script().Swipe({10, 10}, {20, 10}, 1);
  app->RunScript();
  const auto frames = this->frames;
  // -1 stands for a frame without a finger, as in the last one.
  EXPECT_THAT(Each([](const InputState& input) { return input.touches.empty() ? -1 : int(input.touches[0].phase); }),
              ElementsAre(int(TouchPhase::Began), int(TouchPhase::Moved), int(TouchPhase::Ended), -1));
  this->frames = frames;
  // The button follows the finger: it goes down with Began and is released in the frame that shows
  // Ended.
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Held(Button::Left); }),
              ElementsAre(true, true, false, false));
  EXPECT_TRUE(frames[2].mouseButtons.Released(Button::Left));
  EXPECT_EQ(frames[1].mouse, vec2(20, 10));

  // With the link cut, the three frames of a tap leave every mouse button alone.
  app->touchesDriveMouse = false;
  app->Script().Tap({50, 50});
  app->RunScript();
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Any(); }), ElementsAre(false, false, false));
}

TEST_F(InputTest, AMouseThatLeavesTheWindowIsOutsideUnlessItDrags) {
  auto& window = static_cast<Screen&>(app->MainWindow());
  const auto isInsideAfterLeaving = [&](bool drags) {
    InputState input;
    // The mouse rests at x 0, on the very edge, which still counts as inside.
    TakeInput({.motion = {.type = SDL_MOUSEMOTION, .x = 0, .y = 50}}, window, input);
    // A held button marks a drag, which keeps its last place when the mouse leaves. Otherwise the
    // mouse is moved out of the window, so that nothing stays under it.
    if (drags) input.mouseButtons.Press(Button::Left);
    TakeInput({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}}, window, input);
    return Rect{0, 0, 1e4f, 1e4f}.Contains(input.mouse);
  };
  EXPECT_FALSE(isInsideAfterLeaving(false));
  EXPECT_TRUE(isInsideAfterLeaving(true));
}

TEST_F(InputTest, TypingAndKeysArriveOneAfterAnother) {
  app->Script().Type("añ").Stroke(Key::Return).Press(GamepadButton::South);
  app->RunScript();
  const auto frames = this->frames;
  // Text comes one character per frame, not one byte: the second letter takes two bytes in UTF-8.
  // Return and the gamepad button then take two frames each, down and up, before the last one at
  // rest.
  EXPECT_THAT(Each([](const InputState& input) { return input.typed; }), ElementsAre("a", "ñ", "", "", "", "", ""));
  EXPECT_TRUE(frames[2].keys.Pressed(Key::Return));
  EXPECT_THAT(frames[2].strokes, ElementsAre(testing::Field(&InputState::Stroke::key, Key::Return)));
  EXPECT_FALSE(frames[3].keys.Held(Key::Return));
  EXPECT_TRUE(frames[4].gamepads.at(0).buttons.Pressed(GamepadButton::South));
}

TEST_F(InputTest, WithoutMultiTouchOnlyTheFirstFingerCounts) {
  app->multiTouch = false;
  // Each finger gets a step of its own, so the first is already down when the second arrives and
  // is dropped.
  for (const int finger : {0, 1}) app->Script().Do([finger](InputState& input) { input.touches.push_back({finger}); });
  app->RunScript();
  ASSERT_EQ(app->Input().touches.size(), 1u);
  EXPECT_EQ(app->Input().touches[0].fingerID, 0);
}

TEST_F(InputTest, WhoeverIsCalledAwayLetsGo) {
  auto& window = static_cast<Screen&>(app->MainWindow());
  InputState input;
  TakeInput({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 1}}, window, input);
  EXPECT_EQ(input.touches.size(), 1u);
  // Losing the focus ends all touches, since their end may never be reported.
  TakeInput({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}}, window, input);
  EXPECT_EQ(input.touches.size(), 0u);
  // The finger may still be lifted later. It is unknown by then, and the event has to pass without
  // trouble.
  TakeInput({.tfinger = {.type = SDL_FINGERUP, .fingerId = 1}}, window, input);
}

TEST_F(InputTest, ATapBetweenTwoFramesBeginsAndEnds) {
  app->Script().Do([&](InputState& input) {
    // Both events arrive within one step. The end has to wait for the next frame, or no frame
    // would show that the finger had begun.
    for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP})
      TakeInput({.tfinger = {.type = type, .x = 0.25f, .y = 0.25f}}, static_cast<Screen&>(app->MainWindow()), input);
  });
  app->Script().Wait();
  app->RunScript();
  // SDL gives places as shares of the window, counted from the top: 0.25 of 200 by 100 is 50 from
  // the left and 25 from the top, which is 75 from the bottom.
  EXPECT_EQ(frames[0].touches.at(0).position, vec2(50, 75));
  EXPECT_THAT(Each([](const InputState& input) { return input.touches.empty() ? -1 : int(input.touches[0].phase); }),
              ElementsAre(int(TouchPhase::Began), int(TouchPhase::Ended), -1));
}

TEST_F(InputTest, ShortcutsGoByThePlaceOfALetterThatIsNotLatin) {
  // This letter sits on the key that is C on a Latin keyboard. Its key code matches no Latin
  // letter, so only the scan code can tell which shortcut is meant.
  constexpr SDL_Keycode cyrillicS = 0x441;
  app->Script().Do([&](InputState& input) {
    const SDL_Keysym pressed{.scancode = SDL_SCANCODE_C, .sym = cyrillicS};
    TakeInput({.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = pressed}},
              static_cast<Screen&>(app->MainWindow()), input);
  });
  app->RunScript();
  EXPECT_TRUE(frames[0].keys.Pressed(Key::C));
}

TEST_F(InputTest, AFingerOnATouchPadIsNotTheMouse) {
  app->Script().Do([](InputState& input) {
    // This finger stays down for the whole script without pressing a button or moving the mouse.
    // The tap that follows must still drive the mouse, as if it were the first touch.
    input.touches.push_back({.fingerID = 0, .position = {5, 5}, .type = TouchType::Indirect});
  });
  app->Script().Tap({50, 40}, 1);
  app->RunScript();
  EXPECT_EQ(app->Input().mouse, vec2(50, 40));
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Any(); }),
              ElementsAre(false, true, false, false));
}

class BindingsTest : public PlatformTest {};

TEST_F(BindingsTest, NamesStandForAllTheirDevices) {
  // Written before the platform starts and the bindings are fetched.
  Write("ui/input.json", R"({
    "Fire": {"keys": ["Space"], "gamepad": ["South"], "mouse": true},
    "Side": {"keys": ["D"], "negative": {"keys": ["A"]}, "axis": "LeftX"}})");
  InputScript& script = Start().Script();
  const auto bindings = InputBindings::Main();
  // A reference, so it shows the current frame each time play() asks.
  const InputState& input = app->Input();
  // Runs the script, and returns a letter for each of its frames.
  const auto play = [&](const char* name) {
    std::string frames;
    while (!script.Ended()) {
      RunFrame();
      // The order of the questions matters: a button that was just pressed is also held, so
      // Pressed() has to be asked first.
      frames += bindings->Pressed(input, name)    ? 'v'
                : bindings->Held(input, name)     ? '-'
                : bindings->Released(input, name) ? '^'
                                                  : '.';
    }
    return frames;
  };
  script.Hold(Key::Space, 3).Press(GamepadButton::South).Click({1, 1}).Click({1, 1}, Button::Right).Stroke(Key::A);
  // Space held for three frames gives v--^ and the gamepad v^. The left click adds a frame for
  // moving, so .v^ follows. The right click and the A key aren't bound to this name and leave five
  // dots.
  EXPECT_EQ(play("Fire"), "v--^v^.v^.....");
  script.Stroke(Key::A).Stroke(Key::D);
  // The negative key counts as a press of the name just like the positive one.
  EXPECT_EQ(play("Side"), "v^v^");

  std::vector<float> values;
  script.Stroke(Key::A).Tilt(GamepadAxis::LeftX, 0.5f).Tilt(GamepadAxis::LeftX, 0.1f).Tilt(GamepadAxis::LeftY, 1);
  while (!script.Ended()) RunFrame(), values.push_back(bindings->Axis(input, "Side"));
  // Each step takes two frames, the second back at rest. A gives -1, a tilt of 0.5 passes
  // unchanged, one of 0.1 is too small to count, and the other axis isn't bound.
  EXPECT_THAT(values, ElementsAre(-1, 0, 0.5f, 0, 0, 0, 0, 0));

  script.Stroke(Key::Space);
  // An unknown name is never pressed, and it is complained about once, although each frame asks
  // for it several times.
  EXPECT_EQ(play("Jump"), "..");
  EXPECT_THAT(complaints, ElementsAre(testing::HasSubstr("\"Jump\"")));
}

TEST(OptionsTest, ComeFromTheCommandLine) {
  // The first word is the program itself and is skipped. What doesn't begin with dashes is kept as
  // an argument.
  const char* line[] = {"vorn", "--headless", "--size=640x360", "--frames=3", "game.json"};
  const Options options = Options::FromCommandLine(5, line);
  EXPECT_TRUE(options.headless);
  EXPECT_EQ(options.size, ivec2(640, 360));
  EXPECT_EQ(options.frames, 3);
  EXPECT_THAT(options.arguments, ElementsAre("game.json"));
  // A size without a height, a size that isn't a number, a negative count and an empty one must
  // all be refused.
  for (const char* wrong : {"--size=640", "--size=axb", "--frames=-1", "--frames="}) {
    const char* line[] = {"vorn", wrong};
    EXPECT_THROW(Options::FromCommandLine(2, line), std::invalid_argument) << wrong;
  }
}

}  // namespace
}  // namespace platform
