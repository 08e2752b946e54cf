/*
 * Answers the questions that the rules ask about a running match: who plays, whose turn comes
 * next, what is in progress, what kind of game it is and how it is won. Players are found by
 * searching the seats in order. The records of a combat, move, aid, quest or service are
 * attributes of the playmat, so `playmat` must be set before they are used. Their setters change
 * nothing themselves but return actions that the caller has to run.
 */
#include "game/match/kavon_match.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/entities/selection_filter.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/game_flow.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/save_game_action.h"
#include "game/records/playmat_records.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {

KavonMatch::KavonMatch() = default;
// Defined here because the header only declares PlayerSelectionFiltering, and a unique_ptr needs
// the complete type to destroy what it owns.
KavonMatch::~KavonMatch() = default;

// ---- The players

void KavonMatch::AddPlayer(PlayerEntity& player) { players.push_back(&dynamic_cast<KavonPlayerEntity&>(player)); }

KavonPlayerEntity* KavonMatch::GetPlayerEntity(const AccountID& account) {
  const auto found = std::ranges::find(players, account, &KavonPlayerEntity::accountID);
  return found == players.end() ? nullptr : *found;
}

// at() throws std::out_of_range for an index without a seat. A negative index becomes a huge
// unsigned number and throws too.
PlayerEntity& KavonMatch::GetPlayerByIndex(int index) { return *players.at(index); }

KavonPlayerEntity* KavonMatch::GetPlayerForFaction(Factions faction) const {
  const auto found = std::ranges::find(players, faction, &KavonPlayerEntity::faction);
  return found == players.end() ? nullptr : *found;
}

KavonPlayerEntity* KavonMatch::GetHumanPlayer() const {
  // Looks for the first seat whose IsAI() is false. If several persons play, this is the one in
  // the lowest seat.
  const auto found = std::ranges::find(players, false, &KavonPlayerEntity::IsAI);
  return found == players.end() ? nullptr : *found;
}

KavonPlayerEntity* KavonMatch::CurrentPlayer() { return GetPlayerEntity(activeAccountID); }

KavonPlayerEntity* KavonMatch::NextPlayer() {
  const KavonPlayerEntity* current = CurrentPlayer();
  const int seat = FirstIndexOf(players, [&](KavonPlayerEntity* player) { return player == current; });
  // Starts one seat after the current player and ends with the current player. With four players
  // and seat 2, it tries the seats 3, 0, 1 and 2. So a player whose opponents are all barred from
  // taking turns gets the next turn as well.
  for (std::size_t step = 1; step <= players.size(); ++step) {
    KavonPlayerEntity* next = players[(seat + step) % players.size()];
    if (next->NotDisabled("PlayerTurn")) return next;
  }
  return nullptr;
}

std::shared_ptr<SerializeGameState> KavonMatch::WholeState() {
  std::vector<AccountID> accounts;
  // Takes the account of each seat, including those that the computer plays.
  std::ranges::transform(players, std::back_inserter(accounts), &KavonPlayerEntity::accountID);
  return WithContext(Make<SerializeGameState>(*playmat, std::move(accounts), *this), *playmat);
}

std::vector<AccountIDUsernameMetadata> KavonMatch::PlayerNameData() {
  std::vector<AccountIDUsernameMetadata> names;
  for (const KavonPlayerEntity* player : players) {
    // A copy, so the entries added below don't get into the player's init data. try_emplace()
    // keeps an entry that is already there, so a "Faction" in the metadata takes precedence over
    // the player's faction.
    auto metadata = player->tpMatchInitData->metadata;
    metadata.try_emplace("Faction", EnumUtil::GetName(player->faction));
    if (const auto steamID = player->GetAttributeValue(CoreAttributes::SteamID); steamID && !steamID->empty()) {
      metadata.try_emplace("steamID", *steamID);
    }
    // Seats of the computer are listed with the empty account, but keep their name and metadata.
    names.push_back({player->IsAI() ? AccountID::Empty : player->accountID, player->PlayerName(), std::move(metadata)});
  }
  return names;
}

// ---- What is in progress

std::shared_ptr<CombatInfo> KavonMatch::GetCombatDetails() const {
  return playmat->GetAttributeValue(KavonAttributes::CombatDetails);
}
ActionPtr KavonMatch::SetCombatDetails(std::shared_ptr<CombatInfo> info, bool clearDisplayActions) {
  // The save is forced, and follows the change in the list so that it includes the new record.
  // CurrentPlayer() is dereferenced while the actions are built, so the active account must belong
  // to a player at that time.
  const KavonPlayerEntity::SaveOptions save{.clearDisplayActions = clearDisplayActions, .force = true};
  return AsAction({ChangeAttribute(*playmat, KavonAttributes::CombatDetails, std::move(info)),
                   Make<SaveGameAction>(*CurrentPlayer(), save)},
                  *this);
}

std::shared_ptr<MoveInfo> KavonMatch::GetMoveInfo() const {
  return playmat->GetAttributeValue(KavonAttributes::MoveInformation);
}
ActionPtr KavonMatch::SetMoveInfo(std::shared_ptr<MoveInfo> info) {
  // Unlike SetCombatDetails(), this setter and those below add no save of their own.
  return ChangeAttribute(*playmat, KavonAttributes::MoveInformation, std::move(info));
}

