#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/prompts/prompt.h"
#include "client/ui/text/localized_string.h"

// The prompts that any screen may need. Their templates are in content/prompts/stock/. The constructors store their
// parameter `message` in the prompt's data as a BasicDescription, and `title` as a BasicName.

namespace client::ui {

namespace PromptFlavors {
inline constexpr char WaitingForServer[] = "WaitingForServer", GenericPrompt[] = "GenericPrompt",
                      SaveIcon[] = "SaveIcon", FadeOutIn[] = "FadeOutIn", Demo[] = "Demo", Playmat[] = "Playmat",
                      Frontend[] = "Frontend", Desktop[] = "Desktop", Switch[] = "Switch", Mobile[] = "Mobile",
                      Leaderboard[] = "Leaderboard", Hideable[] = "Hideable", Settings[] = "Settings",
                      Confirm[] = "Confirm", ConfirmOrCancel[] = "ConfirmOrCancel", Tutorial[] = "Tutorial",
                      Narrow[] = "Narrow", MobileLoading[] = "MobileLoading", GameStart[] = "GameStart",
                      Android[] = "Android", Rules[] = "Rules";
}

// A question with the buttons Yes and No. The flavor "ConfirmOrCancel" makes them Confirm and Cancel; with "Confirm",
// there is only OK.
class ConfirmOrDenyPrompt : public ResolvablePrompt<bool> {
 public:
  explicit ConfirmOrDenyPrompt(const LocalizedString& message = {}, const LocalizedString& title = {});
  explicit ConfirmOrDenyPrompt(DataCompositionPtr data) { PromptData = std::move(data); }

  ConfirmOrDenyPrompt& WithFlavor(std::string flavor);
};

// Shows a message or something else, such as a leaderboard. `flavors` are the tags by which its template is chosen.
class FlavoredDismissablePrompt : public DismissablePrompt {
 public:
  FlavoredDismissablePrompt(DataCompositionPtr data, std::vector<std::string> flavors);
  explicit FlavoredDismissablePrompt(const LocalizedString& message, const LocalizedString& title = {},
                                     std::vector<std::string> flavors = {PromptFlavors::GenericPrompt});
};

// Asks for a line of text. If CancelLabel is set, the prompt can be canceled, and then has no result.
class TextPrompt : public ResolvablePrompt<std::optional<std::string>> {
 public:
  explicit TextPrompt(const LocalizedString& message, const LocalizedString& title = {});

  LocalizedString SubmitLabel = "prompt.button.ok";
  LocalizedString CancelLabel;
  LocalizedString PlaceholderInput;
  std::string InitialInput;
  // Without this function, any text but the empty one is valid.
  std::function<bool(const std::string&)> TextValidateFunc;

  bool IsTextValid(const std::string& text) const { return TextValidateFunc ? TextValidateFunc(text) : !text.empty(); }
  // Throws for a text that isn't valid.
  void Resolve(std::optional<std::string> text) override;
  void Dismiss() override;
  bool WasDismissed() const { return Resolved() && !Result; }
};

// Shows that something takes its time, until Stop() is called. Another spinner may open on top of it; any other prompt
// waits.
class Spinner : public IPrompt {
 public:
  explicit Spinner(const LocalizedString& message = {}, const LocalizedString& title = {});

  void Stop() { markResolved(); }
  bool YieldsTo(const IPrompt& newcomer) const override { return dynamic_cast<const Spinner*>(&newcomer); }
};

class FlavoredSpinner : public Spinner {
 public:
  explicit FlavoredSpinner(std::string flavor, const LocalizedString& message = {}, const LocalizedString& title = {});
};

}  // namespace client::ui
