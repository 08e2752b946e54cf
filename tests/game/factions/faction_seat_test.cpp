/*
 * Provides the shared groundwork for tests of single factions: seating them, placing pieces,
 * recording a battle, running steps and answering questions. The constructor registers the seats
 * and Begin() starts the match and attaches the onlooker, so the helpers that use the match work
 * after Begin(). Through the onlooker, Asked() can tell who got the last question.
 */
#include "game/factions/faction_seat_test.h"

#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "game/entities/seats.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

namespace game {

// The constructor of SeatTest has already run here, so these registrations come after its own and
// before a test can begin a match.
FactionSeatTest::FactionSeatTest() {
  RegisterWendrik();
  RegisterEbblingCompany();
  RegisterVessaCult();
  RegisterAutomatedOpponents();
}

void FactionSeatTest::Begin(std::shared_ptr<KavonMatchInitData> settings) {
  SeatTest::Begin(std::move(settings));
  // Attached once the match has begun, and again with each new match. The callback keeps a pointer
  // to this fixture and looks up the current match when a message comes.
  match->host.messageDispatcher = [this](const AccountID& account, const MessagePtr& message) {
    onlooker.See(*match, account, message);
  };
}

std::vector<Entity*> FactionSeatTest::Deploy(const Entity& supply, int count, Entity& to) {
  // The pointers are copied first because moving a piece changes the list of children that they
  // come from. The supply must hold at least this many.
  const std::vector<Entity*> pieces(supply.Children().begin(), supply.Children().begin() + count);
  for (Entity* piece : pieces) piece->MoveTo(to);
  return pieces;
}

Entity& FactionSeatTest::Item(ItemTypes type, Entity& area, std::vector<Statuses> statuses) {
  Entity& item = Create<KavonItem>(*match, type);
  item.SetAttribute(KavonAttributes::StatusList, std::move(statuses));
  item.MoveTo(area);
  return item;
}

void FactionSeatTest::Fight(Factions attacker, Factions defender, int clearing, Factions ally) {
  // This is just the record: no dice are rolled and nobody is asked. Without an ally that field
  // stays as it was created.
  auto battle = Make<CombatInfo>();
  battle->attacker = Player(attacker).accountID;
  battle->defender = Player(defender).accountID;
  if (ally != Factions::Invalid) battle->alliedAttacker = Player(ally).accountID;
  battle->nodeToBattleIn = Node(clearing).entityID;
  match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
}

std::vector<std::string> FactionSeatTest::RunSteps(std::function<Steps<ActionPtr>()> steps) {
  return Run(AsAction(std::move(steps), *match));
}

std::vector<std::string> FactionSeatTest::Hit(Factions victim, int hits, Factions source, int clearing) {
  // The arguments are copied into the closure, so it doesn't depend on this call still being
  // active when the steps run.
  return RunSteps([=, this] { return Player(victim).GetDamageActions(hits, &Player(source), &Node(clearing)); });
}

std::vector<std::string> FactionSeatTest::ChooseAll(const std::vector<Entity*>& entities) {
  // The open question must be one with targets, or the cast throws. The answer goes to the first
  // entry of its map, which suits questions that have just one.
  const auto& asked = dynamic_cast<const SelectionWithTargetsRequired&>(*question);
  auto list = Make<EntityListTargetResponse>();
  for (const Entity* entity : entities) list->entityList.push_back(entity->entityID);
  return Answer(asked.targetMap.begin()->first, {list});
}

Factions FactionSeatTest::Asked() {
  const KavonPlayerEntity* asked = match->GetPlayerEntity(onlooker.asked);
  // An account that belongs to no seat gives Invalid.
  return asked ? asked->faction : Factions::Invalid;
}

namespace {

using enum Factions;

TEST_F(FactionSeatTest, AutomatedOpponentsWithoutScriptsSitDownSurviveAReloadAndRefuseToPlay) {
  Begin({MechanicalOstrel, ElectricSkerra, AutomatedAlliance, Wendbot});
  // Loading gives the holders of abilities an owner, so they get theirs before the states are compared.
  for (KavonPlayerEntity* player : match->players) player->SetPlayer(player);
  const std::string before = State();
  Reload();
  // Comparing inside EXPECT_TRUE keeps a failure from printing both states in full.
  EXPECT_TRUE(State() == before);
  for (KavonPlayerEntity* player : match->players) {
    // The message has to begin with the faction's own name, so the matcher is built anew for each
    // seat.
    const auto refusal = testing::ThrowsMessage<std::logic_error>(
        testing::StartsWith(EnumUtil::ToString(player->faction) + " can't be played"));
    EXPECT_THAT([&] { player->GetSetupActions(); }, refusal);
    EXPECT_THAT([&] { player->GetDaylightActions(); }, refusal);
  }
  EXPECT_TRUE(Seats::CanPlay(OstrelBryx));
  EXPECT_FALSE(Seats::CanPlay(DunmereDuchy));
}

}  // namespace
}  // namespace game