std::shared_ptr<AidInfo> KavonMatch::GetAidDetails() const {
  return playmat->GetAttributeValue(KavonAttributes::AidInformation);
}
ActionPtr KavonMatch::SetAidInfo(std::shared_ptr<AidInfo> info) {
  return ChangeAttribute(*playmat, KavonAttributes::AidInformation, std::move(info));
}

std::shared_ptr<QuestInfo> KavonMatch::GetQuestInfo() const {
  return playmat->GetAttributeValue(KavonAttributes::QuestInformation);
}
ActionPtr KavonMatch::SetQuestInfo(std::shared_ptr<QuestInfo> info) {
  return ChangeAttribute(*playmat, KavonAttributes::QuestInformation, std::move(info));
}

std::shared_ptr<ServiceInfo> KavonMatch::GetServiceInfo() const {
  const auto info = playmat->GetAttributeValue(KavonAttributes::EbblingServiceInformation);
  // The empty record is new on each call and isn't stored on the playmat. Changes to it are lost
  // unless it is passed to SetServiceInfo().
  return info ? info : Make<ServiceInfo>();
}
ActionPtr KavonMatch::SetServiceInfo(std::shared_ptr<ServiceInfo> info) {
  return ChangeAttribute(*playmat, KavonAttributes::EbblingServiceInformation, std::move(info));
}

int KavonMatch::NextSetupPlayerTurnNumForFaction(Factions faction) {
  using enum Factions;
  // The numbers rise in the order of FactionSetupOrder, and an automated opponent shares the
  // number of the faction that it stands for. The second Wendrik has its own number, 50 after 41,
  // so the two set up one after the other. Factions without a case, such as ThraneConspiracy, get
  // the checkpoint of the completed set-up.
  switch (faction) {
    case OstrelBryx:
    case MechanicalOstrel:
      return 10;
    case SkerraDynasties:
    case ElectricSkerra:
      return 20;
    case FenlowAlliance:
    case AutomatedAlliance:
      return 30;
    case Wendrik:
    case Wendbot:
      return 41;
    case SecondWendrik:
      return 50;
    case VessaCult:
      return 60;
    case EbblingCompany:
      return 70;
    case DunmereDuchy:
      return 80;
    default:
      return SetupCheckpoints::Complete;
  }
}

void KavonMatch::AddRestoreActions(std::vector<ActionPtr> actions) {
  // Appends, so actions added by several callers keep the order in which they were added.
  std::ranges::move(actions, std::back_inserter(restoreActions));
}
// Leaves an empty list behind, so the actions are handed out once and a second call returns none.
std::vector<ActionPtr> KavonMatch::PopRestoreActions() { return std::exchange(restoreActions, {}); }

// ---- What kind of game it is

bool KavonMatch::IsTutorial() const {
  const std::string type = MatchType();
  return type == KavonMatchTypes::TutorialType || type == KavonMatchTypes::AdvancedTutorialType;
}
bool KavonMatch::IsPassAndPlay() const { return MatchType() == KavonMatchTypes::PassAndPlayType; }
bool KavonMatch::IsSolo() const { return MatchType() == KavonMatchTypes::SoloType; }
bool KavonMatch::IsCampaign() const { return MatchType() == KavonMatchTypes::ChallengeType; }

std::string KavonMatch::GetGameType() const {
  // The first kind that fits decides. A kind without a word of its own here, such as a solo game,
  // gets the value of the MatchType option.
  if (IsPassAndPlay()) return "PassAndPlay";
  if (IsTutorial()) return "Tutorial";
  if (IsPBM()) return "PBM";
  if (IsFriend()) return "Friend";
  return matchInitData->ValueForOption(TCGameOptions::MatchType, KavonMatchTypes::SoloType);
}

bool KavonMatch::ShouldStoreGame() const {
  const std::string type = MatchType();
  // This is a list of the kinds that are saved. A new match type isn't saved until it is added
  // here.
  return IsCampaign() || IsTutorial() || IsPassAndPlay() || IsSolo() || type == KavonMatchTypes::CasualType ||
         type == KavonMatchTypes::LiveType;
}

// ---- The end

AccountID KavonMatch::Winner() const { return playmat->GetAttributeValue(KavonAttributes::Winner); }

std::shared_ptr<const IWinCondition> KavonMatch::GetWinConditions(const KavonPlayerEntity& player) const {
  // A player's own condition takes precedence, even in a cooperative game. Players in one match
  // can therefore win in different ways.
  if (player.altWinCondition) return player.altWinCondition;
  return matchInitData->CooperativeMode() ? WinConditionUtils::CoopWinCondition()
                                          : WinConditionUtils::DefaultWinCondition();
}

// Reads the playmat and not `gameID`, so the playmat has to exist by then.
GameID KavonMatch::AnalyticsGameID() const { return playmat->GetAttributeValue(KavonAttributes::AnalyticsGameID); }

}  // namespace game
