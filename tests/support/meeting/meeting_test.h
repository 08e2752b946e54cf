#pragma once

#include <vector>

#include "support/meeting/person_test.h"

namespace standin {
class HostedGame;
class Service;
}  // namespace standin

namespace client::menus {

// Ada and Bob meet at a stand-in service that speaks https and wss. It runs in this process; each of their sittings is
// a process of its own, which runs this same test again and finds its role there.
class MeetingTest : public PersonTest {
 protected:
  // They register, become friends, chat, and play a live game with a computer to its end, at six points. They begin one
  // that goes turn by turn, with a new start of the program for each; Bob resigns it, and Ada sees how it has ended.
  // A queue and an invitation bring them together again.
  // Then no secret may be found in what their programs have printed, written or sent as feedback.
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
