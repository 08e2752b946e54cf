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
  // Leaves the match, and resumes it from the last file that it has written. Pointers to entities become invalid, but
  // their identifiers stay the same. The new match draws other random numbers than the old one would have.
  void Reload();

  // ---- The open question

  bool IsOver() const { return results != nullptr; }
  // Returns the open question, which must be of class T.
  template <class T = SelectionMessage>
  const T& Question() const {
    return dynamic_cast<const T&>(openQuestion());
  }
  Factions Asked() const;
  // The key of the prompt, and its text. Both are empty if the question has no prompt.
  std::string Prompt() const;
  std::string PromptText() const;
  // Returns whether the key of the prompt ends with `prompt`.
  bool IsAt(std::string_view prompt) const { return !IsOver() && Prompt().ends_with(prompt); }

  // The entities or abilities that can be chosen first, without the undo ability.
  std::vector<Entity*> Offered() const;
  // Returns the targets that can be chosen in the first step of `offered`.
  std::vector<Entity*> TargetsOf(const Entity& offered) const;
  // Returns for each entity the index of the clearing that it is or stands in, or -1.
  static std::vector<int> Clearings(const std::vector<Entity*>& entities);
  // Returns the first offered ability of a kind, or the first that a card carries; nullptr if there is none.
  Entity* OfferedAbility(const AbilityID& id) const;
  Entity* OfferedAbility(const Entity& card) const;
  int ButtonCount() const;
  bool CanUndo() const;

  // ---- Answers

  // Chooses one or several of the offered entities.
  void Choose(const Entity& entity);
  void ChooseAll(const std::vector<Entity*>& entities);
  // Chooses one of the offered entities, and targets for its first step.
  void Choose(const Entity& offered, const std::vector<Entity*>& targets);
  // Uses an offered ability, given by its kind or by the card that has it. A card in the hand is crafted this way.
  void Use(const AbilityID& ability, const std::vector<Entity*>& targets = {});
  void Use(const Entity& card, const std::vector<Entity*>& targets = {});
  void ChooseButton(int index);
  void ChooseNumber(int number) { ChooseButton(number); }
  // Passes, skips or cancels.
  void Decline();
  void Undo();
  // Sends any answer, unchecked. Like the answer of a client, it is converted to JSON and back.
  void Answer(const Value& answer);

  // ---- Getting on

  // Declines what may be declined, and else takes the first of what is offered. Never takes back a step.
  void AnswerByDefault();
  // What AnswerByDefault() has to know: whether the player needn't choose; the entities for which targets are chosen
  // (for a list of entities, one that nobody picks); how many targets one of them needs; and the buttons that can be
  // pressed.
  bool MayDecline() const;
  std::vector<Entity*> Offering() const;
  int TargetsNeeded(const Entity& offering) const;
  std::vector<int> EnabledButtons() const;
  // Answers by default until the condition holds, or until IsAt() a prompt. Does nothing if that is so already.
  void PlayUntil(const std::function<bool()>& isThere);
  void PlayUntil(std::string_view prompt);
  void PlayUntil(Factions asked, std::string_view prompt);
  // Plays until the first question in a turn.
  void FinishSetup();
  // Plays until the first question in the next turn of that faction.
  void PlayToTurnOf(Factions faction);

  // ---- Arranging. This sends no messages and keeps the open question, so call JumpTo() or AskAgain() afterwards.

  // These take pieces from the supply of the faction.
  void PutWarriors(Factions faction, int count, Entity& place);
  Entity& PutBuilding(Factions faction, BuildingTypes type, KavonBoardNode& node);
  Entity& PutToken(Factions faction, TokenTypes type, KavonBoardNode& node);
  // Moves the pieces of all factions to where they go when they are removed.
  void Clear(KavonBoardNode& node);
  // A new card: `PutCard(archetypes::AmbushBird, *Player(OstrelBryx).hand)`.
  Entity& PutCard(const ArchetypeID& card, Entity& pile);
  // Replaces the player's hand with new cards.
  std::vector<Entity*> SetHand(Factions faction, const std::vector<ArchetypeID>& cards);
  // The next battle rolls these, unless a computer player draws a number before.
  void LoadDice(int first, int second);

  // Drops whatever runs, saves the game as it is, and goes on from there as a resumed match does. Unlike Reload(), this
  // keeps the entities.
  void AskAgain();
  // Like AskAgain(), but in the turn of that faction, at that turn location. Earlier steps can't be undone.
  void JumpTo(Factions faction, int checkpoint = Checkpoints::TurnStart);

  // ---- What has happened

  // The pieces of a faction that stand there.
  static std::vector<Entity*> Pieces(Factions faction, PieceTypes type, const Entity& place);
  static int Warriors(Factions faction, const Entity& place);
  int Points(Factions faction) { return VictoryPoints(Player(faction)); }
  Entity& Find(const EntityID& id) { return *match->entities.at(id); }

  // The lines of the game log as plain text, or their keys. Lines that were undone are left out.
  std::vector<std::string> Log() const;
  std::vector<std::string> LogKeys() const;
  // What the players were told since the last call: see Onlooker.
  std::vector<std::string> Told() { return onlooker.TakeTold(); }
  // Which of the watched events have been fired since the last call. Watching may begin before the match does.
  void Watch(std::vector<std::string> names);
  std::vector<std::string> Events() { return std::exchange(events, {}); }

  // What the host has received. A test may empty `messages`.
  struct Sent {
    AccountID to;  // empty for everybody
    MessagePtr message;
  };
  std::vector<Sent> messages;
  std::optional<Mirror> mirror;  // only if a test sets one; begins again with each match, even a reloaded one
  std::optional<SaveData> savedFile;
  std::shared_ptr<GameResults> results;

  // If this is false, the match also stops at the questions to the computer, which answers them when `loop` runs.
  bool computerPlaysOn = true;
  // Called when a match is about to start, has sent a message, or has saved.
  virtual void beforeStart() {}
  virtual void afterMessage(const MessagePtr&) {}
  virtual void afterSave(const SaveData&) {}
  // Goes on to the next question, after an answer that didn't come from the test.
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
