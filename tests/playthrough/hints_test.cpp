/*
 * Has a scripted player who takes advice play two matches and compares the hints that were read.
 * The first must show certain dialogs, and the second none of those from the first, so the record
 * of what was seen has to outlast Restart().
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "client/shell/settings/prefs.h"
#include "engine/actions/decorators.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/rules/first_time_hints.h"
#include "runtime/loop.h"
#include "support/player/playthrough_test.h"
#include "support/player/sight.h"
#include "tutorials/register.h"

namespace client::match {
namespace {

using enum Factions;
using testing::IsEmpty;

class HintsOnScreen : public PlaythroughTest {
 protected:
  // Returns the dialogs that a wanderer reads in a match. Hints that point at something and seldom come up are started
  // directly.
  std::vector<std::string> readByAWanderer() {
    Restart();
    Loop::Main().SetFrameRate(10);
    tutorials::RegisterTutorials(tutorials::Hints::Told);
    StartMatch(Settings({Person(Wendrik), Computer(SecondWendrik), Computer(EbblingCompany), Computer(OstrelBryx)}));
    ScriptedPlayer player(1);
    player.takesAdvice = true;
    player.onScreen = [this](const std::string& name) {
      // Pictures of the dialogs are saved only if this variable names a folder.
      if (const char* folder = std::getenv("VORN_PICTURES"))
        SavePicture(std::filesystem::path(folder) / (name + ".png"));
      // The two checks below are for the pages of this one hint. While they are being read,
      // nothing to choose may glow yet, and the hint may not be stored as seen.
      if (name.find("ftt.service.intro") == std::string::npos) return;
      EXPECT_TRUE(std::ranges::none_of(ChoosableOnScreen(), &Sighted::glows)) << "it can't be chosen yet: " << name;
      EXPECT_THAT(KavonPrefs().SeenTutorialEvents.Get(), testing::Not(testing::HasSubstr("BuyFirstEbblingService")))
          << "whoever leaves now would never read the rest";
    };
    player.Play(6);

    KavonPlayerEntity& person = *Rules().GetHumanPlayer();
    // Queued as one action while the match is still running, so that the second call to Play reads
    // them like any others.
    Rules().Run("hints",
                AsAction({FirstTimeHint(FirstTimeHints::NoItemToCraft, person),
                          FirstTimeHint(FirstTimeHints::WendrikRepairBrokenItem, person),
                          FirstTimeHint(FirstTimeHints::MartialLaw, person, *Rules().playmat->board->nodes[3])},
                         Rules()));
    player.Play(2);
    EXPECT_THAT(player.Faults(), IsEmpty());
    return player.DialogsRead();
  }
};

TEST_F(HintsOnScreen, AreFollowedToTheirEndsInOneMatchAndLeftOutOfTheNext) {
  // Kept from the first match, because the next call restarts and returns a list of its own.
  const std::vector<std::string> known = readByAWanderer();
  EXPECT_THAT(known, testing::IsSupersetOf({"firsttime.character", "ftt.twowendrik.quest", "ftt.service.intro.5",
                                            "firsttime.NoItemsToCraft", "Firsttime.repair", "tutorial4.law.1"}));
  // The next match may show new hints, but no known ones.
  for (const std::string& read : readByAWanderer()) EXPECT_THAT(known, testing::Not(testing::Contains(read)));
}

}  // namespace
}  // namespace client::match
