#include "ai/anti_leader/countermoves.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <utility>

#include "ai/combat/battle_predictions.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"

namespace ai {
namespace {

// The rival's lead in a clearing never counts as lower than this. At -1, the rival has surely lost the clearing, so the
// player gains nothing by removing more of its pieces there.
constexpr double safeLoss = -1;

// What a player can still do this turn. Cards are counted by suit: they can be used in clearings of their suit, and
// bird cards in all. Each of the `actions` may be a move or a battle.
struct Means {
  using Cards = std::array<int, 4>;
  Cards moves = {};
  Cards battles = {};
  int actions = 0;
};

int& countOf(Means::Cards& cards, Suits suit) { return cards.at(static_cast<int>(suit)); }

Means::Cards countSuits(const std::vector<Entity*>& cards) {
  Means::Cards counts = {};
  for (const Entity* card : cards) ++countOf(counts, Suit(*card));
  return counts;
}

// If the player has no boot or action left to pay for a move, assumes that one is left, because the current question
// may be about a move that is free or already paid for.
Means meansOf(KavonPlayerEntity& player) {
  Means means;
  if (const auto* skerra = dynamic_cast<SkerraDynastiesPlayer*>(&player)) {
    means.moves = countSuits(skerra->GetAvailableCardsFromDecree(DecreeTypes::Move));
    means.battles = countSuits(skerra->GetAvailableCardsFromDecree(DecreeTypes::Battle));
  } else if (const auto* wanderer = dynamic_cast<WendrikPlayer*>(&player)) {
    countOf(means.moves, Suits::Bird) = std::max(1, wanderer->FreshItems(ItemTypes::Boot));
    countOf(means.battles, Suits::Bird) = wanderer->FreshItems(ItemTypes::Sword);
  } else {
    means.actions = std::max(1, player.GetAttributeValue(KavonAttributes::RemainingActions, 0));
  }
  return means;
}

// Returns the clearings with which the player fulfills its dominance card.
std::vector<KavonBoardNode*> clearingsOfDominance(KavonPlayerEntity& player) {
  const std::vector<KavonBoardNode*> ruled = player.GetControlledNodes(false);
  const Suits suit = player.GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
  const auto counts = [&](const KavonBoardNode* node) {
    if (suit != Suits::Bird) return Suit(*node) == suit;
    const int* opposite = player.match.playmat->board->layout.oppositeCorners.Find(node->Index());
    return opposite && std::ranges::count(ruled, *opposite, &KavonBoardNode::Index) > 0;
  };
  std::vector<KavonBoardNode*> clearings;
  std::ranges::copy_if(ruled, std::back_inserter(clearings), counts);
  return clearings;
}

// The strength of a player in a clearing. The number of pieces decides who rules the clearing, and the warriors fight
// there.
struct Force {
  double pieces = 0;
  double warriors = 0;

  void Lose(double hits) {
    pieces = std::max(0.0, pieces - hits);
    warriors = std::max(0.0, warriors - hits);
  }
};

// The properties of a clearing that don't change during the turn.
struct Place {
  KavonBoardNode* node;
  Suits suit;
  bool isNeeded = false;   // counts for the rival's dominance card, and the rival rules it
  bool hasGarden = false;  // the cult rules there, whatever other pieces there are
  std::vector<int> paths;
};

struct Forces {
  Force own;
  Force enemy;
  double others = 0;  // the pieces of the strongest other faction
};

// A simulated turn. To save time, not every order of the steps is tried: moves come before battles, and a troop makes
// all of its moves before a troop with a higher index starts.
struct Turn {
  std::array<Forces, 12> board;  // by the index of the clearing
  Means means;
  int stepsLeft = 4;  // trying out more would take too long, and few turns have more
  int start = -1;     // where the troop that moved last has started
  int end = -1;       // where that troop is now, or where the last battle was
  bool fights = false;
};

class Outlook {
 public:
  Outlook(KavonPlayerEntity& player, KavonPlayerEntity& rival) : player(player), rival(rival) {
    turn.means = meansOf(player);
    const std::vector<KavonBoardNode*> needed = clearingsOfDominance(rival);
    for (KavonBoardNode* node : player.match.playmat->board->nodes) {
      if (!node->IsClearing()) continue;
      turn.board.at(places.size()) = forcesIn(*node);
      Place& place = places.emplace_back(Place{.node = node, .suit = Suit(*node)});
      place.isNeeded = std::ranges::count(needed, node) > 0;
      place.hasGarden = std::ranges::any_of(
          node->Children(), [](const Entity* piece) { return BuildingType(*piece) == BuildingTypes::Garden; });
      for (const KavonBoardNode* neighbor : player.GetConnectedNeighborsFrom(*node)) {
        if (neighbor->IsClearing() && neighbor->CanMoveInto()) place.paths.push_back(neighbor->Index());
      }
    }
  }

  std::vector<Countermove> Find() const {
    std::vector<Countermove> found;
    const double now = lead(turn);
    forEachStep(turn, [&](int from, int to, const Turn& next) {
      if (from != to && !isOpen(*places[from].node, *places[to].node)) return;
      const double then = bestLead(next);
      if (then < now) found.push_back({places[from].node, places[to].node, then});
    });
    std::ranges::stable_sort(found, {}, &Countermove::lead);
    return found;
  }

