#pragma once

#include <string>

#include "platform/platform.h"

namespace platform {

// A certificate and its private key, both in PEM form.
struct TestIdentity {
  std::string certificate;
  std::string key;
};

// Issues certificates for test servers. Clients in this process trust them while the Subscription from
// TrustAuthority(authority.Certificate()) exists.
class TestAuthority {
 public:
  enum class Validity { Good, Expired };

  TestAuthority();

  const std::string& Certificate() const { return own.certificate; }
  TestIdentity Issue(const std::string& name, Validity validity = Validity::Good) const;

 private:
  TestIdentity own;
};

}  // namespace platform
