/*
 * Judges how near a seat is to winning, which other seats it treats as partners, and what the
 * results report about it. Points are measured against MyScoreToWin, and dominance cards against
 * the clearings from GetControlledNodes. Spares builds on the coalition and cooperative checks,
 * and CreateGameResultsEntry gathers the outcome, the score and the optional diagnostic data.
 */
#include <algorithm>

#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/content/factions.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

// How near a seat is to victory, and how the game ended for it.
namespace game {
namespace {

bool isDominance(const Entity* card) { return HasCardTrait(*card, CardTrait::DominanceCard); }

// Each seat is measured against its own threshold, so the same points can be enough for one seat
// and not for another.
bool hasEnoughPoints(const KavonPlayerEntity& player) { return VictoryPoints(player) >= player.MyScoreToWin(); }

}  // namespace

int KavonPlayerEntity::MyScoreToWin() const {
  // The seat's own setting comes first, then that of the match, then the usual score. Zero or less
  // means not set: with 0 for the seat and 20 for the match, the result is 20.
  if (tpMatchInitData->scoreToWin > 0) return tpMatchInitData->scoreToWin;
  return match.matchInitData->scoreToWin > 0 ? match.matchInitData->scoreToWin : UsualScoreToWin;
}

bool KavonPlayerEntity::WinsBecauseOfDominance() {
  // Hired warriors don't help to fulfill a dominance card, although NumRuledClearings does include
  // them.
  const std::vector<KavonBoardNode*> ruled = GetControlledNodes(false);
  // The layout names its corners by node index, so ruled nodes are looked up by index rather than
  // by pointer.
  const auto rules = [&](int index) { return std::ranges::count(ruled, index, &KavonBoardNode::Index) > 0; };
  return std::ranges::any_of(persistentArea->Children(), [&](const Entity* card) {
    if (!isDominance(card)) return false;
    const std::vector<CardTrait> traits = CardTraits(*card);
    if (std::ranges::count(traits, CardTrait::SuitDominance)) {
      const Suits suit = Suit(*card);
      // Three ruled clearings of the card's own suit are needed. With a Fox card, ruling two Fox
      // clearings and one Mouse clearing gives 2, which isn't enough.
      return std::ranges::count_if(ruled, [&](const KavonBoardNode* node) { return Suit(*node) == suit; }) >= 3;
    }
    // Both corners must belong to the same pair. Ruling one corner from each of two pairs doesn't
    // count.
    return std::ranges::count(traits, CardTrait::CornerDominance) > 0 &&
           std::ranges::any_of(match.playmat->board->layout.oppositeCorners,
                               [&](const auto& corners) { return rules(corners.first) && rules(corners.second); });
  });
}

std::vector<KavonBoardNode*> KavonPlayerEntity::GetControlledNodes(bool includeMercenaries) {
  std::vector<KavonBoardNode*> ruled;
  // Forests don't count, although in one challenge there are warriors in them.
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(ruled), [&](KavonBoardNode* node) {
    return !node->IsForest() && node->GetRulingFaction(includeMercenaries) == faction;
  });
  return ruled;
}

int KavonPlayerEntity::NumRuledClearings() { return static_cast<int>(GetControlledNodes(true).size()); }

bool KavonPlayerEntity::InCoalitionWith(const KavonPlayerEntity& other) const {
  const auto hasJoined = [](const KavonPlayerEntity& wanderer, const KavonPlayerEntity& leader) {
    return wanderer.GetAttributeValue(KavonAttributes::CoalitionWith) == leader.faction;
  };
  // The attribute is read from the seat that joined and names the faction of the other. Testing
  // both directions makes the order of the two seats irrelevant.
  return hasJoined(other, *this) || hasJoined(*this, other);
}

bool KavonPlayerEntity::InCooperativeWith(const KavonPlayerEntity& other) const {
  using FactionUtils::IsTickwellFaction;
  // Cooperative mode has two sides, the Tickwell factions and everyone else. Two seats cooperate
  // if they are on the same side, so this also holds between two Tickwell seats.
  return match.matchInitData->CooperativeMode() && IsTickwellFaction(faction) == IsTickwellFaction(other.faction);
}

