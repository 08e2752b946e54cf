/*
 * Plays scripted mouse, touch, keyboard and gamepad input through an app and checks what its input
 * state showed frame by frame. The fixture copies the input whenever OnAnimation fires; a test
 * queues a script, runs it and compares one value per recorded frame. Reading the recording
 * through Each also empties it, so a test with several questions about one run keeps a copy and
 * puts it back in between. The last test stands apart and checks how command-line options are
 * parsed.
 */
#include "platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using Button = InputState::MouseButton;

// What each frame of a script showed.
class InputTest : public PlatformTest {
 protected:
  InputTest() {
    Start();
    listening = app->MainLoop().OnAnimation.Listen([this] { frames.push_back(app->Input()); });
  }
  template <class Value>
  auto Each(Value value) {
    // `frames[0]` is not evaluated inside decltype, so an empty recording is fine and gives an
    // empty list.
    std::vector<decltype(value(frames[0]))> all;
    for (const InputState& frame : frames) all.push_back(value(frame));
    frames.clear();
    return all;
  }

  std::vector<InputState> frames;
  Subscription listening;
};

TEST_F(InputTest, AScriptPlaysTheMouse) {
  app->Script().Drag({10, 20}, {30, 40}, 2);
  app->RunScript();
  const auto frames = this->frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Pressed(Button::Left); }),
              ElementsAre(false, true, false, false, false, false));
  this->frames = frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Held(Button::Left); }),
              ElementsAre(false, true, true, true, false, false));
  this->frames = frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Released(Button::Left); }),
              ElementsAre(false, false, false, false, true, false));
  this->frames = frames;
  // 10 to reach the start, nothing during the press, then the 20 from x = 10 to x = 30 in two
  // steps of 10.
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseMovement.x; }), ElementsAre(10, 0, 10, 10, 0, 0));
}

TEST_F(InputTest, AFingerIsAlsoTheMouse) {
  app->Script().Swipe({10, 10}, {20, 10}, 1);
  app->RunScript();
  const auto frames = this->frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.touches.empty() ? -1 : int(input.touches[0].phase); }),
              ElementsAre(int(TouchPhase::Began), int(TouchPhase::Moved), int(TouchPhase::Ended), -1));
  this->frames = frames;
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Held(Button::Left); }),
              ElementsAre(true, true, false, false));
  EXPECT_TRUE(frames[2].mouseButtons.Released(Button::Left));
  EXPECT_EQ(frames[1].mouse, vec2(20, 10));

  app->touchesDriveMouse = false;
  app->Script().Tap({50, 50});
  app->RunScript();
  // The last Each emptied the recording, so these three frames belong to the tap alone.
  EXPECT_THAT(Each([](const InputState& input) { return input.mouseButtons.Any(); }), ElementsAre(false, false, false));
}

TEST_F(InputTest, TypingAndKeysArriveOneAfterAnother) {
  app->Script().Type("añ").Stroke(Key::Return).Press(GamepadButton::South);
  app->RunScript();
  const auto frames = this->frames;
  // One character comes per frame, and "ñ" stays whole although it is two bytes in UTF-8. Return
  // follows in frame 2 and the gamepad in frame 4.
  EXPECT_THAT(Each([](const InputState& input) { return input.typed; }), ElementsAre("a", "ñ", "", "", "", "", ""));
  EXPECT_TRUE(frames[2].keys.Pressed(Key::Return));
  EXPECT_THAT(frames[2].strokes, ElementsAre(Key::Return));
  EXPECT_FALSE(frames[3].keys.Held(Key::Return));
  EXPECT_TRUE(frames[4].gamepads.at(0).buttons.Pressed(GamepadButton::South));
}

TEST(OptionsTest, ComeFromTheCommandLine) {
  const char* line[] = {"vorn", "--headless", "--size=640x360", "--frames=3", "game.json"};
  const Options options = Options::FromCommandLine(5, line);
  EXPECT_TRUE(options.headless);
  EXPECT_EQ(options.size, ivec2(640, 360));
  EXPECT_EQ(options.frames, 3);
  EXPECT_THAT(options.arguments, ElementsAre("game.json"));
  // A missing height, letters for numbers, a negative count and an empty value.
  for (const char* wrong : {"--size=640", "--size=axb", "--frames=-1", "--frames="}) {
    const char* line[] = {"vorn", wrong};
    EXPECT_THROW(Options::FromCommandLine(2, line), std::invalid_argument) << wrong;
  }
}

}  // namespace
}  // namespace platform
