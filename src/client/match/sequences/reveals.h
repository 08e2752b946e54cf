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

// Cards that are only shown. A player, pile or card that the client doesn't know is passed over.

namespace client::match {

struct SelectCardPrompt;

// Shows cards, and completes when the player has put them away.
class RevealCommand : public Command {
 public:
  // Puts them away for the player.
  void Close();

 protected:
  explicit RevealCommand(std::vector<std::string> templateTags);

  // With an owner and no title, they are called that player's hand.
  Steps<Wait> show(std::vector<EntityComponent*> cards, const EntityComponent* owner, std::string title);

 private:
  const std::shared_ptr<SelectCardPrompt> prompt;
};

// A hand that the rules show. Its sequence waits meanwhile.
class RevealHandCommand final : public RevealCommand {
 public:
  explicit RevealHandCommand(std::shared_ptr<RevealHand> message);

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const RevealHand> message;
};

// The cards that an attribute of a player lists. `titleKey` may be empty.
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

// A pile of a faction, or else of the playmat, without a title.
class RevealCardPileCommand final : public RevealCommand {
 public:
  RevealCardPileCommand(Factions faction, std::string entityName, std::vector<std::string> templateTags);

 private:
  Steps<Wait> execute() override;

  const Factions faction;
  const std::string entityName;
};

// Notes at a player that an outrage has made the hand known.
class MarkForOutrageCommand final : public Command {
 public:
  explicit MarkForOutrageCommand(std::shared_ptr<MarkForOutrage> message);

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const MarkForOutrage> message;
};

}  // namespace client::match
