/*
 * Edits a list of four named commands through the sequence builder and compares the joined names
 * with the expected order. Steps b and d are of the type Marked, which is what the matching calls
 * look for. The builder changes in place, so each expectation starts from the result of the one
 * before.
 */
#include "framework/match/messages/sequence_builder.h"

#include <gmock/gmock.h>

#include "foundation/commands/noop.h"

namespace framework::match {
namespace {

struct Step : Noop {
  explicit Step(std::string name) : name(std::move(name)) {}
  const std::string name;
};
struct Marked final : Step {
  using Step::Step;
};

CommandPtr Make(std::string name) { return std::make_shared<Step>(std::move(name)); }

std::string NamesOf(const SequenceBuilder& builder) {
  std::string names;
  for (const CommandPtr& command : builder.Steps()) names += dynamic_cast<const Step&>(*command).name;
  return names;
}

struct SequenceBuilderTest : testing::Test {
  // The made command is a plain Step named sign plus name, so it never matches Is<Marked> itself.
  SequenceBuilder::Maker Beside(const std::string& sign) {
    return [sign](const CommandPtr& command) { return Make(sign + dynamic_cast<const Step&>(*command).name); };
  }
  // Changes only the marked ones.
  const SequenceBuilder::Maker star = [](const CommandPtr& command) {
    return Is<Marked>(command) ? Make("*") : command;
  };
  SequenceBuilder builder{{Make("a"), std::make_shared<Marked>("b"), Make("c"), std::make_shared<Marked>("d")}};
};

TEST_F(SequenceBuilderTest, AddsAroundWhatMatches) {
  EXPECT_EQ(NamesOf(builder.Prepend(Make("<")).Append(Make(">"))), "<abcd>");
  // Only b, the first match, gets a neighbour: "(b" goes in before it, and d is left alone.
  EXPECT_EQ(NamesOf(builder.BookendFirst(Is<Marked>, Beside("("), {})), "<a(bbcd>");
  EXPECT_EQ(NamesOf(builder.BookendAll(Is<Marked>, {}, Beside(")"))), "<a(bb)bcd)d>");
  EXPECT_EQ(builder.All<Marked>().size(), 2u);  // those that the builder was made with
}

TEST_F(SequenceBuilderTest, PutsOthersInTheirPlace) {
  // The copies are taken before any wrapping, so that all three calls start from abcd.
  SequenceBuilder last = builder, all = builder;
  EXPECT_EQ(NamesOf(builder.WrapFirst(star)), "a*cd");
  EXPECT_EQ(NamesOf(last.WrapLast(star)), "abc*");
  EXPECT_EQ(NamesOf(all.WrapAll(star)), "a*c*");
  // The key is false for the stars, and false sorts before true. Equal keys keep their order, so a
  // stays before c.
  EXPECT_EQ(
      NamesOf(all.SortBy([](const CommandPtr& command) { return dynamic_cast<const Step&>(*command).name != "*"; })),
      "**ac");
  EXPECT_EQ(NamesOf(all.WrapEverything([](SequenceBuilder::Commands steps) { return steps.back(); })), "c");
}

}  // namespace
}  // namespace framework::match
