#pragma once

#include <vector>

#include "ai/wendrik/wendrik_ai_profile.h"

namespace ai {

// What places offer a wanderer, as the match stands. One of these serves for all destinations of one question.
class PlaceValues {
 public:
  explicit PlaceValues(const WendrikAIProfile& profile);

  // All that a place offers, and the part of it that the items and cards at hand could use at once.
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
  // What the place offers beyond the pawn's. Unless the next birdsong refreshes all that is spent, a move has a cost,
  // and is worth nothing when that doesn't pay at once.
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
  // From the pawn, whichever place is valued; -1 where there is none.
  const int stepsToQuest;
  const int stepsToCraft;
  const int stepsToFight;
  const Value here = ValueOfBeingIn(profile.Here());
};

}  // namespace ai
