#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/match/save_data.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/kavon_match_test.h"
#include "game/mirror.h"
#include "game/onlooker.h"
#include "game/records/game_messages.h"
#include "game/turn/checkpoints.h"

namespace game {

using testing::Contains;
using testing::Not;

// A whole match of the real factions, run as a host runs it. The test answers for the persons; after each answer the
// match stands at the next question to one of them, or is over.
//
//   Start({OstrelBryx, SkerraDynasties});
//   FinishSetup();
//   PutWarriors(OstrelBryx, 3, Node(4));
//   PutToken(OstrelBryx, TokenTypes::Wood, Node(4));
//   JumpTo(OstrelBryx, Checkpoints::Daylight);
//   PlayUntil("OstrelBryxChoicePhase");
//   Use(abilities::BuildAbility, {&Node(4)});
//   Reload();
//   EXPECT_EQ(Log().back(), "Ostrel Bryx builds a sawmill.");
//
// Every run is the same, down to the identifiers. The test fails for an error in the log that it doesn't expect, and
// for a question or a line of the game log that doesn't read as English. It ends at once when it gives an answer that
// wasn't offered, or waits for a question that doesn't come.
class PlayedMatchTest : public KavonMatchTest {
 protected:
  PlayedMatchTest();
  ~PlayedMatchTest() override;

  // ---- The match

  // A game of persons who sit in this order, on the autumn map with its printed suits.
  static std::shared_ptr<KavonMatchInitData> Settings(const std::vector<Factions>& factions);
  // Starts another match in place of the current one.
  void Start(std::shared_ptr<KavonMatchInitData> settings);
  void Start(const std::vector<Factions>& factions) { Start(Settings(factions)); }
  // Leaves the match, and goes on from the file that it has last written. Pointers to entities are void afterwards;
  // their identifiers hold. What the new match draws by chance is not what the old one would have drawn.
  void Reload();

  // ---- The open question

  bool IsOver() const { return results != nullptr; }
  // Its class must be the one that is asked for.
  template <class T = SelectionMessage>
  const T& Question() const {
    return dynamic_cast<const T&>(openQuestion());
  }
  Factions Asked() const;
  // The key of the prompt, and how it reads. Both are empty where there is none.
  std::string Prompt() const;
  std::string PromptText() const;
  // Whether the key of the prompt ends so.
  bool IsAt(std::string_view prompt) const { return !IsOver() && Prompt().ends_with(prompt); }

  // The entities or abilities that can be chosen first, without the undo ability.
  std::vector<Entity*> Offered() const;
  // Those that can be chosen in the first step of one of them.
  std::vector<Entity*> TargetsOf(const Entity& offered) const;
  // The indices of the clearings that these are or stand in, in their order.
  static std::vector<int> Clearings(const std::vector<Entity*>& entities);
  // The first offered ability of a kind, or the first that a card carries; none when there is none.
  Entity* OfferedAbility(const AbilityID& id) const;
  Entity* OfferedAbility(const Entity& card) const;
  int ButtonCount() const;
  bool CanUndo() const;

  // ---- Answers

  // Of the entities that are offered.
  void Choose(const Entity& entity);
  void ChooseAll(const std::vector<Entity*>& entities);
  // One of them, and entities for its first step.
  void Choose(const Entity& offered, const std::vector<Entity*>& targets);
  // An ability of that kind, or that of a card: a card in the hand is crafted so.
  void Use(const AbilityID& ability, const std::vector<Entity*>& targets = {});
  void Use(const Entity& card, const std::vector<Entity*>& targets = {});
  void ChooseButton(int index);
  void ChooseNumber(int number) { ChooseButton(number); }
  // Passes, skips or cancels.
  void Decline();
  void Undo();
  // Any answer, as it stands. It goes through its JSON text, as that of a client does.
  void Answer(const Value& answer);

  // ---- Getting on

