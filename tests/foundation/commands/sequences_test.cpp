/*
 * Checks the way from single messages to running commands. SequenceParser folds messages between a
 * start and a stop into a tree, SequenceCommandFactory turns such a tree into commands, and a
 * serial sequence steps through its children. The fixture feeds the parser through `take`, and
 * `shape` writes a finished tree as text, so that a whole nesting can be compared at once. The
 * test factory and its number commands record what was asked and run, which makes the order
 * visible.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/sequences/sequence_command_factory.h"
#include "foundation/commands/sequences/sequence_parser.h"
#include "foundation/messages/match_state.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace foundation {
namespace {

using testing::ElementsAre;

constexpr SequenceID a{"00000000-0000-0000-0000-00000000000a"};
constexpr SequenceID b{"00000000-0000-0000-0000-00000000000b"};

std::shared_ptr<IGameMessage> start(SequenceID id, std::string name) {
  auto message = std::make_shared<StartSequence>();
  message->sequenceID = id;
  message->name = std::move(name);
  return message;
}

std::shared_ptr<IGameMessage> stop(SequenceID id) {
  auto message = std::make_shared<StopSequence>();
  message->sequenceID = id;
  return message;
}

// Returns a message that can be recognized by its number.
std::shared_ptr<IGameMessage> plain(int number) {
  // An EntityMoved serves as a mere carrier here: its position holds the number that `shape` and
  // the test factory read back.
  auto message = std::make_shared<EntityMoved>();
  message->positionInParent = number;
  return message;
}

// Writes a sequence as "name[...]", and a plain message as its number.
std::string shape(const SequenceElement& element) {
  if (!element.IsSequence()) {
    // The cast to a reference throws std::bad_cast for a message of another class, so a wrong
    // element can't pass as a number.
    return std::to_string(dynamic_cast<EntityMoved&>(*element.AsMessage()).positionInParent);
  }
  std::vector<std::string> inner;
  for (const SequenceElement& child : element.AsSequence().elements) inner.push_back(shape(child));
  return element.AsSequence().name + "[" + JoinString(inner, " ") + "]";
}

class SequencesTest : public testing::Test {
 protected:
  // Refused messages are logged as warnings, which would clutter the output of the tests. The
  // destructor turns the output on again for the tests that follow.
  SequencesTest() { SetLogToStderr(false); }
  ~SequencesTest() override { SetLogToStderr(true); }

  // `id` is the sequence that the envelope names, which may differ from the identifier inside the
  // message: `take(a, start(b, "B"))` opens B from within A. The result tells whether the parser
  // accepted the message.
  bool take(SequenceID id, std::shared_ptr<IGameMessage> message) {
    return parser.Enqueue(SequenceMessage(id, std::move(message))).Succeeded();
  }

  // A[1 B[2] 3]
  SequenceElement nested() {
    take(a, start(a, "A"));
    take(a, plain(1));
    take(a, start(b, "B"));
    take(b, plain(2));
    take(b, stop(b));
    take(a, plain(3));
    take(a, stop(a));
    return parser.Dequeue();
  }

  SequenceParser parser;
};

TEST_F(SequencesTest, MessagesFoldIntoSequences) {
  EXPECT_TRUE(take(a, start(a, "A")));
  EXPECT_TRUE(take(a, plain(1)));
  EXPECT_TRUE(take(a, start(b, "B")));
  // An envelope with the empty identifier or with none belongs to the innermost open sequence. B
  // is open at this point, so 2 and 3 end up in it.
  EXPECT_TRUE(take(SequenceID::Empty, plain(2)));
  EXPECT_TRUE(take(SequenceID(), plain(3)));
  EXPECT_TRUE(take(b, stop(b)));
  EXPECT_TRUE(take(a, plain(4)));
  // Closing B finishes no element, because B is a part of A. The count rises when the outermost
  // sequence stops.
  EXPECT_EQ(parser.Count(), 0);
  EXPECT_TRUE(take(a, stop(a)));
  // Outside of any sequence a message stands by itself.
  EXPECT_TRUE(take(SequenceID::Empty, plain(5)));
  ASSERT_EQ(parser.Count(), 2);
  EXPECT_EQ(shape(parser.Dequeue()), "A[1 B[2 3] 4]");
  EXPECT_EQ(shape(parser.Dequeue()), "5");
  EXPECT_THROW(parser.Dequeue(), std::out_of_range);
}

// Without a limit, some ten thousand nested levels would exhaust the stack.
TEST_F(SequencesTest, NestingHasAnEnd) {
  for (int level = 0; level < 100; ++level) ASSERT_TRUE(take(a, start(a, "A")));
  // The level beyond a hundred is refused without being opened, so exactly a hundred stops close
  // everything and leave one element.
  EXPECT_FALSE(take(a, start(a, "A")));
  for (int level = 0; level < 100; ++level) ASSERT_TRUE(take(a, stop(a)));
  EXPECT_EQ(parser.Count(), 1);
}

TEST_F(SequencesTest, WhatDoesNotFitChangesNothing) {
  std::vector<std::string> warnings;
  auto listening = ListenToLog([&](const LogEntry& entry) {
    if (entry.Kind == LogKind::Warning) warnings.push_back(entry.Text);
  });
  EXPECT_FALSE(take(a, stop(a)));
  take(a, start(a, "A"));
  take(a, start(b, "B"));
  // B is the innermost open sequence, so neither a message for A nor the stop of A fits before B
  // has been stopped.
  EXPECT_FALSE(take(a, plain(1)));
  EXPECT_FALSE(take(a, stop(a)));
  const ErrorInfo error = parser.Enqueue(SequenceMessage(a, plain(2)));
  EXPECT_EQ(error.Code, 3000020);
  EXPECT_TRUE(error.Exception);
  // One warning for each refusal: the stop with nothing open, the number 1, the early stop of A,
  // and the number 2.
  EXPECT_EQ(warnings.size(), 4);

  EXPECT_TRUE(take(b, stop(b)));
  EXPECT_TRUE(take(a, stop(a)));
  EXPECT_EQ(shape(parser.Dequeue()), "A[B[]]");
}

TEST_F(SequencesTest, TheEmptyIdentifierNamesASequenceOfItsOwn) {
  // The start carries the empty identifier, which is a value, unlike a default SequenceID. A stop
  // without an identifier therefore doesn't match, and the sequence stays open for the stop that
  // does.
  take(SequenceID(), start(SequenceID::Empty, "A"));
  EXPECT_FALSE(take(SequenceID(), stop(SequenceID())));
  EXPECT_TRUE(take(SequenceID(), stop(SequenceID::Empty)));
}

// Adds its number to `log` at each of its steps.
class NumberCommand : public Command {
 public:
  NumberCommand(int number, std::vector<int>& log) : number(number), log(log) {}
  std::string ToString() const override { return std::to_string(number); }

 protected:
  Steps<Wait> execute() override {
    // The number is logged once before the wait and once after it. A command that has begun shows
    // one entry, a completed one two.
    log.push_back(number);
    co_yield NextFrame{};
    log.push_back(number);
  }

 private:
  int number;
  // Held by reference, so the vector must outlive the command.
  std::vector<int>& log;
};

struct NamedSequence : SerialSequence {
  using SerialSequence::SerialSequence;
  std::string ToString() const override { return name; }
};

struct Factory : ISequenceToCommandFactory, IMessageToCommandFactory {
  std::vector<std::string> known;
  std::vector<std::string> asked;
  std::vector<int> log;

  std::shared_ptr<SequenceCommand> Create(SequenceID id, const std::string& name,
                                          const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                          const std::vector<CommandPtr>& sequence, bool isRoot) override {
    asked.push_back(name + (isRoot ? " root" : ""));
    // Null tells the caller that there is no command for this name. The check in `known` lets a
    // test choose which names have one.
    return std::ranges::count(known, name) ? Generic(id, name, attributes, sequence) : nullptr;
  }
  std::shared_ptr<SequenceCommand> Generic(SequenceID id, const std::string& name,
                                           const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                           const std::vector<CommandPtr>& sequence) override {
    auto command = std::make_shared<NamedSequence>(id, name, sequence);
    command->SetAttributes(attributes);
    return command;
  }
  CommandPtr Create(const ObjectPtr& message) override {
    return std::make_shared<NumberCommand>(dynamic_cast<EntityMoved&>(*message).positionInParent, log);
  }
};

TEST_F(SequencesTest, SequencesWithoutACommandCollapse) {
  auto factory = std::make_shared<Factory>();
  SequenceCommandFactory commands(factory, factory);
  const SequenceElement element = nested();
  // Each call builds the commands anew from the same element, so a change to `known` between two
  // calls takes effect.
  auto tree = [&] { return std::dynamic_pointer_cast<SequenceCommand>(commands.GetCommand(element))->LogMessage(); };
  EXPECT_EQ(tree(), "A\n  1\n  2\n  3\n");
  // Children are built before the sequence around them. B has no command, so its 2 moves up into
  // A, while the root is kept even though its name is unknown.
  EXPECT_THAT(factory->asked, ElementsAre("B", "A root"));
  factory->known = {"B"};
  EXPECT_EQ(tree(), "A\n  1\n  B\n    2\n  3\n");

  auto single = std::dynamic_pointer_cast<SequenceCommand>(commands.GetCommand(plain(4)));
  // A message outside of any sequence is wrapped, so the caller gets a sequence command in this
  // case as well.
  EXPECT_EQ(single->LogMessage(), "Generic\n  4\n");
  EXPECT_EQ(single->id, SequenceID::Empty);
}

TEST_F(SequencesTest, ASerialSequenceRunsOneChildAfterAnother) {
  std::vector<int> log;
  std::vector<CommandPtr> children;
  for (int number : {1, 2, 3}) children.push_back(std::make_shared<NumberCommand>(number, log));
  while (children[1]->Step()) continue;
  // Child 2 has already run to its end. Its entries are dropped, so that the log shows just what
  // the sequence itself causes.
  log.clear();

  NamedSequence sequence(a, "A", children);
  EXPECT_TRUE(sequence.Step());
  EXPECT_THAT(log, ElementsAre(1));
  EXPECT_TRUE(sequence.Step());
  // The second step finishes 1, passes over the completed 2 and starts 3 at once, without spending
  // a step in between.
  EXPECT_THAT(log, ElementsAre(1, 1, 3));
  // The last child ends in this step, and the sequence reports its end in the same step. An empty
  // sequence, as below, ends in its first.
  EXPECT_FALSE(sequence.Step());
  EXPECT_TRUE(sequence.Completed());
  EXPECT_FALSE(NamedSequence(b, "B", {}).Step());
}

TEST_F(SequencesTest, ASequenceShowsItsAttributes) {
  NamedSequence sequence(a, "A", {});
  EXPECT_FALSE(sequence.HasAttribute(CoreAttributes::PlayerTurnTimer));
  auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(CoreAttributes::PlayerTurnTimer, 45);
  sequence.SetAttributes(attributes);
  EXPECT_EQ(sequence.GetAttributeValue(CoreAttributes::PlayerTurnTimer, 0), 45);
  // Null takes the attributes away, and asking for one afterwards is still allowed.
  sequence.SetAttributes(nullptr);
  EXPECT_FALSE(sequence.HasAttribute(CoreAttributes::PlayerTurnTimer));
}

}  // namespace
}  // namespace foundation
