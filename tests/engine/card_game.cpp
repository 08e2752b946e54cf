/*
 * Runs a small card game on the engine: players draw up to three cards, play one and score its
 * value until the deck and the hands are empty. Settings describes the seats, Configure builds the
 * table or restores a saved one, and Start runs PlayGame, which yields turns that draw and then
 * play a card. The position, including the turn count, lives in the entity tree below the playmat,
 * so a game can be saved and continued from it.
 */
#include "engine/card_game.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/match/save_data.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/register.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/define_attributes.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

namespace card_game {

namespace CardGameAttributes {
DEFINE_ATTRIBUTES(CARD_GAME_ATTRIBUTES)
}

namespace {

using CardGameAttributes::CardValue;

constexpr int handSize = 3;
constexpr int deckSize = 12;

// Registers what a process needs before its first match. A few keys of different tables have the same number; then the
// first one counts.
void prepareProcess() {
  // Built once per process, on the first call; later calls hand the same table to Initialize
  // again.
  static const AttributeDefinitions definitions = [] {
    OrderedMap<int, const IAttributeDefinition*> keys;
    for (auto table :
         {CoreAttributes::DefinitionsList(), TCAttributes::DefinitionsList(), CardGameAttributes::DefinitionsList()}) {
      // try_emplace leaves an existing entry alone, so core attributes win over those of the TC
      // table, and these over the game's own.
      for (const IAttributeDefinition* key : table) keys.try_emplace(key->Key(), key);
    }
    std::vector<const IAttributeDefinition*> list;
    for (const auto& [number, key] : keys) list.push_back(key);
    return AttributeDefinitions(list);
  }();
  AttributeDefinitions::Initialize(definitions);
  RegisterEngine();
}

// A card belongs to whoever holds it.
class Card : public Entity {
 public:
  template <class... Args>
  explicit Card(Match& match, Args&&... args) : Entity(match, std::forward<Args>(args)...) {
    onMoveTo = [](Entity& card, Entity*, Entity* to) { card.owningPlayer = to->owningPlayer; };
  }
};

// Keeps the match under its full type, hiding the member of the base, so rules reach the players
// and the deck without a cast.
class CardRule : public Action {
 public:
  explicit CardRule(CardGameMatch& match) : Action(match), match(match) {}

 protected:
  CardGameMatch& match;
};

// Draws from the top of `from` into `to` until `count` cards have moved or the pile is empty.
// The pile is read anew for each card: drawing one may refill it.
class DrawCards : public Action {
 public:
  DrawCards(int count, Entity& from, Entity& to, Match& match) : Action(match), count(count), from(from), to(to) {}

 private:
  Steps<ActionPtr> execute() override;

  int count;
  Entity& from;
  Entity& to;
};

// The loop goes on when the yielded move is done, so the next test sees its result. A count of 3
// with 2 cards left moves 2; a count of 0 or less moves none.
Steps<ActionPtr> DrawCards::execute() {
  for (int drawn = 0; drawn < count && !from.Children().empty(); ++drawn)
    co_yield Make<Move>(*from.Children().front(), to, match);
}

// Plays the card that it is aimed at, for its owner.
class PlayCard : public CardRule {
 public:
  using CardRule::CardRule;

 private:
  // The points go to the player on turn, who stays the same throughout because PlayGame raises
  // OnTurn only after the turn. A card without a value adds 0.
  Steps<ActionPtr> execute() override {
    Entity& card = context->Target();
    CardPlayer& player = match.CurrentPlayer();
    co_yield Make<Move>(card, *player.played, match);
    co_yield Make<ModifyAttribute>(player, TCAttributes::Points, card.GetAttributeValue(CardValue, 0));
  }
};

class TakeTurn : public CardRule {
 public:
  using CardRule::CardRule;

 private:
  Steps<ActionPtr> execute() override {
    CardPlayer& player = match.CurrentPlayer();
    // The cast keeps the subtraction signed: a hand of 4 gives -1, for which nothing is drawn.
    const int missing = handSize - static_cast<int>(player.hand->Children().size());
    co_yield Make<DrawCards>(missing, *match.deck, *player.hand, match);
    auto pick = Make<SelectedFrom>(*player.hand, match);
    pick->Ask(player, "Choose a card");
    co_yield Targeting(Make<PlayCard>(match), pick);
  }
};

// Plays one turn after the other, in the order of the seats. A saved game goes on at the start of a turn.
class PlayGame : public CardRule {
 public:
  using CardRule::CardRule;

 private:
  Steps<ActionPtr> execute() override {
    // Only a new game saves its seats and initial state; a continued one has save data from
    // Configure.
    if (!match.saveData) {
      std::vector<PlayerInfoSaveData> seats;
      for (const CardPlayer* player : match.players)
        seats.push_back({player->accountID, player->name, !player->IsAI()});
      match.SaveInitialState(match.CurrentPlayer().accountID, match.State(), seats);
    }
    while (cardsLeft()) {
      const AccountID current = match.CurrentPlayer().accountID;
      const auto state = match.State();
      // The state dates from before the turn draws anything, so a restored game plays this turn
      // from its start, with the current player as the next one.
      match.SavePlayerTurn({.completedTurnPlayer = current,
                            .nextPlayer = current,
                            .gameState = state,
                            .turn = match.playmat->GetAttributeValue(TCAttributes::OnTurn, 0),
                            .clearDisplayActions = true});
      co_yield Make<TakeTurn>(match);
      // Counts turns without wrapping; CurrentPlayer takes the remainder. Raised before the turn,
      // it would make the next seat play.
      co_yield Make<ModifyAttribute>(*match.playmat, TCAttributes::OnTurn, 1);
    }
    co_yield match.GetGameResults();
  }

