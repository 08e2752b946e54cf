/*
 * Builds the data and template tags of the stock prompts and sets the rules by which a TextPrompt
 * ends. Message and title become entries in the prompt's data; flavors become TemplateLookupTags.
 */
#include "client/ui/prompts/stock_prompts.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/core/data/text_data.h"

namespace client::ui {
namespace {

// Looks the texts up at once, so they stay in the language that is in use when the prompt is
// created. A text without a key adds no entry, and the data may end up empty, but never null.
DataCompositionPtr textsOf(const LocalizedString& message, const LocalizedString& title) {
  DataCompositionPtr data = Compose();
  if (!message.Empty()) data->Add<BasicDescription>(message.DisplayText());
  if (!title.Empty()) data->Add<BasicName>(title.DisplayText());
  return data;
}

}  // namespace

ConfirmOrDenyPrompt::ConfirmOrDenyPrompt(const LocalizedString& message, const LocalizedString& title)
    : ConfirmOrDenyPrompt(textsOf(message, title)) {}

// Adds to the tags that are already there, and skips a duplicate. Returns the prompt so that calls
// can be chained.
ConfirmOrDenyPrompt& ConfirmOrDenyPrompt::WithFlavor(std::string flavor) {
  if (std::ranges::count(TemplateLookupTags, flavor) == 0) TemplateLookupTags.push_back(std::move(flavor));
  return *this;
}

FlavoredDismissablePrompt::FlavoredDismissablePrompt(DataCompositionPtr data, std::vector<std::string> flavors) {
  PromptData = std::move(data);
  TemplateLookupTags = std::move(flavors);
}

FlavoredDismissablePrompt::FlavoredDismissablePrompt(const LocalizedString& message, const LocalizedString& title,
                                                     std::vector<std::string> flavors)
    : FlavoredDismissablePrompt(textsOf(message, title), std::move(flavors)) {}

TextPrompt::TextPrompt(const LocalizedString& message, const LocalizedString& title) {
  PromptData = textsOf(message, title);
}

// Rejects an empty optional as well, so that a missing result can only come from Dismiss().
void TextPrompt::Resolve(std::optional<std::string> text) {
  // The text may be a password, so no message quotes it.
  if (!text || !IsTextValid(*text)) throw std::logic_error("Text failed validation! Cannot resolve TextPrompt");
  ResolvablePrompt::Resolve(std::move(text));
}

// Marks the prompt as resolved without setting Result, which is what WasDismissed() looks for.
// Without a CancelLabel, the prompt stays open.
void TextPrompt::Dismiss() {
  if (!CancelLabel.Empty()) markResolved();
}

Spinner::Spinner(const LocalizedString& message, const LocalizedString& title) { PromptData = textsOf(message, title); }

FlavoredSpinner::FlavoredSpinner(std::string flavor, const LocalizedString& message, const LocalizedString& title)
    : Spinner(message, title) {
  // Replaces the whole list of tags, unlike ConfirmOrDenyPrompt::WithFlavor(), which appends.
  TemplateLookupTags = {std::move(flavor)};
}

}  // namespace client::ui
