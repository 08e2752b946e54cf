/*
 * Runs the Meet() scenario of its fixture as one single test.
 */
#include "support/meeting/meeting_test.h"

namespace client::menus {
namespace {

using TwoClients = MeetingTest;

TEST_F(TwoClients, MeetPlayLiveAndTurnByTurnAndLeaveNoSecretBehind) { Meet(); }

}  // namespace
}  // namespace client::menus
