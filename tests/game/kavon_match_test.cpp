/*
 * Supplies the fixture that builds, sets up and reloads matches whose released factions are played
 * by a plain seat. Settings makes the data for a match, Begin turns it into a match that is set
 * up, and Reload passes the saved state through Begin again. The plain seat asks nothing during
 * setup and has simple rules for lost pieces, so a test can run without any faction's own
 * behaviour.
 */
#include "game/kavon_match_test.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "foundation/messages/match_state.h"
#include "game/entities/player_setup_action.h"
#include "game/entities/seats.h"
#include "game/register.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

class PlainSetup : public PlayerSetupAction {
 public:
  explicit PlainSetup(KavonPlayerEntity& player) : PlayerSetupAction(player.match), faction(player.faction) {}
  bool RequiresPlayerInput() const override { return false; }

 private:
  Steps<ActionPtr> execute() override {
    // This is the only step of the setup: it moves the turn location on to the number after this
    // faction's.
    co_yield ChangeAttribute(*match.playmat, KavonAttributes::PlayerTurnLocation,
                             KavonMatch::NextSetupPlayerTurnNumForFaction(faction));
  }

  Factions faction;
};

}  // namespace

std::shared_ptr<PlayerSetupAction> PlainSeat::GetSetupActions() { return Make<PlainSetup>(*this); }

Entity& PlainSeat::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  // Where a warrior goes depends on who removes it. Other pieces return to this seat's own areas,
  // and whatever is not a building is treated as a token.
  if (PieceType(piece) == PieceTypes::Warrior) return GetWarriorRemoveDestination(causePlayer);
  return PieceType(piece) == PieceTypes::Building ? *buildingsArea : *tokensArea;
}

// The first pieces in the clearing fall.
Steps<ActionPtr> PlainSeat::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  // Pieces are collected before the removal, which would otherwise change the children during the
  // loop. With damage 2 and three own pieces, the first two fall.
  std::vector<Entity*> pieces;
  for (Entity* piece : nodeWhereBattleWas->Children()) {
    if (std::ssize(pieces) < damageAmt && Faction(*piece) == faction) pieces.push_back(piece);
  }
  // The source must belong to a KavonPlayerEntity, or the cast throws.
  auto& cause = dynamic_cast<KavonPlayerEntity&>(*source->owningPlayer);
  if (!pieces.empty()) co_yield RemoveThesePieces(pieces, cause, true, true, nullptr);
}

KavonMatchTest::KavonMatchTest() {
  // Registration comes first so that the plain seats added next take the place of the regular
  // ones.
  RegisterGame();
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<PlainSeat>("PlainSeat", {faction});
}

// Gives the factions their own seats back.
KavonMatchTest::~KavonMatchTest() { RegisterGame(); }

std::shared_ptr<KavonMatchInitData> KavonMatchTest::Settings(const std::vector<Factions>& factions) {
  auto settings = Make<KavonMatchInitData>(engine::GameID::New());
  // A fixed seed gives the same random results in each run.
  settings->randomSeed = 42;
  settings->options["matchType"] = "Solo";
  for (Factions faction : factions) {
    auto seat = Make<KavonPlayerMatchInitData>(EnumUtil::ToString(faction));
    seat->faction = faction;
    // Counted before the seat is added, so the first seat gets 1.
    seat->playerStartingOrder = static_cast<int>(settings->kavonPlayers.size()) + 1;
    settings->kavonPlayers.push_back(seat);
  }
  return settings;
}

KavonMatch& KavonMatchTest::Begin(std::shared_ptr<KavonMatchInitData> settings) {
  match = std::make_unique<KavonMatch>();
  match->Configure(std::move(settings));
  match->SetupMatch();
  return *match;
}

KavonMatch& KavonMatchTest::Reload() {
  auto settings = match->matchInitData->KavonClone();
  settings->gameState =
      JSON::Parse<std::shared_ptr<SerializedGameState>>(JSON::ToJSON(match->WholeState()->GetState()));
  settings->currentTurnPlayer = match->activeAccountID;
  settings->createdAt = match->startTime;
  // Everything needed has been copied out by now. Dropping the old match first means that two
  // never exist side by side, and references into it end here.
  match.reset();
  return Begin(std::move(settings));
}

std::string KavonMatchTest::State() { return JSON::ToJSON(match->WholeState()->GetState()); }

KavonEntity& KavonMatchTest::Place(Factions faction, PieceTypes type, Entity& node) {
  // The entity name is the same for all types. The attributes tell pieces apart, and they are set
  // before the move so that the piece arrives complete.
  KavonEntity& piece = Create<KavonEntity>(*match, EntityNames::Warrior, match->GetPlayerForFaction(faction));
  piece.SetAttribute(KavonAttributes::PieceType, type);
  piece.SetAttribute(KavonAttributes::Faction, faction);
  piece.MoveTo(node);
  return piece;
}

}  // namespace game
