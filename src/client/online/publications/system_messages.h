#pragma once

#include <cstdint>
#include <string>

#include "client/online/publications/text_bundle.h"
#include "foundation/messages/message.h"

// Messages from the operator of the services to everybody.
namespace client::online {

// SystemMessage and SystemMessageULB, which has a text for each language, arrive through the session hub.
struct SystemMessage final : NetworkMessageEvent {
  std::string Message;  // a localization key, or the text itself

  DESCRIBED(SystemMessage);
};

struct SystemMessageULB final : NetworkMessageEvent {
  TextBundle Message;

  DESCRIBED(SystemMessageULB);
};

// A message in a file that the client downloads.
struct MessageOfTheDay {
  TextsByLocale MessageMap;
  std::string Urgency;
  std::int64_t Date = 0;  // milliseconds since 1970

  bool IsSevere() const { return Urgency == "severe"; }

  RECORD(MessageOfTheDay);
};

}  // namespace client::online
