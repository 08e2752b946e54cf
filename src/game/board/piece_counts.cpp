/*
 * Counts pieces around a node so that computer players can weigh up locations. Functions about
 * warriors go through WarriorCounts, which also turns the pawn of a wanderer into a battle
 * strength, while the others test the children of the location one by one. The adjacent variants
 * apply the same counts to each neighbor and add them up. Nothing is cached here, so each call
 * sees the current pieces, at the cost of walking through them again.
 */
#include "game/board/piece_counts.h"

#include <algorithm>
#include <array>

#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/partners.h"

namespace game {
namespace {

using enum Factions;

template <class Test>
int countPieces(const Entity& location, Test counts) {
  return static_cast<int>(
      std::ranges::count_if(location.Children(), [&](const Entity* piece) { return counts(*piece); }));
}

// Follows Neighbors(), so adjacent forests are included, and river neighbors too if the match
// treats rivers as paths. A location that isn't a node of the board has no neighbors and gives 0.
template <class Count>
int sumOverNeighbors(const Entity& location, Count count) {
  const auto* node = dynamic_cast<const KavonBoardNode*>(&location);
  if (!node) return 0;
  int sum = 0;
  for (const KavonBoardNode* neighbor : node->Neighbors()) sum += count(*neighbor);
  return sum;
}

// Returns nullptr if the piece has no owner, or if the owner isn't a KavonPlayerEntity.
KavonPlayerEntity* ownerOf(const Entity& piece) { return dynamic_cast<KavonPlayerEntity*>(piece.owningPlayer); }

// Counts the warriors of every faction at a location, in a single pass over the pieces.
class WarriorCounts {
 public:
  // The array is indexed by the number of the faction, up to Wendbot. A faction added to the enum
  // after Wendbot would make at() throw, so this size would have to grow with it.
  static constexpr int Size = static_cast<int>(Wendbot) + 1;

  // The strength of a pawn is assigned after the loop and replaces what was counted for that
  // faction. It is asked for with Invalid as the opponent, so it isn't tied to a particular enemy.
  explicit WarriorCounts(const Entity& location) {
    const Entity* pawn = nullptr;
    for (const Entity* piece : location.Children()) {
      const PieceTypes type = PieceType(*piece);
      if (type == PieceTypes::Warrior) ++(*this)[Faction(*piece)];
      if (type == PieceTypes::Pawn && !pawn) pawn = piece;
    }
    KavonPlayerEntity* wanderer = pawn ? ownerOf(*pawn) : nullptr;
    if (!wanderer) return;
    const int strength = wanderer->BattleWarriorCount(location, Invalid);
    if (wanderer->faction == Wendbot) {
      (*this)[Wendbot] = strength;
    } else {
      (*this)[Wendrik] = (*this)[SecondWendrik] = strength;
    }
  }

  int& operator[](Factions faction) { return counts.at(static_cast<int>(faction)); }

