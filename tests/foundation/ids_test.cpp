/*
 * Checks the reading, comparing and making of identifiers. Guid covers the text forms, and the
 * typed identifiers on top of it add the kinds, the difference between none and empty, and random
 * creation.
 */
#include <gtest/gtest.h>

#include "foundation/ids/typed_id.h"
#include "runtime/entropy.h"

namespace foundation {
namespace {

constexpr std::string_view plain = "2cd1a4d4-0b03-4e58-9a7f-1c2d3e4f5a6b";

TEST(Guid, ReadsEveryCommonForm) {
  for (const char* text : {"2CD1A4D4-0B03-4E58-9A7F-1C2D3E4F5A6B", "2cd1a4d40b034e589a7f1c2d3e4f5a6b",
                           "{2cd1a4d4-0b03-4e58-9a7f-1c2d3e4f5a6b}", "(2cd1a4d4-0b03-4e58-9a7f-1c2d3e4f5a6b)",
                           "{0x2cd1a4d4,0xb03,0x4e58,{0x9a,0x7f,0x1c,0x2d,0x3e,0x4f,0x5a,0x6b}}"}) {
    EXPECT_EQ(Guid(text).ToString(), plain) << text;
  }
  // In order: nothing, too short, brackets that don't match, a digit that isn't hexadecimal,
  // hyphens in the wrong places at the right total length, and a hexadecimal form that breaks off.
  for (const char* text :
       {"", "2cd1a4d4", "{2cd1a4d4-0b03-4e58-9a7f-1c2d3e4f5a6b)", "2cd1a4d4-0b03-4e58-9a7f-1c2d3e4f5a6g",
        "2cd1a4d40b03-4e58-9a7f-1c2d3e4f5a6b-", "{0x2cd1a4d4,0xb03}"}) {
    EXPECT_THROW(Guid{text}, std::invalid_argument) << text;
  }
}

TEST(TypedID, ComparesByValueAcrossKinds) {
  const AccountID upperCase("2CD1A4D4-0B03-4E58-9A7F-1C2D3E4F5A6B");
  EXPECT_EQ(upperCase, EntityID(plain));
  EXPECT_TRUE((upperCase <=> EntityID(plain)) == 0);
  EXPECT_EQ(upperCase.ToString(), plain);
  // Identifiers of different kinds can be equal, so their hashes must agree too.
  EXPECT_EQ(std::hash<AccountID>()(upperCase), std::hash<EntityID>()(EntityID(plain)));
  // The upper half is compared without a sign. As a signed number, f0000000... would be negative
  // and come first.
  EXPECT_LT(EntityID("7fffffff-0000-0000-0000-000000000000"), EntityID("f0000000-0000-0000-0000-000000000000"));
}

TEST(TypedID, NoneIsNoValueAndEmptyIsOne) {
  EXPECT_EQ(EntityID(), AccountID());
  EXPECT_NE(EntityID(), EntityID::Empty);
  EXPECT_LT(EntityID(), EntityID::Empty);
  EXPECT_EQ(EntityID::Empty, EntityID("00000000-0000-0000-0000-000000000000"));
}

TEST(TypedID, NeitherNoneNorEmptyNamesAnything) {
  EXPECT_FALSE(EntityID());
  EXPECT_FALSE(EntityID::Empty);
  EXPECT_TRUE(EntityID(Guid(0, 1)));
}

TEST(TypedID, NewOnesDifferAndCanBeRepeated) {
  entropy::Fix(1);
  EntityID first = EntityID::New();
  EXPECT_NE(first, EntityID::New());
  // Fixing the same seed starts the random sequence over, so the first identifier comes again.
  entropy::Fix(1);
  EXPECT_EQ(first, EntityID::New());
  // Character 14 follows eight digits, a hyphen, four digits and another hyphen. It is the version
  // digit, 4 for random identifiers.
  EXPECT_EQ(first.ToString()[14], '4');
}

}  // namespace
}  // namespace foundation
