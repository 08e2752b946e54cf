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

// The chat of the scene's provider: a button with a pip for unread lines, and the panel that it opens. Rows are made
// only while that is open. The list follows new lines, unless the person has scrolled away from its end.
class ChatView final : public Component {
 public:
  Ref<SceneObject> chatPanel, notificationPip, noMessages;
  Ref<ScrollView> list;
  Ref<ProviderInstantiator> rows;
  Ref<TextInput> messageInput;
  Ref<Button> sendButton;
  // Somebody else has written.
  SceneEvent<> onChatReceivedExpanded, onChatReceivedCollapsed;

  void Event_ToggleCollapsed();
  void Event_Collapse() { chatPanel->SetActive(false); }
  // A line that can't be posted now stays in the field.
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
  // The time stamp of the newest line by somebody else; none before the first look.
  std::optional<std::int64_t> newestHeard;
  bool atEnd = true;
  float listHeight = 0;
  Subscription typing;
};

// A row of the chat. What others have written goes into labels without tags.
class KavonChatMessageView final : public Subscriber<ClientChatMessage> {
 public:
  Ref<Label> nameField, timestamp, messageField;
  Ref<Button> playerChatSocialButton;
  Color thisUserColor, otherUserColor;

  // Offers to befriend or to block the sender, whom the prompt knows by an IDComponent<AccountID> and a BasicName.
  void Event_ShowChatSocialPrompt();

  RECORD(KavonChatMessageView);

 private:
  void modelChanged() override;
  void onDestroy() override { offer = nullptr; }

  Subscription offer;
};

}  // namespace client::shell
