/*
 * Turns a scenario's name into the special rules of a campaign match. The script looks up the name
 * in a table, and the row found there calls methods of a ChallengeActions object. These mostly
 * collect actions and event reactions in a list, which is returned as one action, but win
 * conditions are set on the person at once. Some rows also have a pair of functions that react to
 * a move and undo that reaction. Rules are built again when a match is resumed, so steps that
 * change the match only once have to check for that.
 */
#include "game/scenarios/campaigns.h"

#include <algorithm>
#include <initializer_list>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/selection_filtering.h"
#include "game/lessons/offered_abilities.h"
#include "game/lessons/tutorial_step.h"
#include "game/match/scenario_scripts.h"
#include "game/rules/check_for_winner.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/move_pieces.h"
#include "game/scenarios/delivery_challenge.h"
#include "game/scenarios/goals.h"
#include "game/scenarios/gone_fishing_challenge.h"
#include "game/scenarios/scenario_actions.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

using Goal = bool (*)(KavonMatch&);

bool isPersonsTurn(KavonMatch& match) { return match.CurrentPlayer() == match.GetHumanPlayer(); }

// The goal of a challenge, which replaces the usual ways to win. Adds a log entry when it is reached, because otherwise
// the match would end without an explanation.
class ChallengeGoal final : public AdHocWinCondition {
 public:
  using AdHocWinCondition::AdHocWinCondition;

  // The category is the stem of the log key: a category "abc" gives "abc.won". Without a category
  // there is no entry, nor is there one if the match already has a winner.
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override {
    KavonMatch& match = player->match;
    const std::string& challenge = match.matchInitData->category;
    if (!challenge.empty() && !match.WinnerExists()) co_yield AddGameLog(KavonGameLog(challenge + ".won"), match);
  }
};

// Collects the rules of one scenario. The table `campaigns` below is written with its public functions.
class ChallengeActions {
 public:
  // Dereferences the human player, so the caller must make sure that there is one.
  ChallengeActions(KavonMatch& match, bool isReconnect)
      : match(match), person(*match.GetHumanPlayer()), isReconnect(isReconnect) {}

  ActionPtr AllRules() const { return AsAction(rules, match); }

  // ---- Winning and losing

  // Makes the goal the person's way to win, instead of points or dominance. The goal is checked whenever one of the
  // events happens.
  void WinBy(Goal goal, std::initializer_list<const char*> events) {
    // Set directly and not as a rule in the list, so a resumed match gets its goal again as well.
    // It replaces any condition set before.
    person.altWinCondition = Make<ChallengeGoal>([goal](KavonPlayerEntity& player) { return goal(player.match); });
    for (const char* event : events) on(event, Make<CheckForWinner>(person));
  }
  void OrByDominance() {
    // Wraps the condition that is there now. Call this after WinBy(), which would otherwise
    // overwrite the combination.
    person.altWinCondition = WinConditionUtils::Or(person.altWinCondition, Make<DominanceCoalitionWinCondition>());
  }
  void NoPointsIf(Goal hasFailed) { on(where("PostGameCheck", hasFailed), losePoints(person)); }
  // Marks the person as having lost, whereas NoPointsIf() only sets the points to 0.
  void LoseIf(Goal hasFailed) {
    on(where("PostGameCheck", hasFailed), ChangeAttribute(person, KavonAttributes::ForceLost, true));
  }
  void TurmoilLoses() {
    KavonPlayerEntity* dynasties = match.GetPlayerForFaction(Factions::SkerraDynasties);
    if (!dynasties) return;
    // Registered ahead of the reaction that picks the high scorer, so that the dynasties' points
    // are listed to drop to 0 first.
    on("TurmoilEnding", losePoints(*dynasties));
    on("TurmoilEnding", MarkHighScorerAsWinner(match, Factions::SkerraDynasties));
  }

  // ---- What is there from the start

