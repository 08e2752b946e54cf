/*
 * Feeds mouse buttons, keys and touches to the input manager one frame at a time and compares the
 * resulting press events as a line of text. After moves the clock by a given time before its
 * frame, so a test can place a press right at the edge between click and long press. Hear appends
 * the events of a source to heard, and TakeHeard empties it, so each check sees only what came
 * since the last one.
 */
#include "client/core/screen/resolution.h"
#include "client/ui/input/click_dispatcher.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/input/multitouch.h"
#include "client/ui/navigation/client_input_test.h"
#include "platform/scene/collider.h"

namespace client::ui {
namespace {

// A piece on a table fills the screen.
class PressesTest : public ClientInputTest {
 protected:
  PressesTest() {
    Create("Camera").Add<Camera>();
    table = &Create("Table");
    piece = &table->CreateChild("Piece");
    piece->Add<BoxCollider>().size = {100, 100, 1};
    TransformOf(*piece).SetLocalPosition({0, 0, 10});
    RunFrame();
  }

  // Runs one frame, `seconds` after the last one.
  void After(double seconds, std::function<void(InputState&)> change = [](InputState&) {}) {
    Script().Do(std::move(change));
    app->MainLoop().Time().Advance(seconds);
    RunFrame();
  }
  void Finger(double seconds, int id, TouchPhase phase, vec2 place) {
    After(seconds, [=](InputState& input) {
      // Replaces the finger's earlier record, so that there is one touch for each id, and leaves
      // the other fingers as they were.
      std::erase_if(input.touches, [&](const auto& touch) { return touch.fingerID == id; });
      input.touches.push_back({id, place, vec2(0), phase});
    });
  }
  void Hear(const EventSource& source, std::string name = "") {
    listening.push_back(AddListener<PressEvent>(source, [this, name](PressEvent& event) {
      std::string kind(event.Class().name);
      // Cuts off the ending, so ClickedEvent becomes "Clicked", and clicks get their count:
      // "Clicked2" is the second in a row. The class name must end in Event, or other letters
      // would be lost.
      kind.resize(kind.size() - std::string_view("Event").size());
      const auto* click = dynamic_cast<ClickedEvent*>(&event);
      heard += (heard.empty() ? "" : " ") + name + kind + (click ? std::to_string(click->Consecutive) : "");
    }));
  }
  std::string TakeHeard() { return std::exchange(heard, ""); }

