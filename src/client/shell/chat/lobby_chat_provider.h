#pragma once

#include "client/shell/chat/chat_provider.h"

namespace client::online {
class LobbySessionProvider;
}

namespace client::shell {

// Beside the LobbySessionProvider: the chat of all who are in the lobby. It begins anew with each connection.
class LobbyChatProvider final : public ChatProvider {
 public:
  bool CanPost() const override;

  RECORD(LobbyChatProvider);

 private:
  void onStart() override;
  void post(const ClientChatMessage& line) override;
  void storeLastViewed() override;
  void hear(const ClientChatMessage& line);
  void postLostLines();

  // One of the user's lines that the service hasn't sent back.
  struct OwnLine {
    AccountID user;
    std::string text;
    std::int64_t after;  // the time stamp of the newest line before it
    double postedAt;
  };

  Ref<LobbySessionProvider> session;
  std::vector<OwnLine> onTheirWay;
  double askedAt = 0;  // for the lines so far
};

}  // namespace client::shell
