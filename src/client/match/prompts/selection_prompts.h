#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"
#include "client/ui/prompts/prompt.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

// Most of the prompts in which a player answers a question of the match. The template of a prompt is found by the name
// of its class and its TemplateLookupTags.

namespace client::match {

class SelectionNode;

// A prompt that may belong to one step of a question. It then closes when that step is over.
class SelectionPrompt : public IPrompt {
 public:
  // nullptr if the prompt only shows something.
  std::shared_ptr<const SelectionNode> Step;
  // While this is true, the player can't answer or close the prompt, because they may not have noticed it yet.
  bool ComesAsSurprise = false;
  // Whether PutPagesAway() has closed the prompt, and not the player.
  bool WasPutAway = false;

  bool MayDismiss() const;
  // Called when the player closes the prompt. Does nothing unless MayDismiss(), or while ComesAsSurprise.
  void Dismiss() override;
  // Called when the code that opened the prompt closes it. Does nothing once it is resolved.
  void Withdraw();
  // Returns whether the prompt has ended without an answer, by Dismiss() or Withdraw().
  bool Dismissed() const { return dismissed; }

 private:
  bool dismissed = false;
};

// Shows entities. Taps on them go to the command that has opened the prompt, not to the prompt.
class EntitiesPrompt : public SelectionPrompt {
 public:
  std::vector<EntityComponent*> Choices;
};

// A prompt in which one entity is chosen.
class ChooseEntityPrompt : public EntitiesPrompt {
 public:
  // Empty without an answer.
  EntityID Result;

  // Only the first answer counts. An empty `result` withdraws the prompt.
  void Resolve(EntityID result);
};

// Also used for cards that are only shown, not chosen.
struct SelectCardPrompt : ChooseEntityPrompt {
  bool YieldsTo(const IPrompt&) const override { return true; }
};
struct SelectAPlayerPrompt : ChooseEntityPrompt {};
struct BuyEbblingServicesPrompt : ChooseEntityPrompt {};
struct VessasSelectOutcastPrompt : ChooseEntityPrompt {};
struct OstrelBryxSelectBuildingPrompt : ChooseEntityPrompt {};

// A prompt in which several entities are picked, and then confirmed.
class MultiEntitySelectPrompt : public EntitiesPrompt {
 public:
  int MinToSelect = 0;
  int MaxToSelect = 0;
  bool ShowCounter = false;
  // The weight of each choice. The choices are copies of entities, and the keys are the IDs of the originals. If this
  // is set, MinToSelect and MaxToSelect are weights, too.
  std::optional<OrderedMap<EntityID, int>> Weights;

  // Returns the picked choices, in the order in which they were picked.
  const std::vector<EntityID>& Result() const { return picked; }
  bool Contains(EntityID choice) const;
  void SetSelected(EntityID choice, bool selected);
  int EntityWeight(EntityID choice) const;
  // Returns the total weight of the picked choices; without Weights, their number.
  int Count() const;

  bool Resolvable() const;
  // Confirms the picked choices, if Resolvable(). Does nothing while ComesAsSurprise.
  void Resolve();

  bool YieldsTo(const IPrompt&) const override { return true; }

 private:
  std::vector<EntityID> picked;
};

// A prompt in which a number is set and then confirmed. It begins at 1, or at the nearest allowed number.
class SelectIntegerForEntityPrompt : public SelectionPrompt {
 public:
  SelectIntegerForEntityPrompt(int minToSelect, int maxToSelect);

  const int MinToSelect;
  const int MaxToSelect;
  // The number that a lesson wants.
  std::optional<int> FilteredChoice;

  int Result() const { return number; }
  // Keeps the number within the limits.
  void SetResult(int wanted);
  void Resolve() { markResolved(); }

 private:
  int number = 0;
};

// Shows the item supply, the dominance cards and the discards. If a question opens this prompt, it closes with that
// question.
struct ShopPrompt : SelectionPrompt {
  explicit ShopPrompt(Factions faction = Factions::Invalid) : Faction(faction) {}

  const Factions Faction;

  bool YieldsTo(const IPrompt&) const override { return true; }
};

}  // namespace client::match
