#pragma once

#include <string>

#include "client/menus/menus.h"

namespace client::menus {

// The console, for whoever looks for a fault: the log, and a line that takes these words. It persists, opens with the
// back quote key, and never by itself unless "DisableBugManager" is false.
//
//   device      tells about the machine
//   hierarchy   shows all objects, and switches them off and on
//   bounds      draws the boxes that pointers meet, and those by which things are placed
//   rules       tries sample rules for options, and logs what they find
//   rays        tells what lies under each press
//   input       tells which keys, buttons and controls count now
//   pools       tells what the table has lent out, and what waits to be drawn
//   redraw      puts all pieces of a match on the table anew, some a frame: was a wrong picture only a picture?
//   cheat LINE  changes a match that only this device plays: see game/cheat_utils.h
//   ai          has computer players log what they think, and stop that
//   keys        shows the keys of all texts in their place, or the texts again
//   ackall      settles all notifications that wait
//   renew URL   signs in with the remembered password, at an address of the account service
//   guest URL   signs in as this device, without an account, at an address of the account service
//   store URL   signs in as the store's player
//   nogamepad   switches gamepads off, such as one that drifts
//   status TEXT   tells the user's friends what the user is doing
//   tell ID TEXT  writes a line to the account of a friend. From then on, what friends write is logged
//   ping          asks the social service for an answer
//   KEY=VALUE   changes a preference, or an entry of the configuration, for this run
//   KEY         takes that back
//   save KEY    keeps what was changed of a preference
void SetUpConsole();

// A component on the console's object or below it, which knows more words.
class IConsoleWords {
 public:
  virtual ~IConsoleWords() = default;
  // Answers whether it knows this one.
  virtual bool Run(const std::string& word) = 0;
};

}  // namespace client::menus
