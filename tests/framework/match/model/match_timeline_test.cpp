/*
 * Checks that the timeline agrees with the match it follows, and that labels and the end-of-match
 * model tell each person the right thing. The first two tests run a real match and add the
 * timeline as the Playmat scene loads, so that it is there before the first state arrives. The
 * last two need no scene and hand messages directly to the model.
 */
#include "framework/match/model/match_timeline.h"

#include <gtest/gtest.h>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/board_fixture.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/pump/match_hub.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/match_state.h"
#include "framework/match/model/score.h"
#include "platform/ui/label.h"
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
  // Goes through at most 30 questions; the answer is given after the checks of each round.
  for (int step = 0; step < 30 && RunToQuestion(); ++step, AnswerAtRandom()) {
    RunFor(0.5);
    ASSERT_TRUE(timeline && timeline->Now());
    EXPECT_EQ(timeline->Now()->ActivePlayer, Tree().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayerID());
    for (const auto& [id, entity] : Tree().All()) {
      // The timeline has a tree of its own, so entities are matched by id. Those it doesn't know
      // and those without a parent are passed over.
      const EntityComponent* followed = timeline->Now()->Tree().Find(id);
      if (!followed || !entity->Parent()) continue;
      ASSERT_TRUE(followed->Parent()) << entity->GetPath();
      EXPECT_EQ(followed->Parent()->ID(), entity->Parent()->ID()) << entity->GetPath();
    }
  }
}

TEST_F(Timeline, NamesWhoseTurnItIsWithTheirPoints) {
  RegisterFrameworkMatch();
  const Subscription loads = Scenes::Main().OnLoaded.Listen([](Scene& scene, LoadMode) {
    if (scene.Name() != "Playmat") return;
    SceneObject& service = scene.Create("Timeline");
    // The tag is there for Finder, through which services are looked up.
    service.SetTag(Finder::Tag);
    service.Add<MatchTimeline>();
  });
  Begin({Person(Factions::OstrelBryx), Person(Factions::SkerraDynasties)});
  // From here on as if the other sat at another device.
  KavonMatchHub& hub = KavonMatchHub::Get();
  // Both persons were set up at this device; the new options make it a live match, where only one
  // of them is local.
  hub.SetGameData(Compose(IDComponent(hub.Game()), GameOptionsData({{"matchType", "Live"}})));

  EntityComponent& active = *Tree().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  MutableAttributes scored;
  scored.SetAttribute(KavonAttributes::VictoryPoints, 7);
  // Only the player whose turn it is gets the 7 points.
  active.ModifyAttribute(scored.GetAttribute(KavonAttributes::VictoryPoints));
  for (EntityComponent* player : Tree().AllPlayers()) {
    // Each player is the local one in turn. The active one reads "Your turn", the other reads the
    // active player's name, and both plates show 7 points, because the score follows the turn and
    // not the person looking.
    Tree().SetActiveLocalPlayer(player->OwningPlayerID());
    SceneObject& plate = Scenes::Main().Active().Create("Plate");
    auto& turn = plate.Add<TurnLabel>();
    turn.label = &plate.CreateChild("Turn").Add<Label>();
    turn.signs = &plate.Add<RendererHelper>();
    plate.Add<ManagedDataProvider>();
    plate.Add<SeatScore>();
    auto& score = plate.CreateChild("Score").Add<ScoreLabel>();
    score.label = &score.Object().Add<Label>();
    RunFor(0.2);
    EXPECT_EQ(turn.label->Text(), player == &active ? "Your turn" : active.GetOne<NameLookup>().Name());
    EXPECT_EQ(score.label->Text(), "7 points");
  }
}

TEST(TrueTimelineMatchData, KnowsNothingBeforeTheFirstState) {
  TrueTimelineMatchData timeline([](const SerializedGameState&) { return nullptr; });
  // A change without a state to apply it to is an error and isn't silently dropped.
  EXPECT_THROW(timeline.Apply(EntityMoved()), std::logic_error);
}

TEST(MatchEnd, IsToldForThePersonsHere) {
  using enum Outcomes;
  const AccountID ada = AccountID::New(), bo = AccountID::New();
  GameEnded won, drawn, lost;
  won.winnerList = {ada};
  won.loserMap[bo] = "points";
  drawn.draw = lost.draw = true;
  // This message is a draw too, but the crash given as the reason outranks it, even for bo, whom
  // the loser map doesn't name.
  lost.loserMap[ada] = "ServerCrash";
  const struct {
    const GameEnded& message;
    AccountID person;
    Outcomes outcome;
  } cases[] = {{won, ada, Win}, {won, bo, Lose}, {drawn, ada, Draw}, {lost, bo, CRASH}};
  for (const auto& [message, person, outcome] : cases) {
    MatchEndModel end;
    EXPECT_FALSE(end.Outcome());
    // The version must change with the outcome, so that whoever watches the model notices the end.
    const auto before = end.Version();
    end.End(message, {person});
    EXPECT_EQ(end.Outcome(), outcome);
    EXPECT_NE(end.Version(), before);
  }
}

}  // namespace
}  // namespace framework::match
