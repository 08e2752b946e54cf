#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "client/shell/achievements/complex_event.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/json/json.h"
#include "framework/menus/menus.h"

// Events of a match, in the words that this family of games shares: a petal is a card, a flower a clearing, and a
// guardian a warrior.

namespace framework::menus {

struct GameFinished {
  bool youWon = false;
  int points = 0;
};
struct TurnEnded {
  AccountID player;
  bool yourTurn = false;
};
// Happens when a player at this device draws a card.
struct RedrawStarted {
  int petalsLeftInHand = 0;
};
// Happens when a player at this device discards a card.
struct YouExchangedPetal {};
// Your warrior moves to another clearing. If the warrior is new on the board, `fromFlower` is false.
struct YourGuardianMoved {
  int numberOfGuardians = 1;
  bool fromFlower = false;
  int toFlower = 0;  // the index of the destination on the board
};
// How many clearings you rule at the end of a match without having a building there.
struct YouControlledIncompleteFlowersAtEndOfGame {
  int number = 0;
};

// Happens when a match ends, if there was no event of the class T during the match.
template <class T>
class MatchEndedWithoutEvent final : public ComplexEvent {
 public:
  using ComplexEvent::ComplexEvent;

  bool Process(const ChallengeEvent& event) override {
    failed = failed || event.As<T>();
    return !failed && event.As<MatchEndedEvent>();
  }

 private:
  std::string Write() const override { return JSON::ToJSON(OrderedMap<std::string, bool>{{"failed", failed}}); }
  void Read(std::string_view json) override {
    for (const auto& [name, value] : JSON::Parse<OrderedMap<std::string, bool>>(json))
      if (name == "failed") failed = value;
  }

  bool failed = false;
};

// Comes true when a match ends with at least `number` events for which `counts` has returned true.
template <class T>
class NEventsInOneGameEvent final : public ComplexEvent {
 public:
  NEventsInOneGameEvent(int id, int number, std::function<bool(const T& event)> counts)
      : ComplexEvent(id), numberLeft(number), counts(std::move(counts)) {}

  bool Process(const ChallengeEvent& event) override {
    if (event.As<T>() && counts(*event.As<T>())) --numberLeft;
    return numberLeft < 1 && event.As<MatchEndedEvent>();
  }

 private:
  std::string Write() const override { return JSON::ToJSON(OrderedMap<std::string, int>{{"numberLeft", numberLeft}}); }
  void Read(std::string_view json) override {
    for (const auto& [name, value] : JSON::Parse<OrderedMap<std::string, int>>(json))
      if (name == "numberLeft") numberLeft = value;
  }

  int numberLeft;
  std::function<bool(const T& event)> counts;
};

}  // namespace framework::menus
