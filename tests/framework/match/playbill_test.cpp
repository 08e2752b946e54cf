/*
 * Packs the texts and cast of a playbill into the string options of a match and reads them back,
 * first as written and then with damaged entries mixed in.
 */
#include "framework/match/guide/playbill.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace framework::match {
namespace {

using Options = OrderedMap<std::string, std::string>;
using testing::Pair;

TEST(PlaybillTexts, TravelAmongTheOptionsOfAMatch) {
  const PlaybillTexts sent{.texts = {{"title", "a.key"}}, .cast = {{"you", "here"}, {"them", ""}}};
  Options options{{"GameType", "Tutorial"}};
  sent.PackInto(options);
  EXPECT_THAT(options, testing::Contains(Pair("Playbill.title", "a.key")));
  EXPECT_THAT(options, testing::Contains(Pair("Cast.0", R"({"role":"you","aside":"here"})")));
  // The keys are already taken by the first call, and packing refuses to overwrite them.
  EXPECT_THROW(sent.PackInto(options), std::invalid_argument);

  // A server may have written anything.
  for (const char* name : {"Cast", "Cast.x", "Cast.-1", "Cast.2000000000", "Playbill"}) options[name] = "{}";
  options["Cast.1"] = "[";
  const PlaybillTexts read = PlaybillTexts::In(options);
  // Odd indices are dropped, so 2000000000 doesn't stretch the list. The unreadable Cast.1 keeps
  // its place with empty fields.
  ASSERT_EQ(read.cast.size(), 2u);
  EXPECT_EQ(read.cast[0].aside, "here");
  EXPECT_EQ(read.cast[1].role, "");
  EXPECT_THAT(read.texts, testing::ElementsAre(Pair("title", "a.key")));
}

}  // namespace
}  // namespace framework::match
