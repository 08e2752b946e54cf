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

// A dialog with a question and a button for each answer. MultiResultDialog adds the answers' type.
class AnswersDialog : public DialogRenderer, public IInterstitial {
 public:
  Ref<Label> message;
  // The buttons' templates, one for each answer in turn. Further answers use the last one.
  std::vector<TemplatePtr> actionButtonTemplates;
  Ref<SceneObject> buttonParent;

  bool wasCanceled = false;

  Steps<Wait> Show() override;
  // Waits until the user has answered or canceled, or until the dialog is destroyed.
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

// A dialog that asks a question with any number of answers, each on a button:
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

// A dialog whose results are numbers from 0 on. `Result` is -1 until the user has answered, and if they cancel.
class MultiResultDialogInt final : public MultiResultDialog<int> {
 public:
  RECORD(MultiResultDialogInt);

 private:
  void clearResult() override { Result = -1; }
  bool isDialogResolved() const override { return wasCanceled || Result >= 0; }
};

}  // namespace framework::menus