  // Each computer player starts with a crafted card: the first one in the deck that is among `cards`. A player gets
  // none if there are none left.
  enum class Kinds { MayRepeat, EachOnce };
  void ComputersHaveCrafted(std::vector<ArchetypeID> cards, Kinds kinds) {
    deal(std::move(cards), kinds, [](KavonPlayerEntity& seat) { return seat.IsAI() ? seat.persistentArea : nullptr; });
  }
  void PersonsHoldDominance() {
    using namespace archetypes;
    deal({DominanceFox, DominanceBird, DominanceMouse, DominanceRabbit}, Kinds::EachOnce,
         [](KavonPlayerEntity& seat) { return seat.IsAI() ? nullptr : seat.hand; });
  }
  // Creates the base when the set-up is complete. A match that is resumed after the set-up has the base already.
  void InsurgentsHaveABase() {
    // The checkpoint decides here and not `isReconnect`, because a match can also be resumed in
    // the middle of the set-up. Then the base is still to come.
    const int checkpoint = match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
    if (checkpoint < SetupCheckpoints::Complete) on("SetupComplete", CreateBaseAndWarriorInUnclaimed(match));
  }
  // The wanderer may only use these abilities, and the special ability of its character once it has one.
  void WandererMayOnly(std::vector<AbilityID> allowed) {
    auto* wanderer = dynamic_cast<WendrikPlayer*>(&person);
    if (!wanderer) return;
    // The character card is read only when the event happens, not while the rules are collected.
    // This reaction is registered in resumed matches too, unlike the fixed list below.
    on("PostWendrikSetup", AsAction([wanderer] { return allowSpecial(wanderer); }, match));
    if (!isReconnect) rules.push_back(AddOverwriteAbility(person, std::move(allowed)));
  }
  void ExplainCoalitions() {
    for (const char* text : {"wendrik.coalition.1", "wendrik.coalition.2"}) {
      const KavonTutorialAction dialog{.id = 0,
                                       .text = Make<LocalizableText>(text),
                                       .image = GetTutorialCardImage(Factions::Wendrik),
                                       .faction = Factions::Wendrik};
      // Both dialogs wait for the same event, and only the person gets them.
      on("GameStarted", SendStep(dialog, match, &person));
    }
  }

  // ---- Each turn

  // Gives the person a card for controlling the most forests. Nobody else can get one, because only the person has
  // warriors in the forests. They stand there from the start, and nobody can move in.
  void ForestsBringACard() { on(where("PostPlayerTurn", CurrentControlsMostForests), Make<Draw>(person)); }
  void Presents() {
    // The two reactions share an event but have opposite conditions, so exactly one of them
    // applies before a turn: eggs are deployed before the person's turn and cracked before anyone
    // else's.
    on(where("PrePlayerTurn", isPersonsTurn), DeliveryChallenge::DeployEggs);
    on(where("PrePlayerTurn", [](KavonMatch& match) { return !isPersonsTurn(match); }), DeliveryChallenge::CrackEggs);
  }
  void Fish() {
    // Puts the usual way to win in place, so a WinBy() called earlier would have no effect.
    person.altWinCondition = WinConditionUtils::DefaultWinCondition();
    on(where("PrePlayerTurn", isPersonsTurn), GoneFishingChallenge::DeployFishies);
    on(where("PostPlayerTurn", isPersonsTurn), GoneFishingChallenge::RemoveFishies);
  }

 private:
  Event where(const char* event, Goal holds) const {
    // Captures the match and not `this`, because the ChallengeActions object is gone by the time
    // the events happen. The condition is evaluated anew at each event.
    return Event(event).Where([&match = match, holds](const Context&) { return holds(match); });
  }
  void on(const Event& event, ActionPtr reaction) { rules.push_back(When(std::move(reaction), event)); }
  // For reactions written as coroutines that take the match. Here too, the lambda must not capture
  // `this`.
  void on(const Event& event, Steps<ActionPtr> (*reaction)(KavonMatch*)) {
    on(event, AsAction([&match = match, reaction] { return reaction(&match); }, match));
  }

  static ActionPtr losePoints(KavonPlayerEntity& player) {
    return ChangeAttribute(player, KavonAttributes::VictoryPoints, 0);
  }

  // Deals a card to each player for whom `placeOf` returns a place. A resumed match has its cards already.
  template <class PlaceOf>
  void deal(std::vector<ArchetypeID> wanted, Kinds kinds, PlaceOf placeOf) {
    if (isReconnect) return;
    // A working copy of the deck. The moves below are only collected, not yet carried out, so the
    // real deck still contains cards that are already promised to a player.
    std::vector<Entity*> deck = match.playmat->deck->Children();
    for (KavonPlayerEntity* seat : match.players) {
      Entity* place = placeOf(*seat);
      // The order of the deck decides, not that of `wanted`. If A and B are wanted and the deck is
      // C, B, A, the result is B.
      const auto card = std::ranges::find_first_of(deck, wanted, {}, [](Entity* each) { return ArchID(*each); });
      if (!place || card == deck.end()) continue;
      rules.push_back(Make<Move>(**card, *place, match));
      // Must come before the erase below, which invalidates `card`. With EachOnce and three wanted
      // kinds, the second player can get only the other two, the third only the last, and a fourth
      // gets nothing.
      if (kinds == Kinds::EachOnce) std::erase(wanted, ArchID(**card));
      // Without this, the next player could be dealt the same card.
      deck.erase(card);
    }
    // Listed after all the moves, and also when no card was dealt.
    rules.push_back(Make<ShufflePile>(*match.playmat->deck, match));
  }