  SceneObject *table, *piece;
  std::string heard;
  std::vector<Subscription> listening;
};

TEST_F(PressesTest, NoClickIsLostHoweverQuickItIs) {
  Hear(InputManager::Find());
  // What the button does between two frames ("d" for down, "u" for up), and the events that follow.
  const std::pair<std::string, std::string> frames[] = {
      {"", ""},
      {"du", "PressStarted PressEnded"},
      {"d", "PressStarted"},
      {"", ""},
      {"ud", "PressEnded PressStarted"},
      {"udu", "PressEnded PressStarted PressEnded"},
      {"dud", "PressStarted PressEnded PressStarted"},
      {"u", "PressEnded"},
  };
  // The button stays as the last row left it: "d" leaves it down, so "ud" starts with a release
  // and ends with a new press. Beside the events, one press is open just when a button is down at
  // the end of the frame.
  for (const auto& [moves, expected] : frames) {
    After(0.01, [&](InputState& input) {
      for (const char move : moves)
        move == 'd' ? input.mouseButtons.Press(MouseButton::Left) : input.mouseButtons.Release(MouseButton::Left);
    });
    EXPECT_EQ(TakeHeard(), expected) << moves;
    EXPECT_EQ(InputManager::Find().Presses().size(), app->Input().mouseButtons.Any() ? 1u : 0u) << moves;
  }
}

TEST_F(PressesTest, TimeAndDistanceTellClicksFromLongPresses) {
  Hear(*piece);
  const float slop = 0.3f * ScreenResolution::DPI();
  const struct {
    double pause, held;
    float moved;
    const char* expected;
  } taps[] = {
      {1, 0.125, 0, "Down Clicked1"},
      {0.25, 0.125, 0, "Down Clicked2"},
      {0.26, 0.125, slop, "Down Clicked1"},
      {0.1, 0.125, slop + 1, "Down Up"},
      {0.1, 0.125, 0, "Down Clicked1"},
      {0.1, 0.25, 0, "Down Up"},
      {0.1, 0.3, 0, "Down LongPressStarted LongPressEnded Up"},
      {0.1, 0.3, slop + 1, "Down Up"},
  };
  // A pause of 0.25 still joins two clicks and 0.26 doesn't; a finger may stray by exactly the
  // slop. The fifth tap starts at 1 although its pause is short, since the one before it was no
  // click. Held for 0.25, a press is neither a click nor a long press.
  for (const auto& [pause, held, moved, expected] : taps) {
    Finger(pause, 0, TouchPhase::Began, {0, 300});
    Finger(held, 0, TouchPhase::Moved, {moved, 300});
    // Lifted without further time, so held is the whole length of the press.
    Finger(0, 0, TouchPhase::Ended, {moved, 300});
    EXPECT_EQ(TakeHeard(), expected) << pause << " " << held << " " << moved;
  }
}

TEST_F(PressesTest, AnObjectAndThoseAboveItFollowOneFinger) {
  Hear(*piece, "piece:");
  Hear(*table, "table:");
  Finger(0, 0, TouchPhase::Began, {500, 300});
  // The second finger lands and lifts while the first is down and leaves no trace in what is
  // heard.
  Finger(0, 1, TouchPhase::Began, {600, 300});
  Finger(0, 1, TouchPhase::Ended, {600, 300});
  Finger(0, 0, TouchPhase::Ended, {500, 300});
  EXPECT_EQ(TakeHeard(), "piece:Down table:Down piece:Clicked1 table:Clicked1");
}

TEST_F(PressesTest, OnAMacTheControlKeyTurnsTheButtonIntoTheRightOne) {
  Device::Main().facts.platform = PlatformKind::MacOS;
  const auto button = [] {
    const auto& presses = InputManager::Find().Presses();
    return presses.size() == 1 ? presses[0]->Button : std::nullopt;
  };
  After(0, [](InputState& input) { input.mouseButtons.Press(MouseButton::Left); });
  EXPECT_EQ(button(), MouseButton::Left);
  // Control goes down after the button, so the open press has to change its button while it lasts.
  After(0, [](InputState& input) { input.keys.Press(Key::LeftControl); });
  EXPECT_EQ(button(), MouseButton::Right);
  After(0, [](InputState& input) { input.mouseButtons.Release(MouseButton::Left); });
  EXPECT_EQ(button(), std::nullopt);
}

TEST_F(PressesTest, TheCursorIsThereWhileTheMouseIsInUse) {
  InputManager& input = InputManager::Find();
  EXPECT_FALSE(input.Cursor());
  Script().Move({500, 300});
  Play();
  EXPECT_TRUE(input.IsMouseOver(*table));
  Script().Tap({10, 10});
  Play();
  EXPECT_FALSE(input.Cursor());
}

TEST_F(PressesTest, APinchIsWhatTwoFingersDidSinceTheLastFrame) {
  const auto& pinch = Finder::FindOrThrow<PinchGesture>();
  Finger(0, 0, TouchPhase::Began, {100, 300});
  Finger(0, 1, TouchPhase::Began, {500, 300});
  EXPECT_EQ(pinch.Delta(), 0);
  Finger(0, 1, TouchPhase::Moved, {400, 300});
  // The fingers close in from 400 to 300, so the difference of squares is 70000, over 1360000 for
  // the squared diagonal of a 1000 by 600 screen: about 0.05, and positive for closing in.
  EXPECT_FLOAT_EQ(pinch.Delta(), (400.0f * 400 - 300 * 300) / (1000 * 1000 + 600 * 600));
  After(0);
  EXPECT_EQ(pinch.Delta(), 0);
  // A quarter turn to the left.
  const auto& turn = Finder::FindOrThrow<RotateGesture>();
  Finger(0, 1, TouchPhase::Moved, {100, 600});
  EXPECT_FLOAT_EQ(turn.Delta(), -90);
  EXPECT_EQ(GestureUtil::GetCenterPoint(pinch.TwoFingerGesture()), vec2(100, 450));
  Finger(0, 0, TouchPhase::Canceled, {100, 300});
  After(0);
  EXPECT_FALSE(pinch.TwoFingerGesture().Active());
}

}  // namespace
}  // namespace client::ui
