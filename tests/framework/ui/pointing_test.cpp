/*
 * Tests how presses and movements of the mouse turn into clicks, hover events and drags, and who
 * hears of them. The fixture puts two cards on a list, and Hear() writes each event into one
 * string as the object's name and the event's class. A test moves the pointer, presses buttons and
 * advances time, then takes the string and compares it. The order within the string matters too,
 * as a card hears of an event before the list around it.
 */
#include "client/core/screen/resolution.h"
#include "client/ui/input/cursor_manager.h"
#include "client/ui/navigation/client_input_test.h"
#include "framework/ui/pointing/drag_dispatcher.h"
#include "framework/ui/pointing/mouse_manager.h"
#include "platform/ui/image.h"
#include "runtime/object_path.h"

namespace framework::ui {
namespace {

// Two cards beside each other on a list, all on a canvas over the screen.
class PointingTest : public ClientInputTest {
 protected:
  PointingTest() {
    RegisterFrameworkUi();
    Lasting("framework/pointing");
    list = &Build(R"({
      "name": "List", "rect": {"at": [0, 0], "size": [1000, 600]},
      "children": [
        {"name": "One", "rect": {"at": [0, 0], "position": [100, 100], "size": [200, 200]}, "components": [
          {"type": "Image"}, {"type": "BoxCollider"}, {"type": "HandCursor"}]},
        {"name": "Two", "rect": {"at": [0, 0], "position": [400, 100], "size": [200, 200]}, "components": [
          {"type": "Image"}, {"type": "BoxCollider"}]}
      ]
    })");
    RunFrame();
  }

  template <class Event>
  void Hear(SceneObject& object) {
    // Listening for a base class such as MouseButtonEvent brings in all its kinds, and Class()
    // tells which one arrived. The listener refers to the object, which must therefore outlive the
    // subscription.
    listening.push_back(AddListener<Event>(object, [this, &object](KVLEvent& event) {
      heard += (heard.empty() ? "" : " ") + object.Name() + ":" + std::string(event.Class().name);
    }));
  }
  std::string TakeHeard() { return std::exchange(heard, ""); }
  // Moves the clock on in one jump with a single frame, however long the time is.
  void After(double seconds) {
    app->MainLoop().Time().Advance(seconds);
    RunFrame();
  }
  void MoveTo(vec2 place) {
    Script().Move(place);
    Play();
  }
  void SetButton(bool down, MouseButton button = MouseButton::Left) {
    Script().Do(
        [=](InputState& input) { down ? input.mouseButtons.Press(button) : input.mouseButtons.Release(button); });
    Play();
  }

  SceneObject* list;
  const vec2 one{200, 200}, two{500, 200};
  std::string heard;
  // Declared after the string, so the subscriptions end before the string that their listeners
  // write to is destroyed.
  std::vector<Subscription> listening;
};

TEST_F(PointingTest, TimeAndPlaceTellClicksFromDoubleClicks) {
  Hear<MouseButtonEvent>(*FindChild(*list, "One"));
  Hear<MouseButtonEvent>(*list);
  MoveTo(one);
  const struct {
    double pause, held;
    vec2 releasedAt;
    // The rows build on one another. The third press follows a double click and starts a new
    // count, so it is a plain click in spite of the short pause. The fifth is held too long and
    // the sixth is released over the other card, so both end as a mere MouseUpEvent.
    std::string expected;
  } presses[] = {
      {1, 0.1, one, "MouseClickEvent"},   {0.1, 0.1, one, "DoubleClickEvent"}, {0.1, 0.1, one, "MouseClickEvent"},
      {0.5, 0.1, one, "MouseClickEvent"}, {0.1, 0.6, one, "MouseUpEvent"},     {0.1, 0.1, two, "MouseUpEvent"},
  };
  for (const auto& [pause, held, releasedAt, expected] : presses) {
    MoveTo(one);
    After(pause);
    SetButton(true);
    After(held);
    MoveTo(releasedAt);
    SetButton(false);
    // Even when the release happens over card Two, it is card One that hears of it, because the
    // press began there.
    EXPECT_EQ(TakeHeard(), "One:MouseDownEvent List:MouseDownEvent One:" + expected + " List:" + expected)
        << pause << " " << held;
  }
}

TEST_F(PointingTest, EachObjectHearsOfTheMouseThatComesAndGoes) {
  for (SceneObject* object : {list, FindChild(*list, "One"), FindChild(*list, "Two")})
    Hear<MouseWithinChanged>(*object);
  MoveTo(one);
  EXPECT_EQ(TakeHeard(), "One:MouseEnteredEvent List:MouseEnteredEvent");
  EXPECT_EQ(MouseManager::MouseTarget(), FindChild(*list, "One"));
  MoveTo(two);
  // The pointer stays within the list, so the list is neither left nor entered and only learns
  // that another child is under the pointer.
  EXPECT_EQ(TakeHeard(), "One:MouseExitedEvent Two:MouseEnteredEvent List:MouseChildChanged");
  // What lies over it takes the pointer from it.
  Add("Shield", {0, 0, 1000, 600}).Add<Image>();
  // The pointer doesn't move here, so the new image has to be noticed in the course of ordinary
  // frames.
  RunFrames(2);
  EXPECT_EQ(TakeHeard(), "Two:MouseExitedEvent List:MouseExitedEvent");
}

TEST_F(PointingTest, APressDragsOnceItHasMovedFarEnough) {
  Hear<DragEvent>(*FindChild(*list, "One"));
  Hear<DragEvent>(*FindChild(*list, "Two"));
  Hear<DragEvent>(*list);
  // Read from the dispatcher, so that the test stays just below and just above the limit whatever
  // it is.
  const float slop = Finder::FindOrThrow<DragDispatcher>().DragSlop();
  MoveTo(one);
  EXPECT_EQ(CursorManager::Find().Current()->Name(), "Hand");
  SetButton(true, MouseButton::Right);
  MoveTo(one + vec2(slop - 1, 0));
  EXPECT_EQ(TakeHeard(), "");
  MoveTo(one + vec2(slop + 1, 0));
  EXPECT_EQ(TakeHeard(), "One:DragStartedEvent List:DragStartedEvent");
  EXPECT_EQ(CursorManager::Find().Current()->Name(), "Grip");

  // The list is already being dragged, but the other card isn't.
  MoveTo(two);
  SetButton(true);
  MoveTo(two + vec2(0, slop + 1));
  EXPECT_EQ(TakeHeard(), "Two:DragStartedEvent");
  // Each button has a drag of its own. Letting go of the right one ends what it started on card
  // One and the list, while the left one goes on dragging card Two.
  SetButton(false, MouseButton::Right);
  EXPECT_EQ(TakeHeard(), "One:DragEndedEvent List:DragEndedEvent");
  // The pointer is over card Two, which has no HandCursor, so no special cursor is left once the
  // grip is gone.
  EXPECT_FALSE(CursorManager::Find().Current());
  MoveTo(two);
  SetButton(false);
  EXPECT_EQ(TakeHeard(), "Two:DragEndedEvent");
}

}  // namespace
}  // namespace framework::ui
