#pragma once

#include "client/match/match.h"
#include "client/shell/chat/chat_provider.h"

namespace client::match {

class VarneOnlineMatch;

// Beside the online host: the chat of its match. A local match has no such host, and so no chat.
//
// A line that was posted on a dead connection is posted again when the match goes on, unless it is among the lines so
// far.
class GameChatProvider final : public ChatProvider {
 public:
  bool CanPost() const override;

  RECORD(GameChatProvider);

 private:
  void onStart() override;
  void onUpdate() override;
  void post(const ClientChatMessage& line) override;
  void askForLines();

  Ref<VarneOnlineMatch> host;
  bool wasInterrupted = false;
};

}  // namespace client::match
