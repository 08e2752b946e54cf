#pragma once

#include <string>

#include "client/online/online.h"
#include "platform/net/http.h"

namespace client::online {

// How this program introduces itself in web requests. Start-up fills it in.
struct ClientVersion {
  static ClientVersion& Main();

  HttpHeaders DefaultHeaders() const;

  std::string Version = "0.0.0.0";
  std::string Client = "unknown";
};

}  // namespace client::online
