#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/util/enum_names.h"
#include "platform/platform.h"
#include "runtime/event.h"

// Settings for encrypted connections: which servers they trust, and which certificate the client has. By default, a
// server needs a certificate that is valid for its name and comes from an authority that the machine trusts.

namespace platform {

VORN_ENUM(CertificateFault, WrongName, UntrustedRoot, SelfSigned, WrongTime, RevocationUnknown, Other);

// What is known about a server's certificate when TlsSettings::accept decides about it.
struct ServerCertificate {
  // The certificate itself, in DER form: equal certificates have equal bytes.
  std::string bytes;
  // A fault that the TLS library finds in the certificate, and its description. A good certificate has none.
  struct Finding {
    CertificateFault fault;
    std::string text;
  };
  std::vector<Finding> findings;
};

struct TlsSettings {
  // Decides whether to trust the server, instead of the machine's own check. It may run on any thread.
  std::function<bool(const ServerCertificate&)> accept;
  // The client's certificate and its private key, for servers that ask for them. Both are in PEM form.
  std::string clientCertificate;
  std::string clientKey;
};

// Makes all new connections trust one more authority while the returned Subscription exists. `certificate` is that of
// the authority, in PEM form. For test servers.
[[nodiscard]] Subscription TrustAuthority(std::string certificate);

}  // namespace platform
