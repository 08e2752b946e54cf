/*
 * Checks the path of a text from a locale file to the screen. ParseLocaleText turns a file into
 * pairs of key and text, LocalizationLookup holds them, and L looks them up and fills numbered
 * placeholders. LocalizableText and its variant with variables carry a key through the game and as
 * JSON, and resolve it when shown. The fixture installs its lookup as the one that L uses for the
 * whole process, so each test of the fixture starts with the same few texts and removes the lookup
 * afterwards.
 */
#include <gtest/gtest.h>

#include "foundation/localization/locale_text.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "runtime/log.h"
#include "runtime/log_watch.h"

namespace foundation {
namespace {

class LocalizationTest : public testing::Test {
 protected:
  LocalizationTest() {
    // `lookup` is declared further down but has its initializer, so it exists before this body
    // runs.
    L::SetLocalizer(lookup);
    // "same" has a text equal to its key, "first" mixes a placeholder with doubled braces, and
    // "hostile" holds things that a formatting function might act on.
    lookup->SetPairs({{"button.yes", "Yes"},
                      {"cards", "[player] has [count] cards"},
                      {"fox", "the fox"},
                      {"nested", "[count] foxes"},
                      {"same", "same"},
                      {"first", "No. {0}, {{{1}}}"},
                      {"hostile", "{0:%n} {9} %s%n"}});
  }
  ~LocalizationTest() override { L::SetLocalizer(nullptr); }

