/*
 * Drives an action log inside a real scroll view and compares what its rows, scrollbar and
 * indicator show. The fixture builds the view and wires its parts into the log by hand, because
 * the log takes them from public fields. Stored entries come in through Initialize or from a
 * playmat's LogHolder attributes, later ones through AddLogs. Rows exist while the log is
 * expanded, so a test hands over entries, toggles it open, lets frames run and then reads the
 * labels.
 */
#include "client/match/log/action_log.h"

#include "client/ui/client_ui_test.h"
#include "engine/tc_attributes.h"

namespace client::match {
namespace {

// The text replaces "[n]" with the index, so a row's label reads as its log index and Rows() can
// be compared as a list of numbers.
SerializedGameLog entry(int index) {
  GameLog log("[n]", TextVariables("[n]", index));
  log.SetAttribute(TCAttributes::LogIndex, index);
  return {log.SerializeAttributes()};
}

std::vector<SerializedGameLog> entries(int count) {
  std::vector<SerializedGameLog> all;
  for (int index = 0; index < count; ++index) all.push_back(entry(index));
  return all;
}

struct Playmat final : Component, IPlaymatProvider {
  bool Initialized() const override { return arrived; }
  std::vector<const IHasAttributes*> PlaymatChildrenNamed(std::string_view name) const override {
    // Repeats a pointer to the one holder, so raising holders to 2 imitates two entities of that
    // name without a second set of attributes.
    return std::vector<const IHasAttributes*>(name == "LogHolder" ? holders : 0, &holder);
  }

  bool arrived = false;
  int holders = 1;
  MutableAttributes holder;
};

struct PlainActionLog final : AttributeActionLog {};

// In a view that holds three rows.
class ActionLogTest : public ClientUiTest {
 protected:
  ActionLogTest() {
    RegisterMatch();
    SceneObject& view = AddTemplate("ui/scroll_view", {100, 100, 400, 240});
    log = &view.Add<PlainActionLog>();
    log->entryTemplate = Content::Main().Load<Template>("ui/action_log_entry");
    log->logContainer = &view.FindBelow<LayoutGroup>()->Object();
    log->scrollbar = view.FindBelow<ScrollBar>();
    log->logsAvailableIndicator = &view.CreateChild("Older");
    // The log does not watch the wheel itself here; without this relay no scrolling would reach
    // HandleDragOrScroll and no older rows would load.
    wheeling = view.Add<DragOrScrollRelay>().OnDragOrScroll.Listen([this] { log->HandleDragOrScroll(); });
  }

  void Open(int stored) {
    log->Initialize(entries(stored));
    Toggle();
  }
  void Toggle() {
    log->Event_ToggleExpanded();
    RunFrames(5);
  }
  void Wheel(float notches) {
    // The pointer must be over the view before the wheel turns. Positive notches lead up to older
    // entries, negative ones back down.
    Script().Move({300, 200}).Wheel({0, notches}).Wait(2);
    Play();
  }
  std::string Rows() const {
    std::string rows;
    for (const Label* row : log->logContainer->FindAllBelow<Label>(Inactive::Include)) rows += row->Text() + ' ';
    return rows;
  }
  bool Indicates() const { return log->logsAvailableIndicator->ActiveSelf(); }