  // Needs the character card, so it may only run once the wanderer has one. A card without ability
  // IDs adds an empty list.
  static Steps<ActionPtr> allowSpecial(WendrikPlayer* wanderer) {
    co_yield AddOverwriteAbility(*wanderer,
                                 wanderer->CharacterCard()->GetAttributeValue(KavonAttributes::AbilityIDs, {}));
  }

  KavonMatch& match;
  KavonPlayerEntity& person;
  bool isReconnect;
  // In the order in which the table row calls the methods.
  std::vector<ActionPtr> rules;
};

// Leaves out strike and battle. Quests are allowed.
std::vector<AbilityID> peacefulAbilities() {
  using namespace abilities;
  return {WendrikMoveAbility,   WendrikExploreAbility, WendrikAidAbility, WendrikQuestAbility,
          WendrikRepairAbility, ClaimDominanceAbility, CraftAbility};
}

// The reverse of peacefulAbilities(): strike and battle are allowed, but quests are not.
std::vector<AbilityID> abilitiesWithoutQuests() {
  using namespace abilities;
  return {WendrikMoveAbility,   WendrikExploreAbility, WendrikAidAbility,     WendrikRepairAbility,
          WendrikStrikeAbility, WendrikBattleAbility,  ClaimDominanceAbility, CraftAbility};
}

// One row of the table. All scenarios in `names` share the same rules. The two move functions may
// be null, and callers have to check that.
struct Campaign {
  std::initializer_list<std::string_view> names;
  void (*addRules)(ChallengeActions&);
  Steps<ActionPtr> (*afterPersonsMove)(MovePieces*) = nullptr;
  Steps<ActionPtr> (*undoMove)(Entity* note) = nullptr;
};

// The campaigns that have rules of their own. Scenarios that only have special options and seats aren't in this list.
// clang-format off
constexpr Campaign campaigns[] = {
    {{"Campaign09"}, [](ChallengeActions& rules) {
       using namespace archetypes;
       rules.ComputersHaveCrafted({PricedHitBird, DawnBattleRabbit, CounterHitBird}, ChallengeActions::Kinds::EachOnce);
     }},
    {{"Campaign12", "Campaign13", "Campaign14"}, [](ChallengeActions& rules) {
       rules.NoPointsIf(DidntWin);
       rules.PersonsHoldDominance();
     }},
    {{"Campaign15", "Campaign16", "Campaign17"}, [](ChallengeActions& rules) { rules.ForestsBringACard(); }},
    {{"Campaign22"}, [](ChallengeActions& rules) {
       rules.ComputersHaveCrafted({archetypes::PricedHitBird}, ChallengeActions::Kinds::MayRepeat);
     }},
    {{"Campaign26", "Campaign28"}, [](ChallengeActions& rules) {
       // The goal is checked only at the listed events, so each event that can complete it has to
       // be named here.
       rules.WinBy(KeepDestroyedAndScore, {"KeepDestroyed", "PostScore"});
       rules.NoPointsIf(DidntWin);
     }},
    {{"Campaign31"}, [](ChallengeActions& rules) { rules.TurmoilLoses(); }},
    {{"Campaign32", "Campaign33"}, [](ChallengeActions& rules) { rules.WinBy(NoMoreRoosts, {"BuildRoost"}); }},
    {{"Campaign34"}, [](ChallengeActions& rules) { rules.WandererMayOnly(peacefulAbilities()); }},
    {{"Campaign35"}, [](ChallengeActions& rules) {
       // Three separate outcomes: the goal wins, a coalition without friendship is a forced loss,
       // and the points drop to 0 if the last condition holds.
       rules.WinBy(CheckHighestLevelAndScore, {"HighestLevelReached", "PostScore"});
       rules.LoseIf(WonInCoalitionWithoutFriendship);
       rules.NoPointsIf(DidntWinWithFriend);
       rules.WandererMayOnly(peacefulAbilities());
     }},
    {{"Campaign36", "Campaign37"}, [](ChallengeActions& rules) {
       rules.ExplainCoalitions();
       rules.NoPointsIf(DidntWin);
       rules.PersonsHoldDominance();
     }},
    {{"Campaign38", "Campaign39"}, [](ChallengeActions& rules) {
       rules.WinBy(CheckBasesAndScore, {"AllBasesPlaced", "PostScore"});
       rules.NoPointsIf(DidntWin);
     }},
    {{"Campaign40", "Campaign41"}, [](ChallengeActions& rules) { rules.InsurgentsHaveABase(); }},
    {{"CampaignR1"}, [](ChallengeActions& rules) {
       // A Goal is a plain function pointer. The lambda can supply the number 5 only because it
       // captures nothing.
       rules.WinBy([](KavonMatch& match) { return CheckSuitedGardensAndScore(match, 5); }, {"GardenPlaced", "PostScore"});
       rules.OrByDominance();
       rules.NoPointsIf(DidntWin);
     }},
    {{"CampaignR2"}, [](ChallengeActions& rules) {
       rules.WinBy([](KavonMatch& match) { return CheckAllSuitedGardensAndScore(match, 3); },
                   {"GardenPlaced", "PostScore"});
       // Follows WinBy(), whose condition it extends.
       rules.OrByDominance();
       rules.NoPointsIf(DidntWin);
     }},
    {{"CampaignR7", "CampaignR8"}, [](ChallengeActions& rules) { rules.Fish(); },
     GoneFishingChallenge::CatchFish, GoneFishingChallenge::ReleaseFish},
    {{"CampaignR11", "CampaignR12"}, [](ChallengeActions& rules) {
       rules.WinBy(AllRiverClearingsHaveTradePost, {"TradePostPlaced"});
     }},
    {{"WinterCampaign1", "WinterCampaign2", "WinterCampaign3"}, [](ChallengeActions& rules) {
       rules.WinBy(RulesNorth, {"NodeRulingFactionsAssigned"});
     }},
    {{"WinterCampaign5"}, [](ChallengeActions& rules) { rules.WandererMayOnly(abilitiesWithoutQuests()); }},
    {{"WinterCampaign6", "WinterCampaign7"}, [](ChallengeActions& rules) { rules.Presents(); },
     DeliveryChallenge::OpenEggs, DeliveryChallenge::CloseEggs},
};
// clang-format on

