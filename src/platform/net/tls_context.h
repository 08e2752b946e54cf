#pragma once

#include <openssl/ssl.h>

#include <string>

#include "platform/net/tls.h"

namespace platform {

// Applies the settings to a context of the TLS library. `host` is the name, or the numbers, that the server's
// certificate must stand for where settings.accept decides.
void Apply(const TlsSettings& settings, const std::string& host, SSL_CTX* context);

}  // namespace platform
