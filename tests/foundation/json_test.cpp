/*
 * Checks that values survive the way to JSON text and back, and that bad text ends in an error
 * instead of a wrong value. The small classes at the top stand for the ways an object can be
 * written: in an envelope with name and value, with its class name as a hint among the members, or
 * plain. Their descriptions link members to keys, and registration lets a reader find a class by
 * its name. Further tests cover scalars, enums, moments, maps, limits on depth and length, and the
 * writer's layout.
 */
#include "foundation/json/json.h"

#include <gtest/gtest.h>

#include "foundation/json/date.h"
#include "foundation/json/sound_list.h"
#include "foundation/json/value.h"
#include "runtime/log_watch.h"

namespace foundation {

VORN_FLAGS(Taste, Sweet = 1, Sour = 2);

namespace {

VORN_ENUM(Fruit, Apple, Pear);

struct Notice : Object {
  int amount = 0;
  // Left out of the text while it has no value, as is an identifier that is none.
  std::optional<int> limit;
  EntityID entity;
  DESCRIBED(Notice);
};
struct LoudNotice : Notice {
  std::shared_ptr<Notice> inner;
  DESCRIBED(LoudNotice);
};
struct Unrelated : Object {
  int amount = 0;
  DESCRIBED(Unrelated);
};
struct Shape : Object {
  DESCRIBED(Shape);
};
struct Circle : Shape {
  double radius = 0;
  DESCRIBED(Circle);
};
struct Node : Object {
  // May point back to the node itself, which the writer has to notice.
  std::shared_ptr<Node> next;
  std::vector<std::shared_ptr<Shape>> shapes;
  OrderedMap<Fruit, int> fruits;
  DESCRIBED(Node);
};

// The kind given here also holds for derived classes: LoudNotice travels in an envelope like
// Notice, and Circle carries a hint like Shape. The key may differ from the member's name, as
// "source" does for `entity`.
DESCRIBE_AS(ClassKind::Message, Notice, void, MEMBER(amount, "amount"), MEMBER(limit, "limit"),
            MEMBER(entity, "source"))
DESCRIBE(LoudNotice, Notice, MEMBER(inner, "inner"))
DESCRIBE_AS(ClassKind::Message, Unrelated, void, MEMBER(amount, "amount"))
DESCRIBE_AS(ClassKind::Hinted, Shape, void)
DESCRIBE(Circle, Shape, MEMBER(radius, "radius"))
DESCRIBE(Node, void, MEMBER(next, "next"), MEMBER(shapes, "shapes"), MEMBER(fruits, "fruits"))

class JsonTest : public testing::Test {
 protected:
  // Node is missing because no test reads it by name; it is only written.
  static void SetUpTestSuite() { classes::Register<Notice, LoudNotice, Unrelated, Shape, Circle>(); }
};

constexpr EntityID someEntity{"2cd1a4d4-0000-0000-0000-0000000000ff"};

TEST_F(JsonTest, MessagesTravelInEnvelopesAtEveryDepth) {
  auto loud = std::make_shared<LoudNotice>();
  loud->inner = std::make_shared<Notice>();
  loud->inner->entity = someEntity;
  std::string text = JSON::ToJSON(loud);
  EXPECT_EQ(text, R"({"name":"LoudNotice","value":{"amount":0,"inner":{"name":"Notice","value":)"
                  R"({"amount":0,"source":"2cd1a4d4-0000-0000-0000-0000000000ff"}}}})");

  // The target is the base class, yet the name in the envelope decides which class is made.
  auto read = std::dynamic_pointer_cast<LoudNotice>(JSON::Deserialize<Notice>(text));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->inner->entity, someEntity);
  EXPECT_FALSE(read->limit);
}

TEST_F(JsonTest, AnObjectIsAMessageOnlyWhenItsEnvelopeFitsTheTarget) {
  // An object that names an unrelated or unknown class is read as a plain one, whose members the target doesn't have.
  EXPECT_EQ(JSON::Deserialize<Notice>(R"({"name":"Unrelated","value":{"amount":3}})")->amount, 0);
  EXPECT_EQ(JSON::Deserialize<Notice>(R"({"name":"Nobody","value":{"amount":3}})")->amount, 0);
  EXPECT_EQ(JSON::Deserialize<Notice>(R"({"amount":3,"unknown":[{"amount":4}]})")->amount, 3);
  // A player whose name is that of a message class is still read as a map.
  auto player = JSON::Parse<Value>(R"({"name":"Notice","level":2})");
  ASSERT_TRUE(player.As<Value::Map>());
  EXPECT_EQ(*player.As<Value::Map>()->at("level").As<int>(), 2);
  // With both a name and a value the object counts as an envelope, and the map becomes a Notice.
  EXPECT_TRUE(JSON::Parse<Value>(R"({"name":"Notice","value":{"amount":3}})").AsObject<Notice>());
}

TEST_F(JsonTest, HintedObjectsFindTheirClass) {
  auto circle = std::make_shared<Circle>();
  circle->radius = 0.5;
  std::string text = JSON::ToJSON(circle);
  // The hint comes after the members, so a reader can't expect to know the class from the first
  // key.
  EXPECT_EQ(text, R"({"radius":0.5,"name":"Circle"})");
  auto read = JSON::Deserialize<Shape>(text);
  ASSERT_TRUE(std::dynamic_pointer_cast<Circle>(read));
  EXPECT_EQ(std::static_pointer_cast<Circle>(read)->radius, 0.5);

  // A missing or unknown hint gives null instead of an error, since there is no class to make.
  EXPECT_FALSE(JSON::Deserialize<Shape>(R"({"radius":1})"));
  EXPECT_FALSE(JSON::Deserialize<Shape>(R"({"radius":1,"name":"Square"})"));
  // The class name in a nested object doesn't count.
  EXPECT_FALSE(JSON::Deserialize<Shape>(R"({"inner":{"name":"Circle"}})"));
}

TEST_F(JsonTest, ARingIsWrittenOnce) {
  auto node = std::make_shared<Node>();
  // The node now owns itself. It is written as null where it would appear inside itself, and the
  // ring is opened at the end of the test, because shared pointers in a ring never free their
  // objects.
  node->next = node;
  EXPECT_EQ(JSON::ToJSON(node), R"({"next":null,"shapes":[],"fruits":{}})");
  node->next = nullptr;
}

TEST_F(JsonTest, MapsKeepTheirOrderAndReadFromPairs) {
  using Numbers = OrderedMap<std::string, int>;
  Numbers map = JSON::Parse<Numbers>(R"({"z":1,"a":2,"m":3,"z":4})");
  // The second "z" replaces the value 1 with 4 but keeps the place of the first.
  EXPECT_EQ(JSON::ToJSON(map), R"({"z":4,"a":2,"m":3})");

  EXPECT_EQ(JSON::Parse<Numbers>(R"([["z",1],["a",2]])"), (Numbers{{"z", 1}, {"a", 2}}));
  // In a list of pairs a repeated key is an error, though an object may repeat one.
  EXPECT_THROW(JSON::Parse<Numbers>(R"([["z",1],["z",2]])"), JsonError);
  EXPECT_THROW(JSON::Parse<Numbers>(R"([["z",1,2]])"), JsonError);

  auto fruits = JSON::Parse<OrderedMap<Fruit, int>>(R"({"Pear":1,"Plum":2})");
  EXPECT_EQ(fruits.at(Fruit::Pear), 1);
  // An unknown name used as a key doesn't throw but is filed under -1. As a plain value, an
  // unknown name does throw.
  EXPECT_EQ(fruits.at(static_cast<Fruit>(-1)), 2);
  EXPECT_EQ(JSON::ToJSON(OrderedMap<EntityID, bool>{{someEntity, true}}),
            R"({"2cd1a4d4-0000-0000-0000-0000000000ff":true})");
}

TEST_F(JsonTest, ScalarsConvertWhereNothingIsLost) {
  EXPECT_EQ(JSON::Parse<int>("3.0"), 3);
  EXPECT_EQ(JSON::Parse<int>("\"3\""), 3);
  EXPECT_EQ(JSON::Parse<std::string>("3"), "3");
  // In order: a fraction, a number beyond 32 bits, trailing letters, a list, a truth value and no
  // text at all.
  for (const char* text : {"3.5", "4000000000", "\"3x\"", "[3]", "true", ""}) {
    EXPECT_THROW(JSON::Parse<int>(text), JsonError) << text;
  }
  EXPECT_EQ(*JSON::Parse<Value>("4000000000").As<std::int64_t>(), 4000000000);
  EXPECT_THROW(JSON::Parse<Fruit>("\"apple\""), JsonError);
  // Written with the digits that a float needs. Widened to double first, it would show as
  // 0.10000000149011612.
  EXPECT_EQ(JSON::ToJSON(0.1f), "0.1");
}

TEST_F(JsonTest, EveryNumberIsFinite) {
  // 1e300 is finite as a double but too large for a float, so the range of the target type counts.
  for (const char* text : {"\"nan\"", "\"inf\"", "\"-inf\"", "\"1e999\"", "1e999", "1e300"})
    EXPECT_THROW(JSON::Parse<float>(text), JsonError) << text;
  EXPECT_THROW(JSON::Parse<double>("\"nan\""), JsonError);
  EXPECT_THROW(JSON::Parse<Value>("1e999"), JsonError);
  EXPECT_EQ(JSON::Parse<float>("\"-3e38\""), -3e38f);
}

TEST_F(JsonTest, MomentsTravelInMilliseconds) {
  using Time = std::chrono::system_clock::time_point;
  using namespace std::chrono_literals;
  // 1000.9 milliseconds lose their fraction. The next line shows that the cut goes toward zero:
  // -0.5 becomes 0, not -1.
  EXPECT_EQ(JSON::ToJSON(Time(1s + 900us)), "1000");
  EXPECT_EQ(JSON::ToJSON(Time(-500us)), "0");
  EXPECT_EQ(JSON::Parse<Time>("-1500"), Time(-1500ms));
  // The count fits into 64 bits as milliseconds but overflows in the finer ticks of the clock.
  EXPECT_THROW(JSON::Parse<Time>("9223372036854775807"), JsonError);
}

TEST_F(JsonTest, ErrorsTellWhereTheyAre) {
  try {
    JSON::Parse<std::vector<int>>("[1,\n  x]");
    FAIL();
  } catch (const JsonError& error) {
    EXPECT_EQ(error.line, 2);
    // Lines and columns count from one: the x follows the line break and two spaces.
    EXPECT_EQ(error.column, 3);
  }
  int kept = 7;
  EXPECT_FALSE(JSON::TryDeserialize("[", kept));
  EXPECT_EQ(kept, 7);
}

TEST_F(JsonTest, HostileDepthAndLengthEndTheRead) {
  EXPECT_THROW(JSON::Parse<Value>(std::string(100000, '[')), JsonError);
  // These brackets are balanced, so it is the depth alone that ends the read. The text below is a
  // valid number after 65 MiB of blanks, refused for its length.
  EXPECT_THROW(JSON::Parse<Value>(std::string(300, '[') + std::string(300, ']')), JsonError);
  EXPECT_THROW(JSON::Parse<Value>(std::string(65 << 20, ' ') + '1'), JsonError);
}

TEST_F(JsonTest, AListOfFaultsIsGivenUpBeforeItTakesMinutes) {
  const runtime::LogWatch log;
  std::string faults;
  // Each empty list is a fault in a list of numbers. One fault is skipped and its neighbours are
  // kept, as the first list shows with 1 and 2.
  for (int count = 0; count < 300'000; ++count) faults += "[],";
  const auto lists = JSON::Parse<std::vector<SoundList<int>>>("[[1,[],2],[3," + faults + "4],[5]]");
  ASSERT_EQ(lists.size(), 3);
  EXPECT_EQ(lists[0], (std::vector{1, 2}));
  // The 4 behind the many faults is lost because the list was given up. The reader still finds its
  // end, so the next list is read as usual.
  EXPECT_EQ(lists[1], std::vector{3});
  EXPECT_EQ(lists[2], std::vector{5});
}

TEST_F(JsonTest, WhatIsNestedTooDeeplyIsNotWrittenEither) {
  Value value;
  // The parentheses make a list of one element, the former value. Braces would make a list of the
  // number 1 and that value.
  for (int depth = 0; depth < 300; ++depth) value = Value::List(1, std::move(value));
  EXPECT_THROW(JSON::ToJSON(value), std::length_error);
}

TEST_F(JsonTest, EveryValueOfAnEnumReadsAsItWasWritten) {
  // Bits without a name are written as a number in quotes, and so is a value without any bit.
  // Reading accepts that form, which is what makes the round trip complete.
  const std::vector<Taste> tastes{Taste::Sour, Taste::Sweet | Taste::Sour, Taste(0), Taste(8)};
  EXPECT_EQ(JSON::ToJSON(tastes), R"(["Sour","Sweet, Sour","0","8"])");
  EXPECT_EQ(JSON::Parse<std::vector<Taste>>(JSON::ToJSON(tastes)), tastes);
  EXPECT_EQ(JSON::Parse<Fruit>(JSON::ToJSON(Fruit(-1))), Fruit(-1));
  EXPECT_THROW(JSON::Parse<Taste>(R"("Sweet, Salty")"), JsonError);
  // Names joined by commas are accepted for flags alone.
  EXPECT_THROW(JSON::Parse<Fruit>(R"("Apple, Pear")"), JsonError);
}

TEST_F(JsonTest, TextsSurviveTheirEscapes) {
  std::string text = "\"quoted\" \\ \t\n\x01 \xC3\xA4";
  EXPECT_EQ(JSON::Parse<std::string>(JSON::ToJSON(text)), text);
  EXPECT_EQ(JSON::Parse<std::string>(R"("\u00e4\/")"), "\xC3\xA4/");
}

TEST(JsonWriter, IndentsWithTabs) {
  const OrderedMap<std::string, std::vector<int>> map{{"a", {1, 2}}, {"b", {}}};
  EXPECT_EQ(JSON::ToJSON(map, JsonWriter::Layout::Indented), "{\n\t\"a\": [\n\t\t1,\n\t\t2\n\t],\n\t\"b\": []\n}");
}

TEST(JsonWriter, WritersDoNotDisturbEachOther) {
  JsonWriter outer;
  outer.BeginArray();
  outer.Text("outer");
  // The outer writer is still open here. A buffer shared between the two would add its text to
  // this result, which is the 1000 letters and two quotes.
  EXPECT_EQ(JSON::ToJSON(std::string(1000, 'x')).size(), 1002);
  outer.Int(1);
  outer.EndArray();
  EXPECT_EQ(outer.Result(), R"(["outer",1])");
  EXPECT_EQ(JSON::ToJSON(1), "1");
}

// The percent sign of the input becomes %25 and its 21 stays. Replacing one character after
// another over the whole text could escape the percent signs just added.
TEST(URLEncode, EscapesEachCharacterOnce) { EXPECT_EQ(JSON::URLEncode("a%21? \"b\"!"), "a%2521%3F \"b\"%21"); }

}  // namespace
}  // namespace foundation
