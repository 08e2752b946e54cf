/*
 * Ties the settings of a seat to their names in JSON, copies a seat, and fills in defaults. In two
 * of the lists, empty means "the usual ones" and not "none". AllowedRandomFactions() and
 * LeadersToUse() resolve that, so code that reads the fields directly has to handle the empty case
 * itself.
 */
#include "game/setup/player_init_data.h"

#include "foundation/json/json.h"
#include "foundation/util/sequences.h"
#include "game/setup/faction_utils.h"
#include "game/setup/standard_decks.h"

namespace game {

// clang-format off
DESCRIBE_RECORD(TickwellConfig, void,
                MEMBER(difficulty, "difficulty"),
                MEMBER(traits, "traits"),
                MEMBER(character, "character"))
DESCRIBE(KavonPlayerMatchInitData, PlayerMatchInitData,
         MEMBER(faction, "Faction"),
         MEMBER(playerTurnIndicator, "PlayerTurnIndicator"),
         MEMBER(cardsInHand, "CardsInHand"),
         MEMBER(cardsInPlay, "CardsInPlay"),
         MEMBER(startingBuildings, "StartingBuildings"),
         MEMBER(startingTokens, "StartingTokens"),
         MEMBER(startingWarriors, "StartingWarriors"),
         MEMBER(playerStartingOrder, "PlayerStartingOrder"),
         MEMBER(startingVP, "StartingVP"),
         MEMBER(canGainVP, "CanGainVP"),
         MEMBER(skipDraw, "SkipDraw"),
         MEMBER(scoreToWin, "ScoreToWin"),
         MEMBER(advancedMode, "AdvancedMode"),
         MEMBER(allowedRandomFactions, "AllowedRandomFactions"),
         MEMBER(skerraStartingLeader, "SkerraStartingLeader"),
         MEMBER(skerraStartingViziers, "SkerraStartingViziers"),
         MEMBER(leadersToUse, "leadersToUse"),
         MEMBER(additionalLostPointsOnTurmoil, "AdditionalLostPointsOnTurmoil"),
         MEMBER(keepLeaderOnTurmoil, "KeepLeaderOnTurmoil"),
         MEMBER(skerraStartingWarriors, "SkerraStartingWarriors"),
         MEMBER(startingQuests, "startingQuests"),
         MEMBER(startingItems, "startingItems"),
         MEMBER(startingRuinItems, "StartingRuinItems"),
         MEMBER(startingCharacter, "StartingCharacter"),
         MEMBER(canRevolt, "CanRevolt"),
         MEMBER(trainCost, "TrainCost"),
         MEMBER(canMobilizeBirds, "CanMobilizeBirds"),
         MEMBER(useWarriorsToCraft, "UseWarriorsToCraft"),
         MEMBER(startingOfficers, "StartingOfficers"),
         MEMBER(tickwellConfig, "TickwellConfig"),
         MEMBER(cultStartingWarriors, "CultStartingWarriors"),
         MEMBER(cultConquestRule, "CultConquestRule"),
         MEMBER(cultStartTurnSwapLostSouls, "CultStartTurnSwapLostSouls"))
// clang-format on

std::shared_ptr<PlayerMatchInitData> KavonPlayerMatchInitData::Clone() const {
  // The copy constructor duplicates the lists of cards, pieces and leaders, so changing them in
  // the copy leaves the original alone. KavonClone() calls this for each seat, which means that a
  // seat limited to two factions allows all eleven released ones in the cloned match.
  auto copy = std::make_shared<KavonPlayerMatchInitData>(*this);
  copy->allowedRandomFactions.clear();
  return copy;
}

// The default contains the automated opponents and the second wanderer, too, since they are among
// the released factions.
std::vector<Factions> KavonPlayerMatchInitData::AllowedRandomFactions() const {
  if (allowedRandomFactions.empty()) {
    return {FactionUtils::ReleasedFactions.begin(), FactionUtils::ReleasedFactions.end()};
  }
  // The faction itself is the key, so a list that names Wendrik twice yields it once.
  return DistinctBy(allowedRandomFactions, std::identity());
}

// A list that a scenario sets replaces the standard leaders and isn't added to them. The result is
// a copy, which the caller may change freely.
std::vector<ArchetypeID> KavonPlayerMatchInitData::LeadersToUse() const {
  if (!leadersToUse.empty()) return leadersToUse;
  return {StandardDecks::SkerraDynastiesLeaders.begin(), StandardDecks::SkerraDynastiesLeaders.end()};
}

}  // namespace game
