/*
 * Events are sent to a source and reach its listeners, and notes record who heard them and in
 * which order. A listener lasts as long as its subscription is held, so clearing or overwriting an
 * entry removes it, even in the middle of a dispatch. Bubbling events go on from a scene object to
 * its parents. The last two tests cover requests instead, which handlers answer in turn as
 * coroutines that may take several frames.
 */
#include "client/core/events/endorsement.h"
#include "client/core/events/event_bus.h"
#include "client/core/quiet_test.h"

namespace client::core {
namespace {

struct Pressed : KVLEvent {
  DESCRIBED(Pressed);
};
struct Clicked : BubbleEvent {
  DESCRIBED(Clicked);
};
DESCRIBE(Pressed, KVLEvent)
DESCRIBE(Clicked, BubbleEvent)

struct Sender {};

// The two senders are of the same type, so a test can show that listeners are told apart by object
// and not by class.
class EventsTest : public QuietTest {
 protected:
  EventsTest() { Start(); }
  std::vector<Subscription> held;
  Sender sender, other;
};

TEST_F(EventsTest, TheExactClassHearsFirstAndWithinItTheLatest) {
  held = {AddListener<Pressed>(sender, Note("A")), AddListener<Pressed>(sender, Note("B")),
          AddListener<KVLEvent>(sender, Note("base")), AddListener<Clicked>(sender, Note("other class")),
          AddListener<Pressed>(other, Note("other source"))};
  DispatchEvent(sender, Pressed());
  // B was added after A and is called before it. The listener for the base class comes last
  // although it was added later than both.
  EXPECT_THAT(TakeNotes(), ElementsAre("B", "A", "base"));

  held.clear();
  DispatchEvent(sender, Pressed());
  EXPECT_THAT(TakeNotes(), IsEmpty());
}

TEST_F(EventsTest, AListenerMayThrowDispatchAndChangeWhoListens) {
  held = {AddListener<Pressed>(sender, Note("last")), AddListener<Pressed>(sender, Note("removed")),
          AddListener<Pressed>(sender, [] { throw std::runtime_error("broken"); })};
  Subscription self = AddListener<Pressed>(sender, [&] {
    // The listener drops its own subscription and goes on using its captures, so the bus must keep
    // the function alive until it returns.
    self = held[1] = held[2] = nullptr;
    held.push_back(AddListener<Pressed>(sender, Note("new")));
    // The inner dispatch sees the changed listeners: it calls the new one, the one that throws and
    // the last.
    DispatchEvent(sender, Pressed());
    notes.push_back("back");
  });
  held.push_back(AddListener<Pressed>(sender, [] { throw std::runtime_error("first"); }));
  DispatchEvent(sender, Pressed());
  // The first two notes are from the inner dispatch. The outer one then resumes, skips the two
  // removed listeners, doesn't call the new one and ends with the last.
  EXPECT_THAT(TakeNotes(), ElementsAre("new", "last", "back", "last"));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("first"), HasSubstr("first")));
}

TEST_F(EventsTest, TheLastListenerMayLeaveWhileItIsCalled) {
  Subscription only = AddListener<Pressed>(sender, [&] {
    // Dropping the only subscription leaves the source without listeners while a dispatch for it
    // is still running.
    only = nullptr;
    notes.push_back("once");
  });
  DispatchEvent(sender, Pressed());
  DispatchEvent(sender, Pressed());
  EXPECT_THAT(notes, ElementsAre("once"));
}

// The later listener runs first and sends the same event on to the other source. During that call
// the event names the other source, and it must name the sender again before the earlier listener
// looks.
TEST_F(EventsTest, AnEventThatIsPassedOnHasItsOwnSourceAgainAfterwards) {
  held = {
      AddListener<Pressed>(sender, [&](Pressed& event) { notes.push_back(event.Source == sender ? "own" : "lost"); }),
      AddListener<Pressed>(sender, [&](std::shared_ptr<Pressed> event) { DispatchEvent(other, event); }),
      AddListener<Pressed>(other, [&](Pressed& event) { notes.push_back(event.Source == other ? "relay" : "?"); })};
  DispatchEvent(sender, Pressed());
  EXPECT_THAT(notes, ElementsAre("relay", "own"));
}

