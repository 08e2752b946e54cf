/*
 * Keeps the fish as a map from river segment to suit on the playmat. DeployFishies() fills the
 * map, CatchFish() moves an entry into the traders' collection, ReleaseFish() moves it back, and
 * RemoveFishies() empties both. Catching and releasing edit local copies, so a change counts only
 * once the action that sets the new content has been yielded.
 */
#include "game/scenarios/gone_fishing_challenge.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/rules/check_for_winner.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"

namespace game::GoneFishingChallenge {
namespace {

constexpr Suits fishSuits[] = {Suits::Mouse, Suits::Fox, Suits::Rabbit};

// Weighs one fish against two: 7 to 3 right after a double, then 6 to 4, 6 to 5 and so on. At 6 to
// 4, rolls of 0 to 5 give one fish, and 6 to 9 give two.
int rollFishCount(int turnsSinceTwo, VarneRandom& random) {
  const int chanceOfOne = turnsSinceTwo == 0 ? 7 : 6;
  const int chanceOfTwo = 3 + turnsSinceTwo;
  return random.Next(chanceOfOne + chanceOfTwo) < chanceOfOne ? 1 : 2;
}

}  // namespace

std::vector<PathSegment> RiverSegments(const KavonMatch& match) {
  std::vector<PathSegment> segments;
  for (const KavonBoardNode* node : match.playmat->board->nodes) {
    for (const KavonBoardNode* next : node->RiverNeighbors()) {
      // Both ends of a stretch list each other, so only the end with the lower index adds it.
      if (next->Index() > node->Index()) segments.emplace_back(node->Index(), next->Index());
    }
  }
  return segments;
}

Steps<ActionPtr> DeployFishies(KavonMatch* match) {
  KavonPlaymat& playmat = *match->playmat;
  std::vector<PathSegment> segments = RiverSegments(*match);
  Shuffle(segments);
  // Counts as 1 if never set, so the first turn has 4 chances in 10 of two fish.
  const int turnsSinceTwo = playmat.GetAttributeValue(KavonAttributes::TurnsSinceLastDoubleFish, 1);
  const int count = rollFishCount(turnsSinceTwo, match->random);
  // The list is shuffled, so its front is a random choice. The cap matters on a short river, where
  // resize() would otherwise append segments that don't exist.
  segments.resize(std::min<std::size_t>(segments.size(), count));
  OrderedMap<PathSegment, Suits> fish;
  for (const PathSegment& segment : segments) fish[segment] = fishSuits[match->random.Next(3)];

  co_yield ChangeAttribute(playmat, KavonAttributes::TurnsSinceLastDoubleFish, count == 2 ? 0 : turnsSinceTwo + 1);
  co_yield playmat.SetCurrentRiverFish(std::move(fish));
  for (const PathSegment& segment : segments) {
    co_yield MoveCameraTo(*playmat.board, {.flavor = fmt::format("Path{}To{}", segment.lower, segment.higher)});
  }
}

Steps<ActionPtr> RemoveFishies(KavonMatch* match) {
  co_yield match->playmat->SetCurrentRiverFish({});
  if (auto* traders = match->GetPlayerOfType<EbblingCompanyPlayer>()) co_yield traders->SetCollectedFish({});
}

Steps<ActionPtr> CatchFish(MovePieces* move) {
  KavonMatch& match = move->match;
  const MoveInfo& way = move->successfulMoveInfo;
  const PathSegment segment(way.GetNode(match)->Index(), way.GetDestination(match)->Index());
  auto* traders = match.GetPlayerOfType<EbblingCompanyPlayer>();
  auto inRiver = match.playmat->CurrentRiverFish();
  // `suit` points into `inRiver`, so it must be read before the entry is erased below.
  if (const Suits* suit = inRiver.Find(segment); suit && traders) {
    move->addedByScenario = &Create<UndoNode>(match, traders);
    move->addedByScenario->SetAttribute(KavonAttributes::CurrentRiverFish, {{segment, *suit}});
    auto collected = traders->CollectedFish();
    ++collected[*suit];
    inRiver.erase(segment);
    co_yield traders->SetCollectedFish(std::move(collected));
    co_yield match.playmat->SetCurrentRiverFish(std::move(inRiver));
  }
  // Runs after every move, with or without a catch.
  co_yield Make<CheckForWinner>(*match.CurrentPlayer());
}

Steps<ActionPtr> ReleaseFish(Entity* note) {
  KavonPlaymat& playmat = *dynamic_cast<KavonMatch&>(note->match).playmat;
  // CatchFish() notes a fish only if there are traders, so the loop body doesn't run without them.
  auto* traders = playmat.match.GetPlayerOfType<EbblingCompanyPlayer>();
  for (const auto& [segment, suit] : note->GetAttributeValue(KavonAttributes::CurrentRiverFish, {})) {
    auto collected = traders->CollectedFish();
    --collected[suit];
    co_yield traders->SetCollectedFish(std::move(collected));
    auto inRiver = playmat.CurrentRiverFish();
    inRiver[segment] = suit;
    co_yield playmat.SetCurrentRiverFish(std::move(inRiver));
  }
}

}  // namespace game::GoneFishingChallenge
