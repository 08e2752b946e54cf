#include "ai/anti_leader/countermoves.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <optional>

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

// More would take too long, and few turns have them.
constexpr int mostSteps = 4;
// A clearing that is lost by so many pieces stays lost.
constexpr double safeLoss = -1;

// What a player can still do this turn. A card counts by its suit, and serves in clearings of that suit, a bird in all;
// an action may be a move or a battle.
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

// Whoever is asked about a move has at least that one.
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

// The clearings by which the player holds what its dominance card asks for.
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

// Pieces that count for the rule of a clearing, and the warriors who fight there.
struct Force {
  double pieces = 0;
  double warriors = 0;

  void Lose(double hits) {
    pieces = std::max(0.0, pieces - hits);
    warriors = std::max(0.0, warriors - hits);
  }
};

// What stays as it is during the turn.
struct Place {
  KavonBoardNode* node;
  Suits suit;
  bool isNeeded;   // for the dominance
  bool hasGarden;  // the cult rules there, whoever else comes
  std::vector<int> paths;
};

struct Forces {
  Force own;
  Force enemy;
  double others = 0;  // the pieces of the strongest other faction
};
using Board = std::vector<Forces>;  // by the index of the clearing

class Outlook {
 public:
  Outlook(KavonPlayerEntity& player, KavonPlayerEntity& rival) : player(player), rival(rival) {
    const std::vector<KavonBoardNode*> needed = clearingsOfDominance(rival);
    for (KavonBoardNode* node : player.match.playmat->board->nodes) {
      if (!node->IsClearing()) continue;
      const bool hasGarden = std::ranges::count(node->Children(), BuildingTypes::Garden,
                                                [](const Entity* piece) { return BuildingType(*piece); }) > 0;
      Place& place = places.emplace_back(Place{node, Suit(*node), std::ranges::count(needed, node) > 0, hasGarden, {}});
      for (const KavonBoardNode* neighbor : player.GetConnectedNeighborsFrom(*node)) {
        if (neighbor->IsClearing() && neighbor->CanMoveInto()) place.paths.push_back(neighbor->Index());
      }
      board.push_back(forcesIn(*node));
    }
  }

  std::vector<Countermove> Find() const {
    std::vector<Countermove> found;
    const double now = lead(board);
    forEachStep(board, meansOf(player), [&](int from, int to, const Board& next, const Means& left) {
      if (from != to && !isOpen(*places[from].node, *places[to].node)) return;
      const double then = bestLead(next, left, mostSteps - 1);
      if (then < now) found.push_back({places[from].node, places[to].node, then});
    });
    std::ranges::stable_sort(found, {}, &Countermove::lead);
    return found;
  }

 private:
  // What the rules say of a move, and the picture may not show: a wanderer pays more to go where it is hated.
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

  // Summed up over as many of the weakest clearings as have to fall.
  double lead(const Board& now) const {
    std::vector<double> leads;
    for (std::size_t index = 0; index < places.size(); ++index) {
      const auto& [own, enemy, others] = now[index];
      if (!places[index].isNeeded) continue;
      const double strongest = places[index].hasGarden ? 0 : std::max(own.pieces, others);
      leads.push_back(std::max(safeLoss, enemy.pieces - strongest + winsTies(rival)));
    }
    std::ranges::sort(leads);
    const auto mustFall = std::max<std::ptrdiff_t>(1, std::ssize(leads) - 2);
    return std::accumulate(leads.begin(), leads.begin() + mustFall, 0.0);
  }

  double bestLead(const Board& now, const Means& means, int steps) const {
    double best = lead(now);
    if (steps == 0) return best;
    forEachStep(now, means, [&](int, int, const Board& next, const Means& left) {
      best = std::min(best, bestLead(next, left, steps - 1));
    });
    return best;
  }

  template <class Visit>
  void forEachStep(const Board& now, const Means& means, Visit visit) const {
    for (int from = 0; from < std::ssize(places); ++from) {
      if (now[from].own.warriors < 1) continue;
      if (const auto left = pay(means, &Means::moves, places[from].suit)) {
        for (const int to : places[from].paths) {
          if (mayMove(now, from, to)) visit(from, to, afterMove(now, from, to), *left);
        }
      }
      if (!places[from].isNeeded || now[from].enemy.pieces <= 0) continue;
      if (const auto left = pay(means, &Means::battles, places[from].suit)) {
        visit(from, from, afterBattle(now, from), *left);
      }
    }
  }

  // What is left after a move or battle in a clearing of that suit; none when it can't be paid for.
  static std::optional<Means> pay(Means means, Means::Cards Means::* column, Suits suit) {
    int& card = countOf(means.*column, suit);
    int& bird = countOf(means.*column, Suits::Bird);
    int& spent = card > 0 ? card : bird > 0 ? bird : means.actions;
    return spent-- > 0 ? std::optional(means) : std::nullopt;
  }

  // Of two with as many pieces, the faction of the decree rules.
  static bool winsTies(const KavonPlayerEntity& ruler) {
    return FactionUtils::KindOf(ruler.faction) == Factions::SkerraDynasties;
  }
  bool rules(const Forces& here) const {
    return here.own.pieces > 0 && here.own.pieces + winsTies(player) > std::max(here.enemy.pieces, here.others);
  }
  bool mayMove(const Board& now, int from, int to) const {
    return rules(now[from]) || rules(now[to]) || !player.RequireRuleToMove(*places[from].node, *places[to].node);
  }

  // A wanderer fights, but never rules.
  Board afterMove(Board board, int from, int to) const {
    const double moving = board[from].own.warriors;
    board[to].own.warriors += moving;
    board[from].own.warriors = 0;
    if (!FactionUtils::IsWanderer(player.faction)) {
      board[to].own.pieces += moving;
      board[from].own.pieces -= moving;
    }
    return board;
  }
  Board afterBattle(Board board, int index) const {
    auto& [own, enemy, others] = board[index];
    const auto [dealt, taken] =
        ExpectedHits(static_cast<int>(own.warriors), static_cast<int>(enemy.warriors), rival.faction);
    enemy.Lose(static_cast<double>(dealt));
    own.Lose(static_cast<double>(taken));
    return board;
  }

  KavonPlayerEntity& player;
  KavonPlayerEntity& rival;
  std::vector<Place> places;  // by their index
  Board board;
};

}  // namespace

std::vector<Countermove> FindCountermoves(KavonPlayerEntity& player, KavonPlayerEntity& rival) {
  return Outlook(player, rival).Find();
}

}  // namespace ai
