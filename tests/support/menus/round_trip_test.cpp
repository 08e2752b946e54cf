/*
 * Plays one match against the computer across two runs of the program: set up, play, save,
 * restart, continue, resign. The position is recorded before saving and compared after continuing,
 * so the comparison covers what went through the files. The helpers contain fatal assertions,
 * which leave only the helper itself. MakeRoundTrip() therefore wraps those calls, so that it
 * stops as well.
 */
#include "support/menus/round_trip_test.h"

#include <gmock/gmock.h>

#include <map>
#include <string>
#include <utility>

#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "foundation/commands/finder.h"

namespace client::menus {
namespace {

// Returns the kind of the open question, and how many cards and pieces of each name lie in each place.
std::pair<std::string, std::map<std::string, int>> position() {
  using enum match::KavonEntityFlags;
  // Things are counted by path and not by id. Two pieces with the same path count as 2, whichever
  // entities they are, and entities without a parent are left out.
  std::map<std::string, int> things;
  for (const auto& [id, entity] : match::MatchEntities().All())
    if (entity->Parent() && match::Is(*entity, Card | Warrior | Building | Token)) ++things[entity->GetPath()];
  return {std::string(match::Selection::Get().CurrentChoice()->Kind()), things};
}

}  // namespace

void RoundTripTest::MakeRoundTrip() {
  ASSERT_NO_FATAL_FAILURE(LaunchToLanding());
  lookAround();
  setUpAMatch();
  ASSERT_NO_FATAL_FAILURE(enterMatchBy("Start"));
  const auto first = position();
  ASSERT_NO_FATAL_FAILURE(play(6));
  const auto left = position();
  // Shows that the six answers have changed the table. Otherwise a match that merely started
  // afresh could pass the comparison below.
  EXPECT_NE(left.second, first.second);
  ClickTheCog();
  Picture("settings-in-match");
  ASSERT_NO_FATAL_FAILURE(reachLandingBy("Panel/Buttons/Save"));

  // This ends the first program, so the saved match can only come from its files.
  ASSERT_NO_FATAL_FAILURE(LaunchToLanding());
  Click("Buttons/Play");
  EXPECT_TRUE(At("Solo/Saved").ActiveSelf());
  Click("Solo");
  Picture("continue");
  ASSERT_NO_FATAL_FAILURE(enterMatchBy("Panel/Buttons/Continue"));
  EXPECT_EQ(position(), left);
  ASSERT_NO_FATAL_FAILURE(play(4));
  ClickTheCog();
  Click("Panel/Buttons/Resign");
  Picture("resign");
  ASSERT_NO_FATAL_FAILURE(reachLandingBy("Panel/Buttons/Confirm"));

  Click("Buttons/Play");
  // Resigning has to remove the saved match, or the menu would still offer to continue it.
  EXPECT_FALSE(At("Solo/Saved").ActiveSelf());
  EXPECT_THAT(player.Faults(), testing::IsEmpty());
}

void RoundTripTest::lookAround() {
  Picture("landing");
  Click("Buttons/Settings");
  Picture("settings");
  Click("Panel/Buttons/Rules");
  Picture("rules");
  Stroke(Key::Escape);
  Stroke(Key::Escape);
}

void RoundTripTest::setUpAMatch() {
  Click("Buttons/Play");
  Picture("modes");
  Click("Solo");
  Picture("set-up");
  Click("Details");
  Picture("details");
  Click("Panel/Buttons/Confirm");
}

void RoundTripTest::enterMatchBy(std::string_view button) {
  // Aim() only queues the click, and the wait below plays it. Click() would call Settle() and
  // inspect the screen while the match is still loading.
  Aim(button);
  ASSERT_TRUE(RunUntil(
      [] {
        const auto* selection = Finder::TryFind<match::Selection>();
        return selection && selection->CurrentChoice();
      },
      600))
      << "Nobody is asked";
}

void RoundTripTest::play(int questions) {
  // Paused means that the match still goes on after these questions. A match that ends early fails
  // here, because nothing would be left to save or resign.
  ASSERT_EQ(player.Play(questions), match::ScriptedPlayer::End::Paused) << testing::PrintToString(player.Faults());
}

void RoundTripTest::reachLandingBy(std::string_view button) {
  Aim(button);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing"; }));
  Settle();
}

}  // namespace client::menus
