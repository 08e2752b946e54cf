// The challenges of content/presets, with the best computer player in the person's seat.
//
// VORN_CHALLENGE_GAMES=N plays each of them N times, prints how often it was won, and demands that the harder ones of a
// group aren't won more often. Do that in a release, and after each change to a preset.

#include "ai/challenges.h"

#include <cstdlib>
#include <map>
#include <set>

#include "ai/profile/ai_profile.h"
#include "ai/register.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/sequences.h"
#include "game/english_texts.h"
#include "game/kavon_match_test.h"
#include "game/records/game_messages.h"
#include "game/register.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/faction_utils.h"
#include "game/turn/checkpoints.h"
#include "runtime/entropy.h"

namespace ai {
namespace {

using Preset = std::shared_ptr<KavonMatchInitData>;
// The order matters: groupOf sorts by the position in this list, and a difficulty that isn't in it
// would come last.
constexpr std::string_view difficulties[] = {"Normal", "Heroic", "Legendary"};

// The presets of a category, the easiest first.
std::vector<Preset> groupOf(std::string_view category) {
  std::vector<Preset> group = AllChallenges();
  std::erase_if(group, [&](const Preset& preset) { return preset->category != category; });
  std::ranges::sort(group, {}, [](const Preset& each) { return std::ranges::find(difficulties, each->difficulty); });
  return group;
}

// Each category once, in the order of the presets. This is called while the parameterized tests
// are being registered, so the presets are read before any test runs.
std::vector<std::string> categories() {
  std::vector<std::string> names;
  for (const Preset& preset : AllChallenges()) names.push_back(preset->category);
  return DistinctBy(names, std::identity());
}

TEST(Challenges, AreTheOnesThatProgressIsKeptFor) {
  std::vector<std::string> expected, names;
  // Only these numbers are padded, as in Campaign01; the other names have plain ones, as in
  // WinterCampaign1.
  for (int n = 1; n <= 41; ++n) expected.push_back(fmt::format("Campaign{:02}", n));
  for (int n = 1; n <= 11; ++n) expected.push_back(fmt::format("WinterCampaign{}", n));
  for (int n = 1; n <= 12; ++n) expected.push_back(fmt::format("TickwellCampaign{}", n));
  for (int n = 1; n <= 12; ++n) expected.push_back(fmt::format("CampaignR{}", n));

  const auto pairs = EnglishTexts();
  const std::map<std::string, std::string> texts(pairs.begin(), pairs.end());
  std::set<GameID> games;
  std::set<std::string> places;
  for (const Preset& preset : AllChallenges()) {
    SCOPED_TRACE(preset->scenarioName);
    names.push_back(preset->scenarioName);
    // An id of 0 fails before it is inserted, and one that was seen before fails at the insertion.
    EXPECT_TRUE(preset->gameID && games.insert(preset->gameID).second) << "its saved game needs an id of its own";
    EXPECT_THAT(difficulties, testing::Contains(preset->difficulty));
    // A category has one preset of each difficulty at most, which also gives groupOf a definite
    // order.
    EXPECT_TRUE(places.insert(preset->category + preset->difficulty).second) << "the menu would hide it";
    for (const std::string& key : {preset->category, preset->category + ".idea", preset->description})
      EXPECT_TRUE(texts.contains(key)) << key;
  }
  EXPECT_THAT(names, testing::UnorderedElementsAreArray(expected));
}

class ChallengeGroup : public KavonMatchTest, public testing::WithParamInterface<std::string> {
 protected:
  ChallengeGroup() { RegisterAI(); }
  ~ChallengeGroup() override {
    // The match goes first, while the factory for computer players still exists. The factory is
    // static, so it is cleared to keep it from tests that run later in the same process.
    match.reset();
    IAIProfile::make = nullptr;
  }

  // Plays a challenge, and returns whether the person wins. A match that takes too many turns is called off, and
  // counted.
  bool Play(const KavonMatchInitData& preset, int seed) {
    // With the same seed here and in the settings, a game can be played again as it was.
    entropy::Fix(seed);
    const Preset settings = GameOf(preset, seed);
    KavonPlayerMatchInitData& person = *settings->kavonPlayers.front();
    person.aiLevel = AIConstants::Hard;

    std::shared_ptr<GameResults> results;
    match = std::make_unique<KavonMatch>();
    // The dispatcher writes to a local variable, so the match has to be destroyed before Play
    // returns.
    match->host.messageDispatcher = [&](const AccountID&, const MessagePtr& message) {
      // The results arrive wrapped in a sequence message. Any other message leaves `results` as it
      // is.
      const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
      if (auto over = std::dynamic_pointer_cast<GameResults>(sequence ? sequence->msg : nullptr)) results = over;
    };
    match->Configure(settings);
    match->Start();

    // The seat stays a person's, because the scenario's rules are for a person.
    constexpr int lastTurn = 200;
    int answered = 0;
    // The loop calls this again and again, so besides checking for the end it answers the person's
    // questions. The counter tells a new question from one that was already handed on: the
    // exchange stores the present counter and returns the former one, and only a difference starts
    // an answer. Since `answered` begins at 0, a question needs another counter than that to be
    // noticed.
    const auto isOver = [&] {
      const SelectionPtr* question = match->lastSelectionMessageV2.Find(person.accountID);
      if (question && *question && std::exchange(answered, (*question)->counter) != (*question)->counter)
        match->GetHumanPlayer()->StartAnswering(*question);
      return results || match->playmat->OnTurn() >= lastTurn;
    };
    EXPECT_TRUE(loop.RunUntil(isOver, 3600))
        << preset.scenarioName << ", seed " << seed << ": " << match->GetThread(MatchThread::Main).DebugInfo();
    match.reset();
    // The count runs on from game to game, and a caller that wants it for one preset resets it.
    calledOff += !results;
    // A match that was called off has no results and counts as not won.
    return results && std::ranges::any_of(results->results, [&](const GameResultsEntry& entry) {
             return entry.accountID == person.accountID && entry.didWin;
           });
  }

