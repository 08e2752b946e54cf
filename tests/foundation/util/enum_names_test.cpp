/*
 * Checks the macros that give enums their names, and the EnumUtil functions that go from names and
 * numbers to members and back. The sample enums contain the awkward cases: a negative number, two
 * members with one number, gaps, and flags that combine others. Parse, FromInt and GetName throw
 * for what they don't find, while the Try functions return nullopt.
 */
#include "foundation/util/enum_names.h"

#include <gmock/gmock.h>

namespace elsewhere {

// The numbers are Rabbit 0, Fox 1, Mouse 10, Bird 11, Invalid -1 and Any 1, so Any equals Fox.
VORN_ENUM(Suits, Rabbit, Fox, Mouse = 10, Bird, Invalid = -1, Any = 1);
VORN_FLAGS(Buttons, None = 0, Left = 1 << 0, Right = 1 << 1, Middle = 1 << 2, Sides = Left | Right);

struct Outer {
  enum class Kind { Plain, Fancy = 5 };
};
// Names an enum that is declared elsewhere, here inside a class, where the macro can't declare it
// itself.
VORN_ENUM_NAMES(Outer::Kind, Plain, Fancy);

enum class Unnamed { One };

}  // namespace elsewhere

namespace foundation {
namespace {

using elsewhere::Buttons;
using elsewhere::Outer;
using elsewhere::Suits;
using testing::ElementsAre;
using testing::ThrowsMessage;

static_assert(!NamedEnum<elsewhere::Unnamed> && !NamedEnum<int>);
static_assert(EnumUtil::TryParse<Suits>("Bird") == Suits::Bird);

// Taken as unsigned, -1 is the greatest number, so Invalid comes last. Fox and Any share a number
// and keep the order of their declaration.
TEST(EnumNames, MembersAscendByUnsignedNumber) {
  EXPECT_THAT(EnumNames<Suits>.names, ElementsAre("Rabbit", "Fox", "Any", "Mouse", "Bird", "Invalid"));
  EXPECT_THAT(EnumNames<Suits>.values,
              ElementsAre(Suits::Rabbit, Suits::Fox, Suits::Any, Suits::Mouse, Suits::Bird, Suits::Invalid));
  EXPECT_THAT(EnumNames<Outer::Kind>.names, ElementsAre("Plain", "Fancy"));
}

TEST(EnumUtil, FindsMembersByNameAndNumber) {
  // Names must match exactly: neither another case nor a trailing space is accepted.
  EXPECT_EQ(EnumUtil::TryParse<Suits>("fox"), std::nullopt);
  EXPECT_EQ(EnumUtil::TryParse<Suits>(""), std::nullopt);
  EXPECT_EQ(EnumUtil::Parse<Suits>("Invalid"), Suits::Invalid);
  EXPECT_THAT([] { EnumUtil::Parse<Suits>("Fox "); },
              ThrowsMessage<std::invalid_argument>("Could not parse to enum value: Fox "));

  EXPECT_EQ(EnumUtil::TryFromInt<Suits>(11), Suits::Bird);
  EXPECT_EQ(EnumUtil::TryFromInt<Suits>(2), std::nullopt);
  EXPECT_EQ(EnumUtil::FromInt<Outer::Kind>(5), Outer::Kind::Fancy);
  EXPECT_THAT([] { EnumUtil::FromInt<Suits>(2); },
              ThrowsMessage<std::invalid_argument>("Value does not exist for int: 2"));
}

TEST(EnumUtil, NamesValues) {
  EXPECT_EQ(EnumUtil::GetName(Suits::Any), "Fox") << "of equal members the first gives the name";
  EXPECT_EQ(EnumUtil::GetName(Outer::Kind::Fancy), "Fancy");
  EXPECT_THAT([] { EnumUtil::GetName(Suits(3)); },
              ThrowsMessage<std::logic_error>("Invalid enum value 3 for type Suits"));
  // Unlike GetName, ToString falls back to the number if there is no name.
  EXPECT_EQ(EnumUtil::ToString(Suits(3)), "3");
}

TEST(EnumUtil, JoinsFlags) {
  EXPECT_EQ(EnumUtil::ToString(Buttons::None), "None");
  EXPECT_EQ(EnumUtil::ToString(Buttons::Left | Buttons::Middle), "Left, Middle");
  EXPECT_EQ(EnumUtil::ToString(Buttons::Left | Buttons::Right), "Sides");
  // Middle and Sides make 4 + 3 = 7. Sides covers Left and Right, so these aren't named again, and
  // the names ascend by number.
  EXPECT_EQ(EnumUtil::ToString(Buttons::Middle | Buttons::Sides), "Sides, Middle");
  // No member has the bit 64, so the whole sum 1 + 64 is shown as a number instead of a partial
  // list of names.
  EXPECT_EQ(EnumUtil::ToString(Buttons::Left | Buttons(64)), "65");
}

}  // namespace
}  // namespace foundation