 private:
  // Asks the rules whether this move is allowed, because the simulation ignores some of them. For example, it ignores
  // that a wanderer pays more to enter a clearing where it is hated.
  bool isOpen(KavonBoardNode& from, const KavonBoardNode& to) const {
    return std::ranges::count(player.GetNodesToMoveTo(from, /*bonusBoots=*/0), to.entityID) > 0;
  }

  Forces forcesIn(KavonBoardNode& node) const {
    Forces forces;
    forces.own.warriors = PlayerWarriors(node, player);
    forces.enemy.warriors = PlayerWarriors(node, rival);
    for (const auto& [faction, pieces] : node.FactionCounts()) {
      double& count = faction == player.faction  ? forces.own.pieces
                      : faction == rival.faction ? forces.enemy.pieces
                                                 : forces.others;
      count = std::max<double>(count, pieces);
    }
    return forces;
  }

  // Returns by how many pieces the rival is ahead in the clearings that the player has to win from it. For example, if
  // the rival rules four clearings and its dominance card requires three, the player must leave it only two. Then this
  // adds up the leads in the two clearings where the rival is weakest.
  double lead(const Turn& now) const {
    std::array<double, 12> leads;
    auto end = leads.begin();
    for (std::size_t index = 0; index < places.size(); ++index) {
      const auto& [own, enemy, others] = now.board[index];
      if (!places[index].isNeeded) continue;
      const double strongest = places[index].hasGarden ? 0 : std::max(own.pieces, others);
      *end++ = std::max(safeLoss, enemy.pieces - strongest + winsTies(rival));
    }
    std::sort(leads.begin(), end);
    return std::accumulate(leads.begin(), std::max(leads.begin() + 1, end - 2), 0.0);
  }

  double bestLead(const Turn& now) const {
    double best = lead(now);
    forEachStep(now, [&](int, int, const Turn& next) { best = std::min(best, bestLead(next)); });
    return best;
  }

  template <class Visit>
  void forEachStep(const Turn& now, Visit visit) const {
    if (now.stepsLeft == 0) return;
    for (int from = 0; from < std::ssize(places); ++from) {
      if (now.board[from].own.warriors < 1) continue;
      if (!now.fights && (from > now.start || from == now.end)) {
        for (const int to : places[from].paths) {
          const bool isInVain = now.stepsLeft == 1 && !places[to].isNeeded;
          if (isInVain || !mayMove(now, from, to)) continue;
          Turn next = now;
          if (!pay(next, next.means.moves, places[from].suit)) break;
          move(next, from, to);
          visit(from, to, next);
        }
      }
      if (!places[from].isNeeded || now.board[from].enemy.pieces <= 0 || (now.fights && from < now.end)) continue;
      Turn next = now;
      if (!pay(next, next.means.battles, places[from].suit)) continue;
      fight(next, from);
      visit(from, from, next);
    }
  }

  // Pays for a move or a battle in a clearing of this suit. Returns whether the player can afford it.
  static bool pay(Turn& turn, Means::Cards& cards, Suits suit) {
    int& card = countOf(cards, suit);
    int& bird = countOf(cards, Suits::Bird);
    --turn.stepsLeft;
    return (card > 0 ? card : bird > 0 ? bird : turn.means.actions)-- > 0;
  }

  // Returns whether `ruler` rules a clearing even if another faction has as many pieces there. This is a special
  // ability of the decree faction.
  static bool winsTies(const KavonPlayerEntity& ruler) {
    return FactionUtils::KindOf(ruler.faction) == Factions::SkerraDynasties;
  }
  bool rules(const Forces& here) const {
    return here.own.pieces > 0 && here.own.pieces + winsTies(player) > std::max(here.enemy.pieces, here.others);
  }
  bool mayMove(const Turn& now, int from, int to) const {
    return rules(now.board[from]) || rules(now.board[to]) ||
           !player.RequireRuleToMove(*places[from].node, *places[to].node);
  }

  // Moves all warriors. A wanderer never rules a clearing, so its warriors don't count as pieces.
  void move(Turn& turn, int from, int to) const {
    Force& left = turn.board[from].own;
    Force& arrived = turn.board[to].own;
    if (!FactionUtils::IsWanderer(player.faction)) {
      arrived.pieces += left.warriors;
      left.pieces -= left.warriors;
    }
    arrived.warriors += std::exchange(left.warriors, 0);
    if (from != turn.end) turn.start = from;
    turn.end = to;
  }
  void fight(Turn& turn, int place) const {
    auto& [own, enemy, others] = turn.board[place];
    const auto [dealt, taken] =
        ExpectedHits(static_cast<int>(own.warriors), static_cast<int>(enemy.warriors), rival.faction);
    enemy.Lose(static_cast<double>(dealt));
    own.Lose(static_cast<double>(taken));
    turn.fights = true;
    turn.end = place;
  }

  KavonPlayerEntity& player;
  KavonPlayerEntity& rival;
  std::vector<Place> places;  // by the index of the clearing
  Turn turn;
};

}  // namespace

std::vector<Countermove> FindCountermoves(KavonPlayerEntity& player, KavonPlayerEntity& rival) {
  return Outlook(player, rival).Find();
}

}  // namespace ai
