#include "support/menus/round_trip_test.h"

namespace client::menus {
namespace {

using FromTheStart = RoundTripTest;

TEST_F(FromTheStart, AMatchIsSetUpPlayedSavedContinuedAndResigned) { MakeRoundTrip(); }

}  // namespace
}  // namespace client::menus
