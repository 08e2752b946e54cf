#include "support/player/playthrough_test.h"

namespace client::match {
namespace {

using enum Factions;

class Playthrough : public PlaythroughTest {
 protected:
  void playToTheEnd(const Plan& plan) {
    ScriptedPlayer player(plan.seed);
    EXPECT_EQ(Play(plan, player), ScriptedPlayer::End::MatchOver);
  }
};

TEST_F(Playthrough, OstrelBryx) { playToTheEnd({.seats = {Person(OstrelBryx), Computer(ElectricSkerra)}}); }

}  // namespace
}  // namespace client::match
