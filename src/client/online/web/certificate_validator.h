#pragma once

#include <string>
#include <vector>

#include "client/online/online.h"
#include "platform/net/tls.h"

namespace client::online {

// Whom to trust at the other end of an encrypted connection: HttpRequest{.tls = {.accept = CertificateValidator(...)}}.
class CertificateValidator {
 public:
  // Only these certificates, in DER form, whatever the machine's check says. Throws std::invalid_argument for none.
  explicit CertificateValidator(std::vector<std::string> pinnedRemoteCertificates);
  // Those that pass the machine's check, and if so wanted also those that only nobody vouches for, or whose time is not
  // now.
  CertificateValidator(bool allowSelfSigned, bool allowExpired)
      : allowSelfSigned(allowSelfSigned), allowExpired(allowExpired) {}

  bool operator()(const ServerCertificate& shown) const;

 private:
  bool accepts(const ServerCertificate::Finding& finding) const;

  std::vector<std::string> pinnedRemoteCertificates;
  bool allowSelfSigned = false;
  bool allowExpired = false;
};

}  // namespace client::online
