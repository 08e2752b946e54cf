#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/util/enum_names.h"
#include "platform/platform.h"
#include "runtime/event.h"

// Encrypted connections: whom they trust, and who the client is. Without any setting, a server needs a certificate that
// is valid for its name and comes from an authority that the machine trusts.

namespace platform {

VORN_ENUM(CertificateFault, WrongName, UntrustedRoot, SelfSigned, WrongTime, RevocationUnknown, Other);

// What is known of a server's certificate when somebody decides about it.
struct ServerCertificate {
  // The certificate itself, in DER form: equal certificates have equal bytes.
  std::string bytes;
  // What the machine's own check finds wrong, with its words for each; none for a good one.
  struct Finding {
    CertificateFault fault;
    std::string text;
  };
  std::vector<Finding> findings;
};

struct TlsSettings {
  // Decides whether to trust the server, instead of the machine's own check. It may run on any thread.
  std::function<bool(const ServerCertificate&)> accept;
  // What is shown to a server that wants to know the client: a certificate and its private key, both in PEM form.
  std::string clientCertificate;
  std::string clientKey;
};

// Has all new connections trust one more authority, given by its certificate in PEM form, for as long as the answer is
// held. For test servers.
[[nodiscard]] Subscription TrustAuthority(std::string certificate);

}  // namespace platform
