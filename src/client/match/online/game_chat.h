#pragma once

#include "client/match/match.h"
#include "client/shell/chat/chat_provider.h"

namespace client::match {

class VarneOnlineMatch;

// The chat of an online match. It is part of the online host's object, so a local match has no chat.
//
// A line that was posted on a dead connection is posted again when the match goes on, unless the chat's history shows
// that it has arrived.
class GameChatProvider final : public ChatProvider {
 public:
  bool CanPost() const override;

  RECORD(GameChatProvider);

 private:
  void onStart() override;
  void onUpdate() override;
  void post(const ClientChatMessage& line) override;
  void storeLastViewed() override;
  void askForLines();

  Ref<VarneOnlineMatch> host;
  bool wasInterrupted = false;
};

}  // namespace client::match
