#include <benchmark/benchmark.h>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/match/match_init_data.h"
#include "engine/match/save_data.h"
#include "engine/register.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

// Measures the cost of one question, including everything that the match saves because of it.
namespace {
using namespace engine;

// A match as large as a real one, in which one person is asked again and again.
class Quiz : public Match {
 public:
  // If the person is shown things later than the rules announce them, a save also holds the state that this person has
  // seen.
  explicit Quiz(bool isShownLater = false) {
    RegisterEngine();
    auto settings = std::make_shared<MatchInitData>(GameID::New());
    settings->players.push_back(std::make_shared<PlayerMatchInitData>("Player"));
    Configure(settings);
    playmat = &Create<Entity>(*this, "Table");
    player = &Create<PlayerEntity>(*this, humanAccountIDs.front(), "Player");
    player->MoveTo(playmat);
    for (int i = 0; i < 500; ++i) {
      Entity& piece = Create<Entity>(*this, "Piece");
      piece.SetAttribute(CoreAttributes::ScreenName, "piece");
      piece.SetAttribute(CoreAttributes::BadSelections, i);
      piece.SetAttribute(CoreAttributes::AITakesPlayerTurn, false);
      piece.MoveTo(playmat);
    }
    host.writeNewSaveData = [this, isShownLater](const SaveData&) {
      if (isShownLater) saveData->viewer = player->accountID;
    };
    host.writeSaveData = [this](const SaveData& record, bool) {
      SaveData copy = record;
      if (!copy.viewer) copy.playerStates[player->accountID].lastState = {};
      saved = JSON::ToJSON(copy).size();
    };
    const auto state = State();
    SaveInitialState(player->accountID, state, {{player->accountID, "Player", true}});
    Run(MatchThread::Main, Make<AnonymousAction>([this](Context) { return ask(); }, *this));
  }

  void Answer() {
    saveData->ViewerHasCaughtUp();
    Write(Make<GameCustomChoice>(gameID, 0, lastSelectionMessage->counter));
  }

  std::shared_ptr<SerializedGameState> State() {
    return Make<SerializeGameState>(*playmat, humanAccountIDs, *this)->GetState();
  }

  std::size_t saved = 0;

  void AddPlayer(PlayerEntity&) override {}
  PlayerEntity* GetPlayerEntity(const AccountID&) override { return player; }
  PlayerEntity& GetPlayerByIndex(int) override { return *player; }
  Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) override {
    return Create<Entity>(*this, stored, parent);
  }
  ActionPtr GetGameResults() override { return Make<NoopAction>(*this); }
  void HandleResignGame() override {}
  void HandleIdleResignFromGame(const AccountID&) override {}
  ActionPtr GetPreAIDecisionAction(const SelectionPtr&) override { return Make<NoopAction>(*this); }

 private:
  // Each turn has ten questions, with ten moves before each.
  Steps<ActionPtr> ask() {
    for (;;) {
      const auto state = State();
      SavePlayerTurn({.completedTurnPlayer = player->accountID, .gameState = state, .clearDisplayActions = true});
      for (int question = 0; question < 10; ++question) {
        for (int move = 0; move < 10; ++move) co_yield Make<Move>(*playmat->Children().back(), *playmat, *this, 0);
        auto choice = Make<CustomChoiceRequired>();
        choice->buttons.resize(2);
        co_yield SendTo(choice, *player);
      }
    }
  }

  PlayerEntity* player;
};

void Question(benchmark::State& state) {
  Quiz quiz(state.range(1));
  for (int asked = 1; asked < state.range(0); ++asked) quiz.Answer();
  for (auto _ : state) quiz.Answer();
  state.counters["saved bytes"] = static_cast<double>(quiz.saved);
}
BENCHMARK(Question)
    ->ArgNames({"asked", "shown later"})
    ->ArgsProduct({{10, 1000, 10000}, {false, true}})
    ->Iterations(100)
    ->Unit(benchmark::kMicrosecond);

// Measures writing the state as text when this many of its pieces have changed since the last time.
void StateText(benchmark::State& state) {
  Quiz quiz;
  for (auto _ : state) {
    for (int i = 0; i < state.range(0); ++i)
      quiz.playmat->Children()[i]->SetAttribute(CoreAttributes::BadSelections, i);
    benchmark::DoNotOptimize(JSON::ToJSON(quiz.State()));
  }
}
BENCHMARK(StateText)->Arg(5)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
