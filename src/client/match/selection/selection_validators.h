#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/validation/validators.h"
#include "client/ui/views/entity_view.h"

// Conditions that depend on the open question, for the resolvers of client/ui/validation.

namespace client::match {

class SelectionNode;

// Judges anew when the step changes, or the entity of the view above it does.
class StepValidator : public Component, public IValidator {
 protected:
  // Either may be none.
  virtual bool judge(const SelectionNode* step, const EntityComponent* entity) const = 0;

 private:
  void onStart() final;
  void onUpdate() final;

  Ref<EntityView> view;
  const EntityComponent* judgedEntity = nullptr;
  std::optional<std::uint64_t> judgedVersion;
};

// The step offers the view's entity.
class AvailableSelectionValidator final : public StepValidator {
 public:
  RECORD(AvailableSelectionValidator);

 private:
  bool judge(const SelectionNode* step, const EntityComponent* entity) const override;
};

// The step offers something below the view's entity.
class SelectableChildValidator final : public StepValidator {
 public:
  RECORD(SelectableChildValidator);

 private:
  bool judge(const SelectionNode* step, const EntityComponent* entity) const override;
};

// No lesson forbids the view's entity.
class SelectionFilterValidator final : public StepValidator {
 public:
  RECORD(SelectionFilterValidator);

 private:
  bool judge(const SelectionNode* step, const EntityComponent* entity) const override;
};

class selectionKindValidator final : public StepValidator {
 public:
  std::string selectionKind;

  RECORD(selectionKindValidator);

 private:
  bool judge(const SelectionNode* step, const EntityComponent*) const override;
};

// A battle is shown in its own scene, and no prompt is put aside to look at the board.
class InBattleValidator final : public Component, public IValidator {
 public:
  RECORD(InBattleValidator);

 private:
  void onUpdate() override;
};

}  // namespace client::match
