/*
 * Shows the lines of a ChatProvider and posts what the user types. ChatView compares the
 * provider's version with the one it drew last, and redraws only if they differ; onLateUpdate()
 * then keeps the list at its end while the new rows grow. Being open is not stored separately: the
 * active state of chatPanel decides whether rows are built and lines are marked as viewed. Each
 * row is filled by KavonChatMessageView whenever its model changes.
 */
#include "client/shell/chat/chat_view.h"

#include <limits>
#include <memory>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/util/trimmed.h"
#include "platform/device/local_formats.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::shell {
namespace {

// A list whose scroll position is at most this far from its end counts as showing the newest line.
constexpr float scrollEnd = 0.001f;

}  // namespace

void ChatView::onStart() {
  provider = Finder::TryFind<ChatProvider>();
  typing = messageInput->OnEndEdit.Listen([this](const std::string&) { typingEnded(messageInput->Status()); });
}

void ChatView::onUpdate() {
  if (!provider) return;
  if (drawnVersion != provider->Version()) redraw();
  // Checked in each frame, because the typed text and CanPost() can change without a new version
  // of the provider.
  if (expanded()) sendButton->SetInteractable(canSendMessage());
}

void ChatView::redraw() {
  drawnVersion = provider->Version();
  std::vector<DataCompositionPtr> lines;
  std::int64_t newest = std::numeric_limits<std::int64_t>::min();
  for (const ChatMessagePtr& line : provider->VisibleMessages()) {
    lines.push_back(line->Composition());
    // The lines come oldest first, so the last assignment wins. If nobody else has written,
    // `newest` stays at the lowest value and counts neither as unread nor as news.
    if (!line->IsOwn()) newest = line->Timestamp;
  }

  // Has to be read before MarkAllViewed() below, which raises the time stamp that it is compared
  // with.
  const bool unread = newest > provider->LastViewedTimestamp();
  // On the first redraw `newest` is compared with itself, so lines that are already there raise no
  // event. Later, if newestHeard is 100 and a line stamped 120 arrives, that is news once; a
  // redraw for another reason compares 120 with 120 and stays silent, though the pip can remain.
  const bool isNews = newest > std::exchange(newestHeard, newest).value_or(newest);
  if (unread && isNews) (expanded() ? onChatReceivedExpanded : onChatReceivedCollapsed).Raise();
  notificationPip->SetActive(unread && !expanded());
  // While the panel is closed, the lines must stay unviewed, or the pip would vanish at the next
  // redraw.
  if (!expanded()) return;
  provider->MarkAllViewed();
  noMessages->SetActive(lines.empty());
  rows->SetItems(std::move(lines));
}

// A new row takes some frames to get its height, so the scroll position is only read while the list's height doesn't
// change.
void ChatView::onLateUpdate() {
  if (!expanded()) return;
  const float height = RectOf(*list->content).Size().y;
  // While the height is steady, this records whether the user is at the end; when it changes, the
  // last recorded answer decides whether to follow. A list that fits into its viewport counts as
  // being at its end, whatever its scroll position.
  if (std::exchange(listHeight, height) == height)
    atEnd = height <= RectOf(*list->viewport).Size().y || list->NormalizedPosition().y <= scrollEnd;
  else if (atEnd)
    list->SetNormalizedPosition(vec2(0));
}

void ChatView::Event_ToggleCollapsed() {
  chatPanel->SetActive(!expanded());
  // Without a drawn version, the next onUpdate() redraws even if no line has arrived, which fills
  // the rows after opening and updates the pip after closing.
  drawnVersion.reset();
  atEnd = true;
  // No real height equals -1, so the first onLateUpdate() after opening sees a change and scrolls
  // to the end.
  listHeight = -1;
}

bool ChatView::canSendMessage() const {
  return !Trimmed(messageInput->Text()).empty() && provider && provider->CanPost();
}

void ChatView::Event_SendChatMessage() {
  // Tested here as well as for the button, because typingEnded() gets here without the button.
  // Trimming only serves the test: the text is posted with its outer spaces.
  if (canSendMessage()) {
    provider->AddChatMessage(messageInput->Text());
    messageInput->SetText("");
  }
  messageInput->Resume();
}

void ChatView::typingEnded(KeyboardStatus how) {
  if (how == KeyboardStatus::Done)
    Event_SendChatMessage();
  else if (how == KeyboardStatus::Canceled)
    Event_Collapse();
}

void KavonChatMessageView::modelChanged() {
  const ClientChatMessage& line = *Model();
  nameField->SetText(line.ScreenName);
  nameField->SetTint(line.IsOwn() ? thisUserColor : otherUserColor);
  const std::string locale = EnumUtil::ToString(Prefs().SavedLocale.Get());
  const std::string day = ShortDate(line.Timestamp, locale);
  // Compares the formatted days, so a line from just before midnight shows its date, not its time,
  // when the row is filled just after.
  const bool isFromToday = day == ShortDate(Clock::Main().UtcMilliseconds(), locale);
  timestamp->SetText(isFromToday ? ShortTime(line.Timestamp, locale) : day);
  messageField->SetText(line.Message);
  playerChatSocialButton->Object().SetActive(!line.IsOwn() && line.Sender);
}

// The subscription's deleter holds its own pointer to the prompt, so the prompt is still there to
// be dismissed after this function has returned.
void KavonChatMessageView::Event_ShowChatSocialPrompt() {
  const auto prompt =
      std::make_shared<FlavoredDismissablePrompt>(Compose(IDComponent(Model()->Sender), BasicName(Model()->ScreenName)),
                                                  std::vector<std::string>{"ChatSocialPrompt"});
  // The prompt is dismissed when this row is destroyed.
  offer = Subscription(prompt.get(), [prompt](void*) { prompt->Dismiss(); });
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, prompt));
}

DESCRIBE_RECORD(ChatView, void, MEMBER(chatPanel, "chatPanel"), MEMBER(notificationPip, "notificationPip"),
                MEMBER(noMessages, "noMessages"), MEMBER(list, "list"), MEMBER(rows, "rows"),
                MEMBER(messageInput, "messageInput"), MEMBER(sendButton, "sendButton"),
                MEMBER(onChatReceivedExpanded, "onChatReceivedExpanded"),
                MEMBER(onChatReceivedCollapsed, "onChatReceivedCollapsed"),
                OPERATION(Event_ToggleCollapsed, "Event_ToggleCollapsed"), OPERATION(Event_Collapse, "Event_Collapse"),
                OPERATION(Event_SendChatMessage, "Event_SendChatMessage"))
DESCRIBE_RECORD(KavonChatMessageView, void, MEMBER(nameField, "nameField"), MEMBER(timestamp, "timestamp"),
                MEMBER(messageField, "messageField"), MEMBER(playerChatSocialButton, "playerChatSocialButton"),
                MEMBER(thisUserColor, "thisUserColor"), MEMBER(otherUserColor, "otherUserColor"),
                OPERATION(Event_ShowChatSocialPrompt, "Event_ShowChatSocialPrompt"))

}  // namespace client::shell
