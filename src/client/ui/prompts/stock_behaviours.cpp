/*
 * Connects prompts to the labels, buttons, text field, tabs and animator that present them. The
 * prompt behaviours read their prompt in initialize(); state that can change later is followed
 * through onUpdate(), a subscription to the text field or dirtyUpdate(). Input goes the other way:
 * the prompt judges the entered text before it is resolved with it. No field stores which tab is
 * visible. This follows from the order of the pages under their parent, which OpenTab() and
 * ChangeTab() rearrange.
 */
#include "client/ui/prompts/stock_behaviours.h"

#include <algorithm>
#include <iterator>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/ui/prompts/stock_prompts.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/text_input.h"

namespace client::ui {
namespace {

// An empty text deactivates `frame`, or the label's own object if there is no frame. Without a
// label, nothing happens, so the frame keeps its state.
void showOrHide(Label* label, SceneObject* frame, const std::string& text) {
  if (!label) return;
  label->SetText(text);
  (frame ? *frame : label->Object()).SetActive(!text.empty());
}

// Passes the button itself as the frame, so an empty text hides the whole button. This is how a
// TextPrompt without a CancelLabel loses its Cancel button, in line with TextPrompt::Dismiss(),
// which then does nothing.
void labelOrHide(const Button& button, const LocalizedString& text) {
  showOrHide(button.Object().FindBelow<Label>(), &button.Object(), text.DisplayText());
}

std::size_t placeOf(const TabulatedPromptPage* page) { return page->Object().SiblingIndex(); }

void bringToFront(const TabulatedPromptPage& page) {
  page.Object().SetSiblingIndex(page.Object().Parent()->Children().size());
}

}  // namespace

void PromptTextsBehaviour::initialize() {
  const DataComposition* data = prompt->PromptData.get();
  const auto* name = data ? data->TryGetOne<NameLookup>() : nullptr;
  const auto* description = data ? data->TryGetOne<DescriptionLookup>() : nullptr;
  showOrHide(title.Get(), titleFrame.Get(), name ? name->Name() : "");
  // The default only stands in for a missing description. A description that exists but is empty
  // hides the label.
  showOrHide(message.Get(), nullptr,
             description ? description->Description() : LocalizedString(defaultMessage).DisplayText());
}

void TextPromptBehaviour::initialize() {
  const TextPrompt& asked = OrThrow(Prompt());
  labelOrHide(*submitButton, asked.SubmitLabel);
  labelOrHide(*cancelButton, asked.CancelLabel);
  if (textInputField->placeholder) textInputField->placeholder->SetText(asked.PlaceholderInput.DisplayText());
  textInputField->SetText(asked.InitialInput);

  const auto judge = [this](const std::string& text) { submitButton->SetInteractable(Prompt()->IsTextValid(text)); };
  // The listener is only added on the next line, after the initial text was set, so the first
  // check has to be made by hand.
  judge(textInputField->Text());
  typing = textInputField->OnChanged.Listen(judge);
}

void TextPromptBehaviour::Event_AttemptResolveWithEnteredText() {
  // The prompt still receives keys while it closes.
  if (Prompt()->Resolved()) return;
  // TextPrompt::Resolve() throws for an invalid text, so the text is checked here first. An
  // invalid one leaves the prompt open.
  if (Prompt()->IsTextValid(textInputField->Text()))
    Prompt()->Resolve(textInputField->Text());
  else
    LogInfo("Could not resolve with invalid text");
}

void BackButtonPromptBehaviour::follow() const {
  if (!Prompt() || !backButton) return;
  if (hideWhenNoBack)
    backButton->Object().SetActive(Prompt()->CanBack());
  else
    backButton->SetInteractable(Prompt()->CanBack());
}

void PromptTabs::initialize() {
  // The numbers must be given before OpenStartingTab(), which finds its page by them. Inactive
  // pages are counted too, so a page keeps its number when others are switched on or off.
  for (int index = 0; const Ref<TabulatedPromptPage>& page : tabs) page->TabIdentifier = index++;
  OpenStartingTab();
}

// Keeps the order of `tabs`, which ChangeTab() relies on. The order of the siblings changes with
// each switch and can't serve for this.
std::vector<TabulatedPromptPage*> PromptTabs::livePages() const {
  std::vector<TabulatedPromptPage*> pages;
  for (const Ref<TabulatedPromptPage>& page : tabs)
    if (page && IsLive(*page)) pages.push_back(page.Get());
  return pages;
}

void PromptTabs::OpenTab(int identifier) {
  const std::vector<TabulatedPromptPage*> pages = livePages();
  const auto wanted = std::ranges::find(pages, identifier, &TabulatedPromptPage::TabIdentifier);
  if (wanted != pages.end()) bringToFront(**wanted);
}

int PromptTabs::CurrentTab() const {
  const std::vector<TabulatedPromptPage*> pages = livePages();
  const auto shown = std::ranges::max_element(pages, {}, placeOf);
  return shown == pages.end() ? -1 : (*shown)->TabIdentifier;
}

void PromptTabs::ChangeTab(int direction) {
  const std::vector<TabulatedPromptPage*> pages = livePages();
  const auto shown = std::ranges::max_element(pages, {}, placeOf);
  // Counts in active pages only. With tabs A, B and C, B inactive and A visible, `pages` is {A,
  // C}; direction 1 gives 0 + 1 = 1, which is C. A direction of 0 goes back. If no page is active,
  // `next` is 1 or -1, and both fail the range check below.
  const auto next = shown - pages.begin() + (direction < 1 ? -1 : 1);
  if (next >= 0 && next < std::ssize(pages)) bringToFront(*pages[next]);
}

void AnimationSignalReceiver::dirtyUpdate() {
  Animator& animator = OrThrow(Object().Find<Animator>());
  // Only differences reach the animator. If currentBools is {a, b} and the model wants {b, c}, a
  // is set to false and c to true, while b isn't touched. Bools that this receiver never set are
  // left alone.
  const auto& wanted = Model()->SetBools();
  for (const std::string& name : currentBools)
    if (!wanted.contains(name)) animator.SetBool(name, false);
  for (const std::string& name : wanted)
    if (std::ranges::count(currentBools, name) == 0) animator.SetBool(name, true);
  currentBools.assign(wanted.begin(), wanted.end());

  // Only call ConsumeTriggers() if there are triggers. Each call counts as a change of the model, and after each change
  // this function runs again. Without this check, it would run in every frame.
  if (Model()->PendingTriggers().empty()) return;
  for (const std::string& name : Model()->PendingTriggers()) animator.SetTrigger(name);
  // This has to come after the loop, which still reads the pending names.
  Model()->ConsumeTriggers();
}

// Fields that are filled at run time, such as `typing`, TabIdentifier and currentBools, are left
// out of these descriptions.
DESCRIBE_RECORD(PromptTextsBehaviour, void, MEMBER(title, "title"), MEMBER(message, "message"),
                MEMBER(titleFrame, "titleFrame"), MEMBER(defaultMessage, "defaultMessage"))
DESCRIBE_RECORD(TextPromptBehaviour, void, MEMBER(textInputField, "textInputField"),
                MEMBER(submitButton, "submitButton"), MEMBER(cancelButton, "cancelButton"),
                OPERATION(Event_AttemptResolveWithEnteredText, "Event_AttemptResolveWithEnteredText"))
DESCRIBE_RECORD(BackButtonPromptBehaviour, void, MEMBER(backButton, "backButton"),
                MEMBER(hideWhenNoBack, "hideWhenNoBack"))
DESCRIBE_RECORD(TabulatedPromptPage, void)
DESCRIBE_RECORD(PromptTabs, void, MEMBER(tabs, "tabs"), OPERATION(ChangeTab, "ChangeTab"))
DESCRIBE_RECORD(AnimationSignalReceiver, void)

}  // namespace client::ui
