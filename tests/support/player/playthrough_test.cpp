#include "support/player/playthrough_test.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/host/play_match.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/offers.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "engine/actions/message_action.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/selection_request.h"
#include "game/attributes.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "platform/window/window.h"
#include "runtime/loop.h"
#include "support/client/tree_watcher.h"
#include "tutorials/register.h"

namespace client::match {

ScriptedPlayer::End PlaythroughTest::Play(const Plan& plan, ScriptedPlayer& player) {
  using End = ScriptedPlayer::End;
  std::shared_ptr<KavonMatchInitData> settings = Settings(plan.seats, plan.seed, plan.map);
  settings->scoreToWin = plan.scoreToWin;
  if (plan.preset) (settings = plan.preset->KavonClone())->randomSeed = plan.seed;
  const GameID game = settings->gameID;
  End end = End::Stuck;
  for (int breaks = 0; settings; ++breaks) {
    // Few frames make a match quick, and show whatever counts frames where it should count time.
    Loop::Main().SetFrameRate(20);
    Window::Main().Resize(plan.size, false);
    tutorials::RegisterTutorials(tutorials::Hints::Told);
    KavonPrefs().QuickBattle.Set(plan.quickBattle);
    {
      const TreeWatcher watcher;
      if (StartMatch(std::exchange(settings, nullptr)).Failed()) return End::Stuck;
      const int left = plan.questions - player.Questions();
      end = player.Play(breaks < plan.breaks ? std::min(plan.sitting, left) : left);
      for (const std::string& difference : watcher.Differences()) ADD_FAILURE() << difference;
    }
    if (end != End::Paused || player.Questions() >= plan.questions) break;

    const RoutineHandle leaving = Execute(KavonExitMatch(/*resign=*/false));
    EXPECT_TRUE(RunUntil([&] { return leaving.Ended(); }, 60)) << "Leaving hangs";
    Restart();
    auto& saves = Finder::FindOrThrow<SaveMetaDataProvider>();
    const auto saved = saves.GetSaveForGame(game);
    EXPECT_TRUE(saved) << "The match was not saved";
    if (!saved) break;
    const auto data = saves.LoadDataFromMeta(*saved);
    settings = plan.preset ? GetSavedGameMatchInitData(data, *plan.preset) : GetSavedGameMatchInitData(data);
  }
  for (const std::string& fault : player.Faults()) ADD_FAILURE() << fault;
  return end;
}

void PlaythroughTest::LetTheComputerAnswer() {
  const std::shared_ptr<RootSelection> offer = Selection::Get().CurrentOffer();
  const auto question = CopyOf(
      std::const_pointer_cast<SelectionMessage>(std::shared_ptr<const SelectionMessage>(offer, &offer->Request())));
  if (auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(question.get()))
    erase_if(targets->targetMap, [](const auto& offered) { return LessonKeepsBack(offered.first); });
  // Its best judgement is made from the level, of which the client is never told.
  KavonPlayerEntity& learner = *Rules().GetHumanPlayer();
  learner.SetAttribute(KavonAttributes::AILevel, 2);
  learner.SetAIProfile();
  learner.SetAttribute(KavonAttributes::AILevel, std::optional<int>());
  learner.StartAnswering(question);
}

}  // namespace client::match
