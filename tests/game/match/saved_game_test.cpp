#include "game/match/saved_game.h"

#include <fstream>

#include "game/english_texts.h"
#include "game/played_match_test.h"

// Matches that people have saved outlive the version that wrote them.
namespace game {
namespace {

using SavedMatch = PlayedMatchTest;

// Whoever makes this fail makes every match that was saved before "damaged": see src/game/README.md. The files stay as
// they are; a version that can no longer be without such a change adds one of its own.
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