  int calledOff = 0;
};

TEST_P(ChallengeGroup, IsPlayedToItsEnd) {
  for (const Preset& preset : groupOf(GetParam())) {
    Play(*preset, 1);
    EXPECT_EQ(calledOff, 0) << preset->scenarioName;
  }

  // Without the variable one game of each preset is enough. Text that isn't a number gives 0
  // games, which compares nothing.
  const char* wanted = std::getenv("VORN_CHALLENGE_GAMES");
  if (!wanted) return;
  const int games = std::atoi(wanted);
  // The first and easiest preset is compared with the number of games, which it can't exceed.
  int winsOfEasier = games;
  for (const Preset& preset : groupOf(GetParam())) {
    int wins = calledOff = 0;
    for (int seed = 1; seed <= games; ++seed) wins += Play(*preset, seed);
    fmt::print("{:<22} {:<18} {:<10} won {:3} of {}, {} called off\n", preset->category, preset->scenarioName,
               preset->difficulty, wins, games, calledOff);
    // Compares with the preset before and then takes its place. Of 10 games, 7, 4 and 5 wins fail
    // at the third preset, because 5 is more than 4. Equal numbers pass.
    EXPECT_LE(wins, std::exchange(winsOfEasier, wins)) << preset->scenarioName;
  }
}

// A player who has played a dominance card scores no more points, so it must be able to win.
TEST_P(ChallengeGroup, DealsNoDominanceCardThatWinsNothing) {
  const auto isDominance = [](const Entity* card) { return HasCardTrait(*card, CardTrait::DominanceCard); };
  for (const Preset& preset : groupOf(GetParam())) {
    match = std::make_unique<KavonMatch>();
    match->Configure(GameOf(*preset, 1));
    match->Start();
    KavonPlayerEntity& person = *match->GetHumanPlayer();
    if (FactionUtils::IsWanderer(person.faction)) continue;  // a wanderer joins another player by it
    // Deck and hand together, because a card still in the deck can be drawn later. The list is a
    // copy, so adding the hand doesn't change the deck.
    std::vector<Entity*> cards = match->playmat->deck->Children();
    cards.insert(cards.end(), person.hand->Children().begin(), person.hand->Children().end());
    const auto card = std::ranges::find_if(cards, isDominance);
    // A challenge without such a card has nothing to prove.
    if (card == cards.end()) continue;

    (*card)->MoveTo(*person.persistentArea);
    // Gives the person the whole board: all owned pieces leave it, and one warrior in each
    // clearing then rules there. If the card doesn't win even so, it never could in this scenario.
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      // Iterates over a copy, because moving a piece changes the children of the node.
      for (Entity* piece : std::vector(node->Children()))
        if (piece->owningPlayer) piece->MoveTo(*match->playmat->box);
      if (!node->IsForest()) Place(person.faction, PieceTypes::Warrior, *node);
      // The node caches its counts by faction, and the win condition would otherwise go by the old
      // pieces.
      node->InvalidateCachedFactionCounts();
    }
    // A dominance card is judged as its owner's turn begins, so the match is set to that moment.
    match->playmat->SetAttribute(KavonAttributes::CurrentTurnPlayer, person.accountID);
    person.SetAttribute(KavonAttributes::PlayerTurnLocation, Checkpoints::TurnStart);
    EXPECT_TRUE(match->GetWinConditions(person)->DidWin(person)) << preset->scenarioName;
  }
}

// A test is named after the part of the category behind its first dot. Without a dot, find gives
// npos, and adding 1 wraps to 0, which keeps the whole name.
INSTANTIATE_TEST_SUITE_P(, ChallengeGroup, testing::ValuesIn(categories()),
                         [](const auto& group) { return group.param.substr(group.param.find('.') + 1); });

}  // namespace
}  // namespace ai
