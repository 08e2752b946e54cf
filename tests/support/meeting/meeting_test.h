#pragma once

#include <vector>

#include "support/meeting/person_test.h"

namespace standin {
class HostedGame;
class Service;
}  // namespace standin

namespace client::menus {

// Ada and Bob meet at a stand-in for the online services, over https and wss. The stand-in runs in the test's own
// process. Each start of a client gets a new process, which runs the same test again, but in the role of Ada or Bob.
class MeetingTest : public PersonTest {
 protected:
  // Ada and Bob register, become friends, chat, and play a live game with a computer until somebody has six points.
  // Then they begin a turn-by-turn game, and start the client again for each turn. Bob resigns, and Ada sees how the
  // game has ended. A queue and an invitation bring them together again.
  //
  // In the end, no secret may be found in what their programs have printed, written or sent as feedback.
  void Meet();

 private:
  void host();
  void hold(Sitting sitting, const std::vector<const Person*>& persons);
  void note(standin::HostedGame& game);
  void searchForSecrets(standin::Service& service);

  const MeetingFolder common{home.Path()};
  int sittings = 0;
};

}  // namespace client::menus
