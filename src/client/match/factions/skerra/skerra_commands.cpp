#include "client/match/factions/skerra/skerra_commands.h"

#include <algorithm>
#include <vector>

#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/responder.h"
#include "game/attributes.h"

namespace client::match {
namespace {

// Asks which card to add to the decree, or what to do for a card of the decree. Even if there is only one choice, the
// player must confirm it, for two reasons. An added card binds the player in future turns. And while the decree is
// carried out, this question is the only chance to look at the decree before it goes on.
class SkerraDecreeSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  bool autoAdvance() override { return false; }

  // After the first card, the question also offers to take it back. None of this lies on the map.
  CommandPtr moveCamera() override {
    return Node().Kind() == "SkerraAddToDecree" ? nullptr : BasicEntityListSelectionCommand::moveCamera();
  }
};

class SkerraDecreeToAddToSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  CommandPtr moveCamera() override { return nullptr; }

  // Another tap on the chosen card cancels the choice of that card. The player can add up to two cards to the decree in
  // each turn. For the second card, the phase button can't cancel the choice, because it is disabled in this step.
  bool submitSelection(EntityID tapped) override {
    if (tapped != ChosenFirst(Node())) return BasicEntityListSelectionCommand::submitSelection(tapped);
    return responder.HasJustChosen(tapped) || responder.AttemptCancel();
  }
};

// Answers where a card goes that is removed from the decree. It can only return to the hand, so the player isn't asked.
class SkerraDecreeUndoSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  bool autoAdvance() override {
    answer(list().AvailableSelections().at(0));
    return true;
  }
};

// Chooses which card of the decree is used, so that the player isn't asked. Bird cards fit everywhere, so they are used
// last.
class SkerraExhaustDecreeCardSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  bool autoAdvance() override {
    const std::vector<EntityID> cards = list().AvailableSelections();
    if (cards.empty()) return false;
    answer(std::ranges::min(cards, {}, [&](EntityID card) {
      return entities[card].GetAttributeValue(KavonAttributes::Suit) == Suits::Bird;
    }));
    return true;
  }
};

}  // namespace

void RegisterSkerraCommands() {
  using SelectionCommands::Register;
  Register<SkerraDecreeSelectionCommand>("SkerraAddToDecree");
  Register<SkerraDecreeToAddToSelectionCommand>("SkerraDecreeToAddTo");
  Register<SkerraDecreeUndoSelectionCommand>("SkerraDecreeUndo");
  Register<SkerraDecreeSelectionCommand>("SkerraResolveDecree");
  Register<SkerraExhaustDecreeCardSelectionCommand>("SkerraExhaustDecreeCard");
}

}  // namespace client::match