 private:
  std::array<int, Size> counts{};
};

// Visits factions in the order of the enum, including those with no warriors here or not in the
// match, which come with a count of 0. The pieces are counted once up front; calling
// WarriorsOfFaction() for each faction would repeat that pass every time.
template <class Visit>
void forEachEnemy(const Entity& location, const KavonPlayerEntity& player, Visit visit) {
  WarriorCounts warriors(location);
  for (int number = 0; number < WarriorCounts::Size; ++number) {
    const auto faction = static_cast<Factions>(number);
    if (faction != Invalid && faction != player.faction) visit(FactionCount{warriors[faction], faction});
  }
}

// A piece without an owning player is nobody's rival. The owner is also what Spares() needs to
// decide whether the player holds back from harming that partner.
bool belongsToRival(const Entity& piece, const KavonPlayerEntity& player) {
  if (Faction(piece) == player.faction) return false;
  const KavonPlayerEntity* owner = ownerOf(piece);
  return owner && !Spares(player, *owner);
}

bool hasToken(const Entity& location, TokenTypes type) {
  return std::ranges::any_of(location.Children(), [&](const Entity* piece) { return TokenType(*piece) == type; });
}

}  // namespace

int WarriorsOfFaction(const Entity& location, Factions faction) { return WarriorCounts(location)[faction]; }

int EnemyTokens(const Entity& location, Factions faction) {
  return countPieces(location, [&](const Entity& piece) {
    if (Faction(piece) != faction) return false;
    const PieceTypes type = PieceType(piece);
    return type != PieceTypes::Warrior && type != PieceTypes::Pawn;
  });
}

// The pawn isn't counted twice, because EnemyTokens() leaves it out. A pawn with strength 3 and no
// other pieces gives 3, whereas PlayerPieces() counts the same pawn as 1.
int EnemyPieces(const Entity& location, Factions faction) {
  return WarriorsOfFaction(location, faction) + EnemyTokens(location, faction);
}

int AdjacentEnemyWarriors(const Entity& location, Factions faction) {
  return sumOverNeighbors(location, [&](const Entity& neighbor) { return WarriorsOfFaction(neighbor, faction); });
}

int PlayerWarriors(const Entity& location, const KavonPlayerEntity& player) {
  return WarriorsOfFaction(location, player.faction);
}

int PlayerTokens(const Entity& location, const KavonPlayerEntity& player) {
  return countPieces(location, [&](const Entity& piece) {
    return Faction(piece) == player.faction && PieceType(piece) != PieceTypes::Warrior;
  });
}

int PlayerPieces(const Entity& location, const KavonPlayerEntity& player) {
  return countPieces(location, [&](const Entity& piece) { return Faction(piece) == player.faction; });
}

// Mercenaries don't fight their own faction, so the result is 0 if the enemy is the trading
// faction, even after hiring.
int PlayerBorrowedWarriors(const Entity& location, const KavonPlayerEntity& player, Factions enemy) {
  const bool hasHired = std::ranges::count(BoughtEbblingServices(player), EbblingService::Mercenaries) > 0;
  return hasHired && enemy != EbblingCompany ? WarriorsOfFaction(location, EbblingCompany) : 0;
}

int AdjacentPlayerWarriors(const Entity& location, const KavonPlayerEntity& player) {
  return AdjacentEnemyWarriors(location, player.faction);
}

int AllEnemyWarriors(const Entity& location, const KavonPlayerEntity& player) {
  int sum = 0;
  forEachEnemy(location, player, [&](FactionCount enemy) { sum += enemy.count; });
  return sum;
}

int AllAdjacentEnemyWarriors(const Entity& location, const KavonPlayerEntity& player) {
  return sumOverNeighbors(location, [&](const Entity& neighbor) { return AllEnemyWarriors(neighbor, player); });
}

// Ownership alone isn't enough: owned pieces without a faction are left out, and so are items. A
// pawn counts as one piece here, whatever its strength.
int AllEnemyPieces(const Entity& location, const KavonPlayerEntity& player) {
  return countPieces(location, [&](const Entity& piece) {
    return belongsToRival(piece, player) && Faction(piece) != Invalid && PieceType(piece) != PieceTypes::Item;
  });
}

int AllEnemyScoringPieces(const Entity& location, const KavonPlayerEntity& player) {
  return countPieces(location, [&](const Entity& piece) {
    return belongsToRival(piece, player) &&
           (TokenType(piece) != TokenTypes::None || BuildingType(piece) != BuildingTypes::None);
  });
}

// Starting at -1 lets the first enemy win even with 0 warriors. The strict comparison then keeps
// the earlier faction in a tie: counts of 2, 3 and 3 give the second faction.
FactionCount HighestEnemyWarrior(const Entity& location, const KavonPlayerEntity& player) {
  FactionCount highest{-1, Invalid};
  forEachEnemy(location, player, [&](FactionCount enemy) {
    if (enemy.count > highest.count) highest = enemy;
  });
  return highest;
}

bool SympatheticClearing(const Entity& location) { return hasToken(location, TokenTypes::Sympathy); }

bool TradePostClearing(const Entity& location) { return hasToken(location, TokenTypes::TradePost); }

}  // namespace game
