#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/match/kavon_match.h"

namespace foundation {
class LocalizableText;
}

namespace game {

// Records in short what a match tells its players: sequences, effects, moves and the keys of log lines. Each of those
// lines must read as a whole sentence. While an Onlooker exists, texts are in English.
class Onlooker {
 public:
  Onlooker();
  ~Onlooker();

  void See(KavonMatch& match, const AccountID& account, const MessagePtr& message);
  // What was told since the last call.
  std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

  SelectionPtr question;  // the last one
  AccountID asked;

 private:
  std::vector<std::string> told;
};

// Fails the test where a person would read a key or a placeholder in place of words.
void ExpectReadable(const LocalizableText& text);

// The text without its colours, and with the names of its icons in their place.
std::string PlainText(const LocalizableText& text);

}  // namespace game
