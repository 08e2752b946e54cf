#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/shell/chat/chat_provider.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/button.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"

namespace client::shell {

// The chat of the scene's ChatProvider: a button with a pip for unread lines, and the panel that the button opens. Rows
// are only created while the panel is open. The list scrolls to new lines, unless the user has scrolled away from its
// end.
class ChatView final : public Component {
 public:
  Ref<SceneObject> chatPanel, notificationPip, noMessages;
  Ref<ScrollView> list;
  Ref<ProviderInstantiator> rows;
  Ref<TextInput> messageInput;
  Ref<Button> sendButton;
  // Raised when somebody else has written: the first if the panel is open, the second if it is closed.
  SceneEvent<> onChatReceivedExpanded, onChatReceivedCollapsed;

  void Event_ToggleCollapsed();
  void Event_Collapse() { chatPanel->SetActive(false); }
  // If the line can't be posted now, it stays in the input field.
  void Event_SendChatMessage();

  RECORD(ChatView);

 private:
  void onStart() override;
  void onUpdate() override;
  void onLateUpdate() override;
  void onDestroy() override { typing = nullptr; }
  void redraw();
  void typingEnded(KeyboardStatus how);
  bool canSendMessage() const;
  bool expanded() const { return chatPanel->ActiveSelf(); }

  Ref<ChatProvider> provider;
  std::optional<std::uint64_t> drawnVersion;
  // The time stamp of the newest line by somebody else; nullopt before the first redraw().
  std::optional<std::int64_t> newestHeard;
  bool atEnd = true;
  float listHeight = 0;
  Subscription typing;
};

// A row of the chat. Its labels show tags as plain text, because the text was written by other people.
class KavonChatMessageView final : public Subscriber<ClientChatMessage> {
 public:
  Ref<Label> nameField, timestamp, messageField;
  Ref<Button> playerChatSocialButton;
  Color thisUserColor, otherUserColor;

  // Opens a prompt that offers to befriend or to block the sender. The prompt's data has the sender's
  // IDComponent<AccountID> and BasicName.
  void Event_ShowChatSocialPrompt();

  RECORD(KavonChatMessageView);

 private:
  void modelChanged() override;
  void onDestroy() override { offer = nullptr; }

  Subscription offer;
};

}  // namespace client::shell
