#include "game/match/saved_game.h"

#include <fstream>

#include "game/english_texts.h"
#include "game/played_match_test.h"

// Matches that people have saved outlive the version that wrote them.
namespace game {
namespace {

using SavedMatch = PlayedMatchTest;

// A change that makes this test fail makes all matches "damaged" that were saved before it: see src/game/README.md.
// Don't change the files. If a version can't do without such a change, it adds a file of its own.
TEST_F(SavedMatch, OfAnEarlierVersionGoesOn) {
  for (const char* file : {"2026-12-forest.json", "2026-12-river.json"}) {
    SCOPED_TRACE(file);
    const std::string record = ContentText(std::string("../tests/game/match/saved/") + file);
    Start(GetSavedGameMatchInitData(JSON::Parse<std::shared_ptr<SaveData>>(record)));
    for (int answers = 0; answers < 40 && !IsOver(); ++answers) AnswerByDefault();
  }
}

}  // namespace
}  // namespace game
