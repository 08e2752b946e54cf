/*
 * Judges a certificate in one of two modes. With pinned certificates, one must equal the shown
 * bytes exactly, and findings aren't looked at. Without them, every finding must be tolerable, so
 * a certificate with no findings passes.
 */
#include "client/online/web/certificate_validator.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "runtime/log.h"

namespace client::online {

CertificateValidator::CertificateValidator(std::vector<std::string> pinned)
    : pinnedRemoteCertificates(std::move(pinned)) {
  // An empty list would switch operator() to judging by findings, though this constructor promises
  // pinning.
  if (pinnedRemoteCertificates.empty())
    throw std::invalid_argument("Remote collection is empty, did you mean to pass null?");
}

bool CertificateValidator::operator()(const ServerCertificate& shown) const {
  if (!pinnedRemoteCertificates.empty()) return std::ranges::count(pinnedRemoteCertificates, shown.bytes) > 0;
  return std::ranges::all_of(shown.findings, [this](const auto& finding) { return accepts(finding); });
}

// One refused finding is enough: a self-signed certificate with a wrong name fails even if
// allowSelfSigned is true.
bool CertificateValidator::accepts(const ServerCertificate::Finding& finding) const {
  switch (finding.fault) {
    case CertificateFault::SelfSigned:
      return allowSelfSigned;
    case CertificateFault::WrongTime:
      return allowExpired;
    case CertificateFault::RevocationUnknown:
      return true;
    case CertificateFault::WrongName:
      return false;
    case CertificateFault::UntrustedRoot:
    case CertificateFault::Other:
      LogError("Failing certificate validation due to {} ({})", EnumUtil::ToString(finding.fault), finding.text);
      return false;
  }
  return false;
}

}  // namespace client::online
