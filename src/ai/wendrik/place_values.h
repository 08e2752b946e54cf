#pragma once

#include <vector>

#include "ai/wendrik/wendrik_ai_profile.h"

namespace ai {

// Calculates how much a place is worth to a wanderer. Create a new object for each question, because the constructor
// already calculates some values. The same object can be used for all destinations of the question.
class PlaceValues {
 public:
  explicit PlaceValues(const WendrikAIProfile& profile);

  // `all` is the value of everything that a place offers. `now` only counts what the player could use at once with its
  // items and cards.
  struct Value {
    int all = 0;
    int now = 0;

    void Add(int value, bool isUsableNow = true) {
      all += value;
      if (isUsableNow) now += value;
    }
    bool operator==(const Value&) const = default;
  };
  Value ValueOfBeingIn(const KavonBoardNode& location) const;
  // Returns how much more the location offers than the one where the pawn stands, less the cost of the move. The move
  // is free if the next birdsong will refresh all spent items. If it isn't free, the result is 0 unless what the player
  // could use at once (`Value::now`) rises by more than the cost.
  int ValueOfMoveTo(const KavonBoardNode& location) const;

 private:
  using Nodes = std::vector<KavonBoardNode*>;

  void addRuins(Value& value, const KavonBoardNode& location, const Nodes& beyond) const;
  void addTrade(Value& value, const KavonBoardNode& location, const Nodes& beyond) const;
  int valueOfFighting(const KavonBoardNode& location) const;
  void addFavor(Value& value, const KavonBoardNode& location, bool canCraft) const;
  bool hasRivalWithTorch(const KavonBoardNode& location) const;
  std::vector<KavonPlayerEntity*> tradersAt(const KavonBoardNode& location) const;

  const WendrikAIProfile& profile;
  WendrikPlayer& player = profile.player;
  const AIConstantsRef& tuning = profile.Constants();
  // The number of steps from the pawn to a place where the player can complete a quest, craft, or fight. -1 if there is
  // no such place. The numbers are the same for every `location` that is evaluated.
  const int stepsToQuest;
  const int stepsToCraft;
  const int stepsToFight;
  const Value here = ValueOfBeingIn(profile.Here());
};

}  // namespace ai
