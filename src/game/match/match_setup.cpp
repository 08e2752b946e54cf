#include <algorithm>

#include "engine/messages/timer_message_router.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/match_state.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/restores_state.h"
#include "game/entities/seats.h"
#include "game/match/kavon_match.h"
#include "game/match/match_analytics.h"
#include "game/match/saved_state_check.h"
#include "game/match/scenario_scripts.h"
#include "game/match/seating.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"
#include "game/turn/match_action.h"
#include "runtime/log.h"

// How a match comes to be: from its settings, or from the state in which it was saved.
namespace game {
namespace {

// Whether the settings for this scenario place pieces and cards before the game begins.
bool isPrepared(std::string_view scenario) {
  return scenario.find("Tutorial") != std::string_view::npos || scenario.find("Campaign") != std::string_view::npos;
}

// Returns whether all games of the scenario have the same game ID. Analytics couldn't tell these games apart, so each
// of them gets another ID for analytics.
bool hasSharedGameID(std::string_view scenario) {
  constexpr std::string_view games[] = {"Practice", "Demo", "StandardSolo", "PassAndPlay"};
  return std::ranges::count(games, scenario) || isPrepared(scenario);
}

}  // namespace

void KavonMatch::Configure(std::shared_ptr<MatchInitData> initData) {
  matchInitData = std::dynamic_pointer_cast<KavonMatchInitData>(initData);
  if (!matchInitData) throw std::invalid_argument("These aren't the settings of a KavonMatch");
  Match::Configure(std::move(initData));
  saveData = matchInitData->saveData;
  useTimers = MatchType() == KavonMatchTypes::LiveType;
  useTurnTimers = true;
}

void KavonMatch::Start() {
  messageRouter = Make<MainMessageRouter>(*this);
  messageRouter->InstallSubrouter(ResignMatchRouter::MessageName, Make<ResignMatchRouter>(*this));
  const auto timers = Make<TimerMessageRouter>(*this);
  messageRouter->InstallSubrouter("SetTimer", timers);
  messageRouter->InstallSubrouter("ClearTimer", timers);
  Run(MatchThread::Main, SetupMatch());
}

void KavonMatch::LayOut() {
  Match::playmat = playmat = &Create<KavonPlaymat>(*this);
  SeatPlayers(*this);
  playmat->Initialize();
}

ActionPtr KavonMatch::SetupMatch() {
  const bool isResume = matchInitData->gameState != nullptr;
  const std::string& scenario = matchInitData->scenarioName;
  if (isResume) {
    resumeGame();
  } else {
    LayOut();
    if (isPrepared(scenario)) std::ranges::for_each(players, &KavonPlayerEntity::InitTutorial);
  }
  std::ranges::for_each(players, &KavonPlayerEntity::SetAIProfile);

  const ScenarioScript& script = GetScenarioScript(scenario);
  playerSelectionFilter = script.filters ? script.filters(*this) : std::make_unique<PlayerSelectionFiltering>(*this);
  if (script.rules) scenarioAction = script.rules(*this, isResume);
  playerSelectionFilter->Init();

  if (!isResume) {
    playmat->SetAttribute(KavonAttributes::AnalyticsGameID, hasSharedGameID(scenario) ? engine::GameID::New() : gameID);
    MatchAnalytics::GameStarted(*this);
  }
  return Make<MatchAction>(isResume, *this);
}

// ---- A saved game

namespace {

// Sets the owner of each piece to the player of its faction. This includes pieces that other players hold, and those in
// the box, because undoing a step may return them to the board.
void returnPieces(const KavonMatch& match) {
  const auto returnAll = [&](const std::vector<Entity*>& pieces) {
    for (Entity* piece : pieces) {
      if (const Factions faction = Faction(*piece); faction != Factions::Invalid) {
        piece->owningPlayer = match.GetPlayerForFaction(faction);
      }
    }
  };
  for (KavonBoardNode* node : match.playmat->board->nodes) returnAll(node->Children());
  returnAll(match.playmat->box->Children());
  for (KavonPlayerEntity* player : match.players) returnAll(player->UnknownOwnerEntities());
}

// Logs an error for each pawn of a loaded game that isn't on the board, unless the game is still being set up and a
// player holds it. If a pawn is missing, there was a bug in the rules before the game was saved.
void reportLostPawns(KavonMatch& match) {
  const KavonPlaymat& playmat = *match.playmat;
  const auto turnLocation = [](const Entity& entity) {
    return TextOf(entity.GetAttributeValue(KavonAttributes::PlayerTurnLocation));
  };
  for (Entity* pawn : match.playmat->Descendents()) {
    if (pawn->name != EntityNames::Wendrik || dynamic_cast<KavonBoardNode*>(pawn->Parent())) continue;
    const bool isSettingUp =
        playmat.GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0) < SetupCheckpoints::Complete;
    if (isSettingUp && dynamic_cast<KavonPlayerEntity*>(pawn->Parent())) continue;

    const KavonPlayerEntity* owner = match.GetPlayerForFaction(Faction(*pawn));
    std::vector<std::string> hierarchy;
    for (const Entity* above = pawn->Parent(); above; above = above->Parent()) hierarchy.push_back(above->ToString());
    LogError(
        "Bad deser of a Wendrik pawn belonging to {} ({}) at [{}] during with moments ({}) ({}), endgame conditions "
        "({} {}) and info {}",
        owner ? owner->ToString() : "[No Owner Found]", owner ? EnumUtil::ToString(owner->faction) : "",
        JoinString(hierarchy, " -> "), owner ? turnLocation(*owner) : "", turnLocation(playmat),
        TrueOrFalse(match.WinnerExists()), TrueOrFalse(match.forceGameOver),
        match.GetThread(MatchThread::Main).DebugInfo());
  }
}

void restoreStates(KavonMatch& match) {
  for (Entity* entity : match.playmat->Descendents()) {
    if (auto* ability = dynamic_cast<IRestoresState*>(entity)) match.AddRestoreActions(ability->RestoreState());
  }
}

}  // namespace

void KavonMatch::resumeGame() {
  CheckSavedTree(*matchInitData);
  Match::playmat = playmat = &Create<KavonPlaymat>(*this, matchInitData->gameState->entities);
  activeAccountID = matchInitData->currentTurnPlayer;
  CheckRebuiltMatch(*this);
  returnPieces(*this);
  reportLostPawns(*this);
  restoreStates(*this);
  startTime = matchInitData->createdAt;
}

Entity& KavonMatch::CreateEntity(const SerializedEntity& stored, Entity* parent) {
  const ReadOnlyAttributes none;
  const ReadOnlyAttributes& attributes = stored.attributes ? *stored.attributes : none;
  if (const AbilityID ability = attributes.GetAttributeValue(CoreAttributes::AbilityIDAttribute)) {
    return KavonArchetypes::Instance().abilityFactory.CreateDeserializedEntity(ability, *this, stored, parent);
  }
  if (stored.entityName.starts_with(KavonBoardNode::NamePrefix)) return Create<KavonBoardNode>(*this, stored, parent);
  if (Entity* named = RebuildByName(*this, stored, parent)) return *named;
  if (Entity* seat = Seats::Rebuild(*this, stored, parent)) return *seat;
  if (attributes.HasAttribute(CoreAttributes::ArchID)) return Create<KavonPlayable>(*this, stored, parent);
  return Create<Entity>(*this, stored, parent);
}

}  // namespace game
