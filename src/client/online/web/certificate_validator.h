#pragma once

#include <string>
#include <vector>

#include "client/online/online.h"
#include "platform/net/tls.h"

namespace client::online {

// Decides whether to trust a server's certificate: HttpRequest{.tls = {.accept = CertificateValidator(...)}}.
class CertificateValidator {
 public:
  // Accepts only these certificates, in DER form, whatever the machine's own check says. Throws std::invalid_argument
  // if the list is empty.
  explicit CertificateValidator(std::vector<std::string> pinnedRemoteCertificates);
  // Accepts certificates that pass the machine's own check, except that their revocation status may be unknown. Can
  // also accept self-signed ones, and ones that have expired or aren't valid yet.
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
