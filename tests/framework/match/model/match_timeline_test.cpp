#include "framework/match/model/match_timeline.h"

#include <gtest/gtest.h>

#include "client/match/board_fixture.h"
#include "client/match/data/playmat_data.h"
#include "foundation/messages/match_state.h"
#include "runtime/scene.h"

namespace framework::match {
namespace {

using Timeline = BoardFixture;

TEST_F(Timeline, StandsWhereTheMatchDoes) {
  RegisterFrameworkMatch();
  Ref<MatchTimeline> timeline;
  const Subscription loads = Scenes::Main().OnLoaded.Listen([&](Scene& scene, LoadMode) {
    if (scene.Name() == "Playmat") timeline = &scene.Create("Timeline").Add<MatchTimeline>();
  });
  Begin();
  for (int step = 0; step < 30 && RunToQuestion(); ++step, AnswerAtRandom()) {
    RunFor(0.5);
    ASSERT_TRUE(timeline && timeline->Now());
    EXPECT_EQ(timeline->Now()->ActivePlayer, Tree().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayerID());
    for (const auto& [id, entity] : Tree().All()) {
      const EntityComponent* followed = timeline->Now()->Tree().Find(id);
      if (!followed || !entity->Parent()) continue;
      ASSERT_TRUE(followed->Parent()) << entity->GetPath();
      EXPECT_EQ(followed->Parent()->ID(), entity->Parent()->ID()) << entity->GetPath();
    }
  }
}

TEST(TrueTimelineMatchData, KnowsNothingBeforeTheFirstState) {
  TrueTimelineMatchData timeline([](const SerializedGameState&) { return nullptr; });
  EXPECT_THROW(timeline.Apply(EntityMoved()), std::logic_error);
}

TEST(MatchEnd, IsToldForThePersonsHere) {
  using enum Outcomes;
  const AccountID ada = AccountID::New(), bo = AccountID::New();
  GameEnded won, drawn, lost;
  won.winnerList = {ada};
  won.loserMap[bo] = "points";
  drawn.draw = lost.draw = true;
  lost.loserMap[ada] = "ServerCrash";
  const struct {
    const GameEnded& message;
    AccountID person;
    Outcomes outcome;
  } cases[] = {{won, ada, Win}, {won, bo, Lose}, {drawn, ada, Draw}, {lost, bo, CRASH}};
  for (const auto& [message, person, outcome] : cases) {
    MatchEndModel end;
    EXPECT_FALSE(end.Outcome());
    const auto before = end.Version();
    end.End(message, {person});
    EXPECT_EQ(end.Outcome(), outcome);
    EXPECT_NE(end.Version(), before);
  }
}

}  // namespace
}  // namespace framework::match