  // Hands are played out after the deck has run dry: with 2 seats the deck is empty after 8 turns,
  // and 4 more use up the last cards.
  bool cardsLeft() const {
    return !match.deck->Children().empty() ||
           std::ranges::any_of(match.players, [](CardPlayer* player) { return !player->hand->Children().empty(); });
  }
};

}  // namespace

CardPlayer::CardPlayer(Match& match, AccountID account, std::string name)
    : PlayerEntity(match, account, std::move(name)),
      hand(&Create<Pile>(match, "Hand", this)),
      played(&Create<Pile>(match, "Played", this)) {
  match.AddPlayer(*this);
}

// Relies on the base constructor to rebuild the children, and finds the piles by the names that
// the other constructor gave them.
CardPlayer::CardPlayer(Match& match, const SerializedEntity& stored, Entity* parent)
    : PlayerEntity(match, stored, parent), hand(GetChild("Hand")), played(GetChild("Played")) {
  match.AddPlayer(*this);
}

int CardPlayer::Points() const { return GetAttributeValue(TCAttributes::Points, 0); }

void CardPlayer::SelectFrom(const SelectionPtr& question) {
  if (brain) return brain(question);
  PlayerEntity::SelectFrom(question);
}

void CardGameMatch::Configure(std::shared_ptr<MatchInitData> initData) {
  Match::Configure(std::move(initData));
  // Keeps the messages in `sent`. The lambda holds `this`, so the match must stay where it is in
  // memory.
  host.messageDispatcher = [this](const AccountID& account, const MessagePtr& message) {
    sent.emplace_back(account, message);
  };
  saveData = matchInitData->saveData;
  if (matchInitData->gameState) {
    // Restored players add themselves to the match in their constructor, so no seats are created
    // here, and the deck is not shuffled again.
    playmat = &CreateEntity(matchInitData->gameState->entities, nullptr);
    deck = playmat->GetChild("Deck");
    return;
  }
  playmat = &Create<Entity>(*this, "Table");
  deck = &Create<Pile>(*this, "Deck");
  deck->MoveTo(playmat);
  for (int value = 1; value <= deckSize; ++value) {
    Entity& card = Create<Card>(*this, "Card");
    card.SetAttribute(CardValue, value);
    card.MoveTo(deck);
  }
  deck->Shuffle();
  for (const auto& seat : matchInitData->players) {
    CardPlayer& player = Create<CardPlayer>(*this, seat->accountID, "Player");
    player.SetAttribute(TCAttributes::IsAIPlayer, !seat->isHuman);
    // State starts at the playmat, so a player must stand below it to be saved.
    player.MoveTo(playmat);
  }
}

void CardGameMatch::Start() { Run(MatchThread::Main, Make<PlayGame>(*this)); }

// Turn 5 with 2 seats belongs to seat 1. A missing count reads as 0, and there must be at least
// one player.
CardPlayer& CardGameMatch::CurrentPlayer() {
  return *players[playmat->GetAttributeValue(TCAttributes::OnTurn, 0) % players.size()];
}

std::shared_ptr<SerializedGameState> CardGameMatch::State() {
  std::vector<AccountID> accounts;
  for (const CardPlayer* player : players) accounts.push_back(player->accountID);
  return Make<SerializeGameState>(*playmat, accounts, *this)->GetState();
}

PlayerEntity* CardGameMatch::GetPlayerEntity(const AccountID& account) {
  const auto found = std::ranges::find(players, account, &CardPlayer::accountID);
  return found == players.end() ? nullptr : *found;
}

// The stored name decides the type, so these names must match those given in Configure. Piles come
// back as plain entities.
Entity& CardGameMatch::CreateEntity(const SerializedEntity& stored, Entity* parent) {
  if (stored.entityName == "Player") return Create<CardPlayer>(*this, stored, parent);
  if (stored.entityName == "Card") return Create<Card>(*this, stored, parent);
  return Create<Entity>(*this, stored, parent);
}

// Building the action changes nothing yet: `over` is set when the thread runs it, after the last
// turn.
ActionPtr CardGameMatch::GetGameResults() {
  return Make<AnonymousAction>([this](Context) { over = true; }, *this);
}

ActionPtr CardGameMatch::GetPreAIDecisionAction(const SelectionPtr&) { return Make<NoopAction>(*this); }

// The first `persons` seats are human: 3 seats with 1 person give one human and two AI players.
// The seed is fixed, so that it does not vary between runs.
std::shared_ptr<MatchInitData> Settings(int seats, int persons) {
  prepareProcess();
  auto settings = Make<MatchInitData>(GameID::New());
  settings->randomSeed = 1234;
  for (int seat = 0; seat < seats; ++seat) {
    auto player = Make<PlayerMatchInitData>("Player " + std::to_string(seat));
    player->isHuman = seat < persons;
    settings->players.push_back(player);
  }
  return settings;
}

std::unique_ptr<CardGameMatch> NewGame(int seats, int persons) {
  auto match = std::make_unique<CardGameMatch>();
  match->Configure(Settings(seats, persons));
  return match;
}

// Answers for the first entity on offer, which must exist; a question of another kind throws
// std::bad_cast. Whether the card is among the targets is not checked here.
Value Play(const SelectionMessage& question, const Entity& card) {
  const auto& targets = dynamic_cast<const SelectionWithTargetsRequired&>(question);
  return Make<SelectionWithTargets>(question, targets.targetMap.begin()->first,
                                    TargetResponses{Make<EntityListTargetResponse>(std::vector{card.entityID})});
}

}  // namespace card_game
