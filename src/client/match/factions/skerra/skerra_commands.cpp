#include "client/match/factions/skerra/skerra_commands.h"

#include <algorithm>
#include <vector>

#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/responder.h"
#include "game/attributes.h"

namespace client::match {
namespace {

// The card to add, and what to do for a card of the decree. An only choice is made by hand too: it binds the player for
// turns to come, or is the one look at the decree before it goes on.
class SkerraDecreeSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  bool autoAdvance() override { return false; }
};

class SkerraDecreeToAddToSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  CommandPtr moveCamera() override { return nullptr; }

  // For the second card the phase button is off in this step, so another tap puts the card back.
  bool submitSelection(EntityID tapped) override {
    if (tapped != ChosenFirst(Node())) return BasicEntityListSelectionCommand::submitSelection(tapped);
    return responder.HasJustChosen(tapped) || responder.AttemptCancel();
  }
};

// A card that is taken back can only go to the hand.
class SkerraDecreeUndoSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  bool autoAdvance() override {
    answer(list().AvailableSelections().at(0));
    return true;
  }
};

// A bird fits everywhere, so it is used last.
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