const Campaign* findCampaign(std::string_view scenario) {
  // Names must match exactly, so "Campaign1" doesn't find "Campaign12". The returned pointer leads
  // into the constant table and stays valid.
  const auto found =
      std::ranges::find_if(campaigns, [&](const Campaign& row) { return std::ranges::count(row.names, scenario) > 0; });
  return found == std::end(campaigns) ? nullptr : found;
}

// Chooses the steps to take after a move. They are empty if the scenario has no row, its row has
// no such function, or it is someone else's turn.
Steps<ActionPtr> afterCampaignMove(MovePieces* move) {
  const Campaign* campaign = findCampaign(move->match.matchInitData->scenarioName);
  if (!campaign || !campaign->afterPersonsMove || !isPersonsTurn(move->match)) return {};
  return campaign->afterPersonsMove(move);
}

// Doesn't ask whose turn it is, unlike afterCampaignMove(). What happens depends only on the
// scenario's row.
Steps<ActionPtr> undoCampaignMove(Entity* note) {
  const Campaign* campaign = findCampaign(dynamic_cast<KavonMatch&>(note->match).matchInitData->scenarioName);
  return campaign && campaign->undoMove ? campaign->undoMove(note) : Steps<ActionPtr>();
}

}  // namespace

ActionPtr GetCampaignAction(KavonMatch& match, std::string_view scenario, bool isReconnect) {
  const Campaign* campaign = findCampaign(scenario);
  // The check for a human player protects the constructor below, which dereferences it.
  if (!campaign || !match.GetHumanPlayer()) return Make<NoopAction>(match);
  // Lives only until this function returns. Reactions that it creates may refer to the match and
  // the players, but not to this object.
  ChallengeActions rules(match, isReconnect);
  campaign->addRules(rules);
  return rules.AllRules();
}

// Registers one script for all rows. The name of the scenario is looked up when a match asks for
// its rules, so a new row in the table needs no change here.
void RegisterCampaigns() {
  const auto rules = [](KavonMatch& match, bool isResume) {
    return GetCampaignAction(match, match.matchInitData->scenarioName, isResume);
  };
  const auto filters = [](KavonMatch& match) { return std::make_unique<KavonPlayerSelectionFiltering>(match); };
  AddScenarioScript("Campaign", {rules, filters, afterCampaignMove, undoCampaignMove});
}

}  // namespace game
