#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace platform {
class Label;
}

namespace framework::menus {

// All of a MultiResultDialog that doesn't depend on the type of its answers.
class AnswersDialog : public DialogRenderer, public IInterstitial {
 public:
  Ref<Label> message;
  // A button for each answer, in their order. The last one also serves all that follow.
  std::vector<TemplatePtr> actionButtonTemplates;
  Ref<SceneObject> buttonParent;

  bool wasCanceled = false;

  Steps<Wait> Show() override;
  // Also ends when the dialog goes.
  Steps<Wait> WaitUntilResolved();
  void Event_Cancel();

  RECORD(AnswersDialog);

 protected:
  void ask(const std::string& question, const std::vector<std::string>& labels);
  virtual void clearResult() = 0;
  virtual void choose(std::size_t answer) = 0;
  virtual bool isDialogResolved() const = 0;

 private:
  void reactToBackKey() override { Event_Cancel(); }

  std::vector<Subscription> clicks;
};

// A question with any number of answers, each a button:
//
//   auto& dialog = Finder::FindOrThrow<MultiResultDialogInt>();
//   dialog.WithMessage(L::LT("continuegame.message"), {{L::LT("continuegame.continue"), 0}, ...});
//   co_yield Each(dialog.ShowOnStack());
//   co_yield Each(dialog.WaitUntilResolved());
template <class T>
class MultiResultDialog : public AnswersDialog {
 public:
  struct ResultMapping {
    std::string LabelText;
    T Result;
  };

  T Result{};

  void WithMessage(const std::string& question, std::vector<ResultMapping> answers) {
    mappings = std::move(answers);
    std::vector<std::string> labels;
    for (const ResultMapping& each : mappings) labels.push_back(each.LabelText);
    ask(question, labels);
  }

 private:
  void choose(std::size_t answer) override { Result = mappings.at(answer).Result; }

  std::vector<ResultMapping> mappings;
};

// Its answers count from 0. It has -1 while there is none, and when it was cancelled.
class MultiResultDialogInt final : public MultiResultDialog<int> {
 public:
  RECORD(MultiResultDialogInt);

 private:
  void clearResult() override { Result = -1; }
  bool isDialogResolved() const override { return wasCanceled || Result >= 0; }
};

}  // namespace framework::menus
