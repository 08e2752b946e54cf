#pragma once

#include "client/match/match.h"
#include "client/shell/chat/chat_provider.h"

namespace client::match {

class VarneOnlineMatch;

// Beside the online host: the chat of its match. A local match has no such host, and so no chat.
class GameChatProvider final : public ChatProvider {
 public:
  bool CanPost() const override;

  RECORD(GameChatProvider);

 private:
  void onStart() override;
  void post(const ClientChatMessage& line) override;

  Ref<VarneOnlineMatch> host;
};

}  // namespace client::match
