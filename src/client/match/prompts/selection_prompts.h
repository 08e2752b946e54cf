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

// What a match asks in prompts. Each finds its template by the name of its class and its TemplateLookupTags.

namespace client::match {

class SelectionNode;

// A prompt that a step of a question puts up, and takes down when the step is over.
class SelectionPrompt : public IPrompt {
 public:
  // None for what is only looked at.
  std::shared_ptr<const SelectionNode> Step;

  bool MayDismiss() const;
  // By the player.
  void Dismiss() override;
  // By whoever asked. Does nothing once it is resolved.
  void Withdraw();
  // It has ended without an answer, in either way.
  bool Dismissed() const { return dismissed; }

 private:
  bool dismissed = false;
};

// Shows entities. Taps on them reach the command that asked, not the prompt.
class EntitiesPrompt : public SelectionPrompt {
 public:
  std::vector<EntityComponent*> Choices;
};

// One of them is chosen.
class ChooseEntityPrompt : public EntitiesPrompt {
 public:
  // None without an answer.
  EntityID Result;

  // The first answer counts; none withdraws it.
  void Resolve(EntityID result);
};

// Also for cards that are only shown.
struct SelectCardPrompt : ChooseEntityPrompt {
  bool YieldsTo(const IPrompt&) const override { return true; }
};
struct SelectAPlayerPrompt : ChooseEntityPrompt {};
struct BuyEbblingServicesPrompt : ChooseEntityPrompt {};
struct VessasSelectOutcastPrompt : ChooseEntityPrompt {};
struct OstrelBryxSelectBuildingPrompt : ChooseEntityPrompt {};

// Some of them are picked, and then confirmed.
class MultiEntitySelectPrompt : public EntitiesPrompt {
 public:
  int MinToSelect = 0;
  int MaxToSelect = 0;
  bool ShowCounter = false;
  // By the entities that the choices are copies of. With them, both limits are weights.
  std::optional<OrderedMap<EntityID, int>> Weights;

  // In the order of picking.
  const std::vector<EntityID>& Result() const { return picked; }
  bool Contains(EntityID choice) const;
  void SetSelected(EntityID choice, bool selected);
  int EntityWeight(EntityID choice) const;
  // The weight of all that are picked.
  int Count() const;

  bool Resolvable() const;
  // Does nothing unless it is resolvable.
  void Resolve();

  bool YieldsTo(const IPrompt&) const override { return true; }

 private:
  std::vector<EntityID> picked;
};

// A number is dialled, and then confirmed. It begins at one, or as near to that as it may.
class SelectIntegerForEntityPrompt : public SelectionPrompt {
 public:
  SelectIntegerForEntityPrompt(int minToSelect, int maxToSelect);

  const int MinToSelect;
  const int MaxToSelect;
  // What a lesson wants.
  std::optional<int> FilteredChoice;

  int Result() const { return number; }
  // Stays within the limits.
  void SetResult(int wanted);
  void Resolve() { markResolved(); }

 private:
  int number = 0;
};

// The supply and the discards. Where a question opens it, it closes with that question.
struct ShopPrompt : SelectionPrompt {
  explicit ShopPrompt(Factions faction = Factions::Invalid) : Faction(faction) {}

  const Factions Faction;

  bool YieldsTo(const IPrompt&) const override { return true; }
};

}  // namespace client::match
