#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/attributes/attribute.h"
#include "foundation/commands/command.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace game {
struct MarkForOutrage;
struct RevealHand;
}  // namespace game
namespace client::ui {
class EntityComponent;
}

// Commands for cards that are revealed. They don't ask anything. Players, piles and cards that the client doesn't know
// are left out.

namespace client::match {

struct SelectCardPrompt;

// Shows cards in a prompt, and completes when the player has closed it.
class RevealCommand : public Command {
 public:
  // Closes the prompt, unless the player has already closed it.
  void Close();
  // Returns whether the prompt was closed by PutPagesAway(), so that the player may not have read it.
  bool WasPutAway() const;

 protected:
  explicit RevealCommand(std::vector<std::string> templateTags);

  // If `title` is empty, the cards are called the hand of `owner`. Without an owner, there is no title.
  Steps<Wait> show(std::vector<EntityComponent*> cards, const EntityComponent* owner, std::string title);

 private:
  const std::shared_ptr<SelectCardPrompt> prompt;
};

// Shows a hand of cards that the rules reveal. The sequence with this command waits until the player has closed the
// prompt.
class RevealHandCommand final : public RevealCommand {
 public:
  explicit RevealHandCommand(std::shared_ptr<RevealHand> message);

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const RevealHand> message;
};

// Shows the cards that an attribute of a player lists. If `titleKey` is empty, they are called the player's hand.
class RevealHandWithAttributeCommand final : public RevealCommand {
 public:
  RevealHandWithAttributeCommand(EntityID owningPlayerId, const ListKey<EntityID>& attribute, std::string titleKey,
                                 std::vector<std::string> templateFlavors);

 private:
  Steps<Wait> execute() override;

  const EntityID owningPlayerId;
  const ListKey<EntityID>& attribute;
  const std::string titleKey;
};

// Shows the cards in a pile of a faction, without a title. If `faction` is Factions::Invalid, the pile is one of the
// playmat.
class RevealCardPileCommand final : public RevealCommand {
 public:
  RevealCardPileCommand(Factions faction, std::string entityName, std::vector<std::string> templateTags);

 private:
  Steps<Wait> execute() override;

  const Factions faction;
  const std::string entityName;
};

// Records that a player had to show their hand because of an outrage.
class MarkForOutrageCommand final : public Command {
 public:
  explicit MarkForOutrageCommand(std::shared_ptr<MarkForOutrage> message);

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const MarkForOutrage> message;
};

}  // namespace client::match
