#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/prompts/prompt.h"
#include "client/ui/text/localized_string.h"

// The prompts that any screen may need. Their templates are in content/prompts/stock/. A message becomes the
// BasicDescription of the prompt's data, and a title its BasicName.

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

// Yes or no; with the flavour "ConfirmOrCancel" its buttons say that, and with "Confirm" there is only the first.
class ConfirmOrDenyPrompt : public ResolvablePrompt<bool> {
 public:
  explicit ConfirmOrDenyPrompt(const LocalizedString& message = {}, const LocalizedString& title = {});
  explicit ConfirmOrDenyPrompt(DataCompositionPtr data) { PromptData = std::move(data); }

  ConfirmOrDenyPrompt& WithFlavor(std::string flavor);
};

// A message; or whatever else its flavours make of it.
class FlavoredDismissablePrompt : public DismissablePrompt {
 public:
  FlavoredDismissablePrompt(DataCompositionPtr data, std::vector<std::string> flavors);
  explicit FlavoredDismissablePrompt(const LocalizedString& message, const LocalizedString& title = {},
                                     std::vector<std::string> flavors = {PromptFlavors::GenericPrompt});
};

// Asks for a line of text. With a label for it, it can be cancelled: it has no result then.
class TextPrompt : public ResolvablePrompt<std::optional<std::string>> {
 public:
  explicit TextPrompt(const LocalizedString& message, const LocalizedString& title = {});

  LocalizedString SubmitLabel = "prompt.button.ok";
  LocalizedString CancelLabel;
  LocalizedString PlaceholderInput;
  std::string InitialInput;
  // Without it, any text but the empty one will do.
  std::function<bool(const std::string&)> TextValidateFunc;

  bool IsTextValid(const std::string& text) const { return TextValidateFunc ? TextValidateFunc(text) : !text.empty(); }
  // Throws for a text that isn't valid.
  void Resolve(std::optional<std::string> text) override;
  void Dismiss() override;
  bool WasDismissed() const { return Resolved() && !Result; }
};

// Shows that something takes its time, until it is stopped. Spinners stack; any other prompt waits for them.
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