  std::shared_ptr<LocalizationLookup> lookup = std::make_shared<LocalizationLookup>();
};

TEST(LocaleText, HasAKeyAndATextInEachLine) {
  LogWatch log;
  // Keys are trimmed and put in lower case, and texts are trimmed. Just the first equals sign
  // divides a line, so "1+1<br>=2" keeps its own. A line without one is reported and skipped,
  // while an empty text is valid.
  EXPECT_EQ(
      ParseLocaleText(" Button.Yes = Yes \r\n\r\nsum=1+1<br>=2\\n!\nstray\nnone="),
      (std::vector<std::pair<std::string, std::string>>{{"button.yes", "Yes"}, {"sum", "1+1\n=2\n!"}, {"none", ""}}));
  log.Expect(LogKind::Error, "Malformed loc entry: 'stray'");
}

TEST(LocaleText, IsReadAsAnyEditorSavesIt) {
  // A lone carriage return ends a line too. The byte order mark is dropped at the start of a line,
  // even in the middle of the text as when files are joined, but kept elsewhere.
  EXPECT_EQ(ParseLocaleText("\uFEFFone=1\rtwo=2\r\n\uFEFFthree=3 \uFEFF"),
            (std::vector<std::pair<std::string, std::string>>{{"one", "1"}, {"two", "2"}, {"three", "3 \uFEFF"}}));
}

TEST_F(LocalizationTest, KeysAreFoundInAnyLetterCase) {
  EXPECT_EQ(L::LT("Button.YES"), "Yes");
  EXPECT_EQ(L::LT("Button.No"), "Button.No");
  EXPECT_FALSE(L::TryLocalize("Button.No"));
  // A text equal to its key counts as not localized, although the key exists.
  EXPECT_FALSE(L::TryLocalize("same"));
  EXPECT_TRUE(L::Has("SAME"));
  EXPECT_FALSE(L::Has(""));
  std::vector<std::string> keys;
  lookup->GetKeysWithPrefix("F", keys);
  // The keys come in the order in which they were entered, not sorted.
  EXPECT_EQ(keys, (std::vector<std::string>{"fox", "first"}));

  lookup->SetDisabled(true);
  EXPECT_EQ(L::LT("Button.YES"), "Button.YES");
}

TEST_F(LocalizationTest, ATextThatDoesNotFitItsArgumentsIsShownAsItIs) {
  int errors = 0;
  auto listening = ListenToLog([&](const LogEntry& entry) { errors += entry.Kind == LogKind::Error; });
  SetLogToStderr(false);
  // The argument "{0}" is put in as it is and not filled again. Each doubled brace becomes a
  // single one, which gives "{" + "{0}" + "}".
  EXPECT_EQ(L::LT("first", {"5", "{0}"}), "No. 5, {{0}}");
  EXPECT_EQ(errors, 0);
  EXPECT_EQ(L::LT("first", {"5"}), "No. {0}, {{{1}}}");
  EXPECT_EQ(L::LT("hostile", {"5"}), "{0:%n} {9} %s%n");
  EXPECT_EQ(errors, 2);
  for (const char* text : {"{", "}", "{}", "{0", "{-1}", "{ 0}", "a}b", "{99999999999999999999999}"}) {
    EXPECT_EQ(FillPlaceholders(text, {"x"}), text);
  }
  // Each of the eight broken texts adds one error to the two from before.
  EXPECT_EQ(errors, 10);
  SetLogToStderr(true);
}

TEST_F(LocalizationTest, TheVersionTellsOfChanges) {
  const std::uint64_t before = lookup->Version();
  lookup->RemoveKeys({"fox", "nobody"});
  EXPECT_FALSE(lookup->Has("fox"));
  // Removing keys leaves the version alone, so whoever compares versions doesn't learn of it.
  EXPECT_EQ(lookup->Version(), before);
  lookup->SetPairs({{"fox", "Fox"}});
  lookup->SetDisabled(true);
  EXPECT_EQ(lookup->Version(), before + 1);
  lookup->Clear();
  EXPECT_EQ(lookup->Version(), before + 2);
  lookup->Clear();
  // Clearing a lookup that is already empty is no change.
  EXPECT_EQ(lookup->Version(), before + 2);
}

TEST_F(LocalizationTest, AKeyIsTheSameInAnyWriting) {
  LocalizableText yes("$button.yes$");
  EXPECT_EQ(yes.id, "button.yes");
  EXPECT_EQ(yes.DisplayText(), "Yes");
  EXPECT_TRUE(yes.HasId("BUTTON.YES$"));
  EXPECT_FALSE(yes.HasId("button.ye"));
  // The empty identifier matches an empty text and nothing else; it is not a wildcard.
  EXPECT_FALSE(yes.HasId(""));
  EXPECT_TRUE(LocalizableText::Empty()->HasId(""));
  EXPECT_EQ(LocalizableText("$$").id, "");
}

TEST_F(LocalizationTest, VariablesReplaceTheirPlaceholders) {
  LocalizableTextVariables text("cards", TextVariables("[count]", 3));
  // The value is itself looked up as a key in any letter case, so "FOX" shows as "the fox".
  text.WithVar("[player]", "FOX");
  EXPECT_EQ(text.DisplayText(), "the fox has 3 cards");
  // A text that replaces a placeholder may contain a placeholder itself, even the one that it replaces.
  text.WithVar("[player]", "nested");
  EXPECT_EQ(text.DisplayText(), "3 foxes has 3 cards");
  // What was put in isn't searched for the same placeholder again, or this text would grow without
  // end.
  EXPECT_EQ(TextVariables().WithObject("a", "aa").Apply("a-a"), "aa-aa");
  EXPECT_THROW(TextVariables("", 3).Apply("a"), std::invalid_argument);

  // The copy has variables of its own, so the change below must not reach `text`.
  LocalizableTextVariables copy = text;
  copy.WithVar("[player]", "fox");
  EXPECT_EQ(text.DisplayText(), "3 foxes has 3 cards");
}

TEST_F(LocalizationTest, VariablesOfAPeerNeitherExplodeNorThrow) {
  Value::Map doubling;
  // Each letter turns into two of the next, from "a" to "bb" up to "y" to "zz". Replaced in full,
  // one "a" would become 2^25 times the million letters that "z" stands for.
  for (char letter = 'a'; letter < 'z'; ++letter)
    doubling[std::string(1, letter)] = std::string(2, static_cast<char>(letter + 1));
  doubling["z"] = std::string(1'000'000, 'z');
  // An empty placeholder throws when it is set in code, but one that was read from JSON must not.
  doubling[""] = "nothing";
  const auto variables = JSON::Parse<TextVariables>(JSON::ToJSON(Value::Map{{"varMap", doubling}}));
  EXPECT_LE(variables.Apply("a").size(), 20'000u);
}

TEST_F(LocalizationTest, VariablesOfAPeerDoNotTakeMinutes) {
  Value::Map many;
  for (int number = 0; number < 10'000; ++number) many["[" + std::to_string(number) + "]"] = "fox";
  const auto variables = JSON::Parse<TextVariables>(JSON::ToJSON(Value::Map{{"varMap", many}}));
  // The number of variables in use is limited: [99] is still replaced, [100] stays as it is.
  EXPECT_EQ(variables.Apply("[99] [100]"), "fox [100]");
  // Every character could begin a placeholder, which would make a careless search very slow.
  const std::string endless(2'000'000, '[');
  EXPECT_EQ(variables.Apply(endless), endless);
}

TEST_F(LocalizationTest, ObjectVariables) {
  struct Case {
    Value value;
    const char* shown;
  };
  // The first five kinds have a text to show. A 64-bit number, no value, a list of numbers and an
  // ordinary map have none and leave the placeholder standing. A map that has the form of a text
  // with variables is treated as one.
  const Case cases[] = {
      {7, "7"},
      {"fox", "fox"},
      {Value::List{"a", "b"}, "a, b"},
      {std::make_shared<LocalizableText>("fox"), "the fox"},
      {std::make_shared<LocalizableTextVariables>("nested", TextVariables("[count]", 2)), "2 foxes"},
      {std::int64_t{7}, "[X]"},
      {Value(), "[X]"},
      {Value::List{1, 2}, "[X]"},
      {JSON::Parse<Value>(JSON::ToJSON(LocalizableTextVariables("nested", TextVariables("[count]", 2)))), "2 foxes"},
      {Value::Map{{"count", 2}}, "[X]"},
  };
  for (const Case& c : cases) EXPECT_EQ(TextVariables().WithObject("[X]", c.value).Apply("[X]"), c.shown);
}

using TextPtr = std::shared_ptr<LocalizableText>;
using TextVariablesPtr = std::shared_ptr<LocalizableTextVariables>;

TEST_F(LocalizationTest, TextsTravelAsObjectsOrBareKeys) {
  TextPtr text = std::make_shared<LocalizableTextVariables>("fox", TextVariables("[count]", 3));
  const std::string json = JSON::ToJSON(text);
  EXPECT_EQ(json, R"({"id":"fox","textVars":{"numberMap":{"[count]":3}}})");
  // Without variables the member is left out altogether.
  EXPECT_EQ(JSON::ToJSON(TextPtr(std::make_shared<LocalizableTextVariables>("fox"))), R"({"id":"fox"})");

  auto read = JSON::Parse<TextVariablesPtr>(json);
  EXPECT_EQ(read->id, "fox");
  EXPECT_EQ(read->textVars.numberMap.at("[count]"), 3);
  EXPECT_EQ(JSON::Parse<TextPtr>(json)->id, "fox");
  EXPECT_EQ(JSON::Parse<TextPtr>(R"("$button.yes$")")->id, "button.yes");
  EXPECT_EQ(JSON::Parse<TextVariablesPtr>(R"("button.yes")")->id, "button.yes");
  EXPECT_FALSE(JSON::Parse<TextPtr>("null"));
  // The dollar signs vanish from the value but stay in the key "$a". The identifier may come after
  // the variables.
  EXPECT_EQ(JSON::Parse<TextVariablesPtr>(R"({"textVars":{"stringMap":{"$a":"$fo$x$"}},"id":"b"})")->textVars.stringMap,
            (OrderedMap<std::string, std::string>{{"$a", "fox"}}));
}

TEST_F(LocalizationTest, BrokenTextsEndTheRead) {
  // In order: no identifier, a null one, an unknown member, a number as identifier, and two values
  // that are neither object nor text.
  for (const char* json :
       {R"({"textVars":{}})", R"({"id":null})", R"({"id":"a","extra":1})", R"({"id":3})", "3", "[]"}) {
    EXPECT_THROW(JSON::Parse<TextVariablesPtr>(json), JsonError) << json;
  }
  // An identifier inside a nested object doesn't count for the outer one.
  for (const char* json : {"{}", R"({"id":3})", R"({"inner":{"id":"a"}})", "3", "[]"}) {
    EXPECT_THROW(JSON::Parse<TextPtr>(json), JsonError) << json;
  }
}

}  // namespace
}  // namespace foundation