TEST_F(EventsTest, ABubbleClimbsUntilItIsStopped) {
  SceneObject& parent = Create("Parent");
  SceneObject& child = parent.CreateChild("Child");
  SceneObject& grandchild = child.CreateChild("Grandchild");
  // The grandchild has no listener of its own, and the climb starts there all the same.
  held = {AddListener<Clicked>(parent, Note("parent")), AddListener<Clicked>(child, Note("child")),
          AddListener<Pressed>(parent, Note("no bubble"))};
  DispatchEvent(grandchild, Clicked());
  // This event isn't a bubbling one, so the parent doesn't hear it.
  DispatchEvent(grandchild, Pressed());
  EXPECT_THAT(TakeNotes(), ElementsAre("child", "parent"));

  // This listener is the latest on the child and runs first, yet the child's other listener is
  // still called. Stopping keeps the event from the parent, not from the rest of the same object.
  held.push_back(AddListener<Clicked>(child, [](Clicked& event) { event.StopBubbling(); }));
  const auto event = std::make_shared<Clicked>();
  DispatchEvent(grandchild, event);
  EXPECT_THAT(TakeNotes(), ElementsAre("child"));
  // The source is the object the event had climbed to when it was stopped.
  EXPECT_EQ(event->Source.AsSceneObject(), &child);
  // A plain sender has no parents to climb to, so a bubbling event is refused.
  EXPECT_THROW(DispatchEvent(sender, Clicked()), std::invalid_argument);
}

TEST_F(EventsTest, HandlersHaveTheirSayInTurnUntilOneDenies) {
  auto& endorser = Create("Endorser").Add<SubscribableEndorser<Request>>();
  const auto request = std::make_shared<Request>();
  // Without handlers the request is settled at once and isn't denied.
  EXPECT_TRUE(endorser.Endorse(request).Ended());
  EXPECT_FALSE(request->Denied);

  bool deny = false;
  held.push_back(endorser.Subscribe([&](std::shared_ptr<Request> asked) -> Steps<Wait> {
    notes.push_back("slow");
    // The handler removes itself before it waits. It must still be resumed, with its captures
    // alive, or the denial would be lost.
    if (deny) held[0] = nullptr;
    co_yield NextFrame{};
    if (deny) asked->Deny();
  }));
  held.push_back(endorser.Subscribe([&](std::shared_ptr<Request>) -> Steps<Wait> {
    notes.push_back("second");
    co_return;
  }));
  // The first handler waits a frame, so the answer can't be there at once. The loop then runs
  // until it is, within a limit.
  const auto ask = [&] {
    const RoutineHandle asking = endorser.Endorse(request);
    EXPECT_FALSE(asking.Ended());
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return asking.Ended(); }, 1));
    return TakeNotes();
  };
  // Handlers are asked in the order they subscribed, the reverse of listeners on the bus.
  EXPECT_THAT(ask(), ElementsAre("slow", "second"));
  deny = true;
  // The denial ends the round, so the second handler isn't asked.
  EXPECT_THAT(ask(), ElementsAre("slow"));
  EXPECT_TRUE(request->Denied);
}

TEST_F(EventsTest, AQuestionThatIsCutOffDeniesTheRequestAndAFaultDoesNot) {
  auto& endorser = Create("Endorser").Add<SubscribableEndorser<Request>>();
  const auto ask = [&](bool fails) {
    // Assigning the list drops the handler of the previous call, so each request meets just one.
    held = {endorser.Subscribe([fails](std::shared_ptr<Request>) -> Steps<Wait> {
      if (fails) throw std::runtime_error("broken");
      co_yield RealSeconds{60};
    })};
    const auto request = std::make_shared<Request>();
    return std::pair(request, endorser.Endorse(request));
  };
  // A handler that throws is complained about and counts as having no objection.
  EXPECT_FALSE(ask(/*fails=*/true).first->Denied);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken")));

  const auto [request, asking] = ask(/*fails=*/false);
  EXPECT_FALSE(request->Denied);
  // The handler would wait for a minute. Destroying the endorser ends the wait now, and a question
  // left without an answer counts as denied.
  endorser.Object().DestroyNow();
  EXPECT_TRUE(asking.Ended());
  EXPECT_TRUE(request->Denied);
}

}  // namespace
}  // namespace client::core