  // Declines what may be declined, and else takes the first of what is offered. Never takes back a step.
  void AnswerByDefault();
  // What such an answer has to know: whether there is no need to choose; for whom targets are chosen, which for a list
  // of entities is one that nobody picks; how many of them make an answer; and the buttons that can be pressed.
  bool MayDecline() const;
  std::vector<Entity*> Offering() const;
  int TargetsNeeded(const Entity& offering) const;
  std::vector<int> EnabledButtons() const;
  // Answers by default until the condition holds, or until IsAt() a prompt; that may be at once.
  void PlayUntil(const std::function<bool()>& isThere);
  void PlayUntil(std::string_view prompt);
  void PlayUntil(Factions asked, std::string_view prompt);
  // Until the first question in a turn.
  void FinishSetup();
  // Until the first question in the next turn of that faction.
  void PlayToTurnOf(Factions faction);

  // ---- Arranging. Nobody is told, and the open question stays as it is: follow this with JumpTo() or AskAgain().

  // These take pieces from the supply of the faction.
  void PutWarriors(Factions faction, int count, Entity& place);
  Entity& PutBuilding(Factions faction, BuildingTypes type, KavonBoardNode& node);
  Entity& PutToken(Factions faction, TokenTypes type, KavonBoardNode& node);
  // The pieces of all factions go where they would when they are removed.
  void Clear(KavonBoardNode& node);
  // A new card: `PutCard(archetypes::AmbushBird, *Player(OstrelBryx).hand)`.
  Entity& PutCard(const ArchetypeID& card, Entity& pile);
  // New cards in place of those that the player holds.
  std::vector<Entity*> SetHand(Factions faction, const std::vector<ArchetypeID>& cards);
  // The next battle rolls these, unless a computer player draws a number before.
  void LoadDice(int first, int second);

  // Drops whatever runs, saves the game as it is, and goes on from there as a resumed match does. Unlike Reload(), this
  // keeps the entities.
  void AskAgain();
  // The same in the turn of that faction, at that turn location. No step before can be taken back.
  void JumpTo(Factions faction, int checkpoint = Checkpoints::TurnStart);

  // ---- What has happened

  // The pieces of a faction that stand there.
  static std::vector<Entity*> Pieces(Factions faction, PieceTypes type, const Entity& place);
  static int Warriors(Factions faction, const Entity& place);
  int Points(Factions faction) { return VictoryPoints(Player(faction)); }
  Entity& Find(const EntityID& id) { return *match->entities.at(id); }

  // The game log as the match keeps it, without the lines that were taken back: see PlainText(). And their keys.
  std::vector<std::string> Log() const;
  std::vector<std::string> LogKeys() const;
  // What the players were told since the last call: see Onlooker.
  std::vector<std::string> Told() { return onlooker.TakeTold(); }
  // Which of the watched events have been fired since the last call. Watching may begin before the match does.
  void Watch(std::vector<std::string> names);
  std::vector<std::string> Events() { return std::exchange(events, {}); }

  // What the host was handed. A test may empty the messages.
  struct Sent {
    AccountID to;  // none for everybody
    MessagePtr message;
  };
  std::vector<Sent> messages;
  std::optional<Mirror> mirror;  // where a test sets one; it starts anew with each match, a reloaded one too
  std::optional<SaveData> savedFile;
  std::shared_ptr<GameResults> results;

  // Without this, the match also stops at the questions to the computer; `loop` answers them when it runs.
  bool computerPlaysOn = true;
  // For a test that takes part in the hosting: a match is about to start, has sent a message, or has saved.
  virtual void beforeStart() {}
  virtual void afterMessage(const MessagePtr&) {}
  virtual void afterSave(const SaveData&) {}
  // After an answer that the test hasn't given itself: goes on to the next question.
  void settle();

 private:
  void host(std::shared_ptr<KavonMatchInitData> settings);
  void listenTo(const std::string& event);
  bool personIsAsked() const;
  const SelectionMessage& openQuestion() const;
  void answerWith(const EntityID& offered, const std::vector<Entity*>& targets);
  std::vector<std::shared_ptr<LocalizableText>> logLines() const;

  Onlooker onlooker;
  std::shared_ptr<KavonMatchInitData> scenario;
  std::vector<std::string> watched;
  std::vector<std::string> events;
  bool isReplaying = false;  // a resumed match shows what was told before
};

}  // namespace game