  AttributeActionLog* log;
  Subscription wheeling;
};

TEST_F(ActionLogTest, OpensWithTheNewestAndLoadsOlderOnesAtTheTop) {
  Open(12);
  EXPECT_EQ(Rows(), "7 8 9 10 11 ");
  EXPECT_NEAR(log->scrollbar->Value(), 0, 0.01);
  EXPECT_FALSE(Indicates());

  // Reaching the top only lights the indicator. It takes one more notch there to load, which
  // brings three older rows, 4 to 6.
  Wheel(10);
  EXPECT_EQ(Rows(), "7 8 9 10 11 ");
  EXPECT_TRUE(Indicates());
  Wheel(1);
  EXPECT_EQ(Rows(), "4 5 6 7 8 9 10 11 ");
  EXPECT_FALSE(Indicates()) << "what was read stays where it was, below the older ones";
  Wheel(-1);
  EXPECT_EQ(Rows(), "4 5 6 7 8 9 10 11 ");

  // Four entries are left and a load brings three, so two loads are needed, each after a turn that
  // reaches the top.
  for (int turn = 0; turn < 4; ++turn) Wheel(10);
  EXPECT_EQ(Rows(), "0 1 2 3 4 5 6 7 8 9 10 11 ");
  EXPECT_FALSE(Indicates());
}

TEST_F(ActionLogTest, OlderOnesComeAboveWhatIsDragged) {
  Open(12);
  Wheel(10);
  const auto place = [&] {
    const std::vector<Label*> rows = log->logContainer->FindAllBelow<Label>();
    return TransformOf((*std::ranges::find(rows, "7", &Label::Text))->Object()).Position().y;
  };
  const float before = place();
  using Button = InputState::MouseButton;
  Script().Move({300, 250}).Do([](InputState& state) { state.mouseButtons.Press(Button::Left); });
  for (const float y : {230, 220, 210}) Script().Move({300, y}).Wait(2);
  Play();
  EXPECT_EQ(Rows(), "4 5 6 7 8 9 10 11 ");
  // The row ends 20 away from its old place, the distance dragged from 230 to 210, although three
  // rows were put in above it during the drag.
  EXPECT_NEAR(place(), before - 20, 1);
}

TEST_F(ActionLogTest, FollowsNewEntriesUnlessThePersonHasScrolledUp) {
  Open(2);
  EXPECT_FALSE(Indicates());
  const auto add = [&](int index) {
    log->AddLogs({entry(index)});
    log->Event_ScrollToBottom();
    RunFrames(5);
  };
  for (int index = 2; index < 7; ++index) add(index);
  EXPECT_EQ(Rows(), "0 1 2 3 4 5 6 ");
  EXPECT_NEAR(log->scrollbar->Value(), 0, 0.01);
  Wheel(10);
  // The add also asks to scroll to the bottom, yet the bar must stay at 1, the top, since the
  // wheel moved it there.
  add(7);
  EXPECT_NEAR(log->scrollbar->Value(), 1, 0.01);
}

TEST_F(ActionLogTest, KeepsEntriesWhileClosedAndHasNoRows) {
  Open(6);
  Toggle();
  log->AddLogs({entry(6)});
  EXPECT_FALSE(log->Object().ActiveSelf());
  EXPECT_EQ(Rows(), "");
  Toggle();
  EXPECT_EQ(Rows(), "2 3 4 5 6 ");
}

TEST_F(ActionLogTest, EntriesThatComeTwiceShowOnceAndBlockNoHistory) {
  Open(8);
  log->AddLogs({entry(5), entry(6), entry(7)});
  EXPECT_EQ(Rows(), "3 4 5 6 7 ");
  EXPECT_THAT(TakeComplaints(),
              ElementsAre("Recieved duplicate log entry: 5, skipping instantiation", HasSubstr("6"), HasSubstr("7")));
  // The repeated entries must not shift the point from which history goes on: the next load still
  // brings 0, 1 and 2.
  Wheel(10);
  Wheel(1);
  EXPECT_EQ(Rows(), "0 1 2 3 4 5 6 7 ");
}

TEST_F(ActionLogTest, ClosingItDuringALoadDoesNotEndLoadingForGood) {
  Open(8);
  Wheel(10);
  // Starts a load by hand and closes the log with no frame between, so the load is cut off before
  // it can finish.
  log->HandleDragOrScroll();
  Toggle();
  Toggle();
  Wheel(10);
  Wheel(1);
  EXPECT_EQ(Rows(), "0 1 2 3 4 5 6 7 ");
}

TEST_F(ActionLogTest, ReadsWhatTheMatchHasStoredOnceItIsThere) {
  RunFrames(2);
  auto& playmat = AddService<Playmat>();
  playmat.holder.SetAttribute(TCAttributes::GameLogs, entries(3));
  RunFrames(2);
  EXPECT_FALSE(log->Initialized());
  playmat.arrived = true;
  RunFrames(2);
  EXPECT_TRUE(log->Initialized());
  Toggle();
  EXPECT_EQ(Rows(), "0 1 2 ");
}

TEST_F(ActionLogTest, TwoLogHoldersAreToldOnce) {
  auto& playmat = AddService<Playmat>();
  playmat.arrived = true;
  playmat.holders = 2;
  // Several frames pass with the same two holders, yet exactly one complaint is expected.
  RunFrames(3);
  EXPECT_FALSE(log->Initialized());
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("2 entities named LogHolder")));
}

}  // namespace
}  // namespace client::match
