/*
 * Plays whole matches with a scripted player and expects each to reach MatchOver. The tests differ
 * in factions, map, target score and other settings. Most hand their plan to playToTheEnd, while
 * the last one builds its own player because it changes how that player acts.
 */
#include "support/player/playthrough_test.h"

namespace client::match {
namespace {

using enum Factions;

class Playthrough : public PlaythroughTest {
 protected:
  // Seeds the player from the plan, so both share one number. A plan that names no seed uses the
  // default of Plan.
  void playToTheEnd(const Plan& plan) {
    ScriptedPlayer player(plan.seed);
    EXPECT_EQ(Play(plan, player), ScriptedPlayer::End::MatchOver);
  }
};

TEST_F(Playthrough, SkerraDynasties) {
  playToTheEnd({.seats = {Person(SkerraDynasties), Computer(MechanicalOstrel), Computer(AutomatedAlliance)},
                .map = MapLayout::Winter,
                .quickBattle = true,
                .scoreToWin = 8,
                .sitting = 15});
}

TEST_F(Playthrough, FenlowAlliance) {
  playToTheEnd({.seats = {Person(FenlowAlliance), Computer(OstrelBryx), Computer(Wendbot)},
                .scoreToWin = 9,
                .sitting = 15,
                .largeText = true});
}

TEST_F(Playthrough, OstrelBryx) { playToTheEnd({.seats = {Person(OstrelBryx), Computer(ElectricSkerra)}}); }

TEST_F(Playthrough, EbblingCompany) {
  playToTheEnd({.seats = {Person(EbblingCompany), Computer(OstrelBryx)}, .quickBattle = true, .scoreToWin = 11});
}

TEST_F(Playthrough, VessaCult) {
  playToTheEnd({.seats = {Person(VessaCult), Computer(EbblingCompany)},
                .map = MapLayout::Winter,
                .scoreToWin = 14,
                .largeText = true});
}

TEST_F(Playthrough, Wendrik) {
  playToTheEnd({.seats = {Person(Wendrik), Computer(MechanicalOstrel)}, .scoreToWin = 7, .sitting = 15});
}

TEST_F(Playthrough, PassAndPlay) {
  // Both seats are persons, so no computer takes part.
  playToTheEnd(
      {.seats = {Person(OstrelBryx), Person(SkerraDynasties)}, .scoreToWin = 6, .sitting = 15, .largeText = true});
}

TEST_F(Playthrough, ByKeysAlone) {
  // The seed stands here and in the plan below, because this test bypasses playToTheEnd, which
  // would copy it.
  ScriptedPlayer player(5);
  player.takesAdvice = true;
  player.hands = Hands::Keys;
  EXPECT_EQ(Play({.seats = {Person(OstrelBryx), Computer(SkerraDynasties)}, .seed = 5, .scoreToWin = 12}, player),
            ScriptedPlayer::End::MatchOver);
}

}  // namespace
}  // namespace client::match
