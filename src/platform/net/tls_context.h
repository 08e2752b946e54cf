#pragma once

#include <openssl/ssl.h>

#include <string>

#include "platform/net/tls.h"

namespace platform {

// Applies the settings to a context of the TLS library. `host` is only used if settings.accept is set: it is the name
// or IP address that the server's certificate is then checked for.
void Apply(const TlsSettings& settings, const std::string& host, SSL_CTX* context);

}  // namespace platform