// Only pieces on the board's nodes matter, so a Tickwell seat that still has pieces in its supply
// doesn't prevent this.
bool IsTeamAlone(const KavonPlayerEntity& player) {
  const auto isAutomated = [](const Entity* piece) { return FactionUtils::IsTickwellFaction(Faction(*piece)); };
  return player.match.matchInitData->CooperativeMode() &&
         std::ranges::none_of(player.match.playmat->board->nodes, [&](const KavonBoardNode* node) {
           return std::ranges::any_of(node->Children(), isAutomated);
         });
}

bool Spares(const KavonPlayerEntity& player, const KavonPlayerEntity& other) {
  if (&player == &other) return false;
  // A cooperative partner stops being spared when it has enough points, this player hasn't, and no
  // Tickwell piece is left on the board. If both need 30 points, a partner with 30 is no longer
  // spared by a player with 24. A coalition partner is spared regardless.
  const auto isInTheWay = [&] { return hasEnoughPoints(other) && !hasEnoughPoints(player) && IsTeamAlone(player); };
  return player.InCoalitionWith(other) || (player.InCooperativeWith(other) && !isInTheWay());
}

bool Spares(const KavonPlayerEntity& player, Factions other) {
  const KavonPlayerEntity* seat = player.match.GetPlayerForFaction(other);
  // A faction that nobody plays in this match isn't spared.
  return seat && Spares(player, *seat);
}

GameResultsEntry KavonPlayerEntity::CreateGameResultsEntry() {
  const KavonPlaymat& playmat = *match.playmat;
  const auto isAmongWinners = [&] {
    // In a campaign, being the winner isn't enough if the scenario tasks are marked as not
    // completed. If the attribute isn't set, they count as completed.
    const bool hasWon =
        match.Winner() == accountID &&
        (!match.IsCampaign() || playmat.GetAttributeValue(KavonAttributes::CompletedScenarioTasks, true));
    // The match names a single winner, so the other winners of a cooperative game are found in
    // this list.
    return hasWon || (match.matchInitData->CooperativeMode() &&
                      std::ranges::count(playmat.GetAttributeValue(KavonAttributes::CoopWinners, {}), accountID));
  };

  GameResultsEntry entry;
  entry.accountID = accountID;
  // A computer player is always listed under a name of its own, even if it has taken over the seat of a person.
  entry.playerName = IsAI() ? Make<LocalizableText>(AIPlayerName(faction)) : GetAttributeValue(TCAttributes::Name);
  // ForceLost overrides every way of winning.
  entry.didWin = !GetAttributeValue(KavonAttributes::ForceLost, false) && isAmongWinners();
  // Dominance is worked out from the board as it is now, so the entry must be created before the
  // final position changes.
  entry.wasDominanceWin = entry.didWin && WinsBecauseOfDominance();
  entry.score = VictoryPoints(*this);
  entry.faction = faction;
  entry.additionalLookupTags = GetAttributeValue(KavonAttributes::VFXTags, {});
  entry.showScores = match.showScores;
  const auto dominance = std::ranges::find_if(persistentArea->Children(), isDominance);
  // The suit of the first dominance card is reported even if the seat lost or won in another way.
  if (dominance != persistentArea->Children().end()) entry.dominanceSuit = Suit(**dominance);

  if (match.matchInitData->diagnosticMode) {
    for (const Entity* piece : Descendents()) {
      // The count starts at zero for a new item type, so three boots anywhere below the seat add
      // up to 3 under one name.
      if (PieceType(*piece) == PieceTypes::Item) ++entry.finalItems[EnumUtil::ToString(ItemType(*piece))];
    }
    if (aiProfile) entry.progress = aiProfile->ProgressTowardsVictory();
    entry.causedOutrages = causedOutrages;
    entry.crossbowStrikesTaken = crossbowStrikesTaken;
    entry.playedFavorCards = playedFavorCards;
    entry.pointSources = pointSources;
    entry.extraReports = extraReports;
  }
  return entry;
}

}  // namespace game
