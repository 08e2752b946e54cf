/*
 * Picks two shared fixtures and runs one long routine of each: a whole match and a tour of the
 * menus.
 */
#include "support/menus/round_trip_test.h"
#include "support/menus/screens_test.h"

namespace client::menus {
namespace {

using FromTheStart = RoundTripTest;

TEST_F(FromTheStart, AMatchIsSetUpPlayedSavedContinuedAndResigned) { MakeRoundTrip(); }

using TheMenus = ScreensTest;

TEST_F(TheMenus, LeadToEveryScreenAndBack) { SeeAllScreens(); }

}  // namespace
}  // namespace client::menus
