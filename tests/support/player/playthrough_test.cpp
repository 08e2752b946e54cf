#include "support/player/playthrough_test.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/host/play_match.h"
#include "client/match/sequences/turn_pace.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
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
  const GameID game = settings->gameID;
  End end = End::Stuck;
  while (settings) {
    // A low frame rate makes the match quick, and reveals code that counts frames where it should count time.
    Loop::Main().SetFrameRate(20);
    Window::Main().Resize(plan.size, false);
    PlatformUtil::SetCurrentPlatform(plan.largeText ? LayoutPlatform::Phone : LayoutPlatform::Tablet);
    tutorials::RegisterTutorials(tutorials::Hints::Told);
    KavonPrefs().QuickBattle.Set(plan.quickBattle);
    {
      const TreeWatcher watcher;
      if (StartMatch(std::exchange(settings, nullptr)).Failed()) return End::Stuck;
      const int left = plan.questions - player.Questions();
      end = player.Play(std::min(plan.sitting, left));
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
    settings = GetSavedGameMatchInitData(saves.LoadDataFromMeta(*saved));
  }
  PlatformUtil::ResetCurrentPlatform();
  for (const std::string& fault : player.Faults()) ADD_FAILURE() << fault;
  // Most turns of computers must be short, but those with many deeds last longer, because each is shown for more than a
  // second. A second is added to the limit, because each step takes at least one frame, and frames are long in this
  // test. With advice, the game runs faster and each frame takes even more game time, so the turns aren't checked.
  const auto& turns = player.TurnsWatched();
  const auto isLong = [](const TurnTimes::Turn& turn) { return turn.seconds > TurnPace::Longest + 1; };
  if (!player.takesAdvice)
    EXPECT_LE(std::ranges::count_if(turns, isLong), 1 + std::ssize(turns) / 4) << "Computers take too long to watch";
  return end;
}

}  // namespace client::match
