#pragma once

#include <string>

#include "client/online/publications/text_bundle.h"
#include "foundation/messages/message.h"
#include "framework/online/service/drosk_source.h"

namespace framework::online {

struct GetMotd final : NetworkMessageEvent {
  DESCRIBED(GetMotd);
};

struct Motd final : NetworkMessageEvent {
  int messageID = 0;
  TextBundle title;
  TextBundle message;

  DESCRIBED(Motd);
};

struct NoMotdSet final : NetworkMessageEvent {
  DESCRIBED(NoMotdSet);
};

// The game server's message of the day.
class DroskMotd final : public DroskSource {
 public:
  // In the user's language if possible. Both are empty when there is no message.
  std::string Title() const;
  std::string Body() const;

  RECORD(DroskMotd);

 private:
  ObjectPtr question() override { return std::make_shared<GetMotd>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { motd = {}; }

  Motd motd;
};

}  // namespace framework::online
