/*
 * Puts trust settings into a context of the TLS library. TrustAuthority() keeps extra authorities
 * in a process-wide list behind a lock, and Apply() adds those still subscribed to the store of
 * the context it is given. If settings.accept is set, verify() takes the place of the library's
 * check: it still runs that check, but only to collect faults, and leaves the decision to the
 * function. The context owns the Judge that verify() reads, so it lives as long as the context.
 */
#include "platform/net/tls.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "platform/net/tls_context.h"
#include "runtime/log.h"

namespace platform {
namespace {

using CertificatePtr = std::unique_ptr<X509, decltype(&X509_free)>;

// Throws if the text holds no certificate, so callers never get null. Only the first certificate
// in the text is read.
CertificatePtr parseCertificate(const std::string& pem) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> source(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())),
                                                         &BIO_free);
  CertificatePtr certificate(PEM_read_bio_X509(source.get(), nullptr, nullptr, nullptr), &X509_free);
  if (!certificate) throw std::invalid_argument("This is no certificate");
  return certificate;
}

struct Authorities {
  std::mutex lock;
  // Weak, so an authority drops out once its Subscription is gone.
  std::vector<std::weak_ptr<std::string>> trusted;
};

Authorities& authorities() {
  static Authorities authorities;
  return authorities;
}

// What verify() needs to know: the function that decides about the server, and the name that the server should have.
struct Judge {
  const std::function<bool(const ServerCertificate&)> accept;
  const std::string host;
};

int judgeSlot() {
  // The slot is registered once for the process. The callback deletes the Judge when its context
  // is freed; for a context without one it gets null, which delete ignores.
  static const int slot = SSL_CTX_get_ex_new_index(
      0, nullptr, nullptr, nullptr,
      [](void*, void* judge, CRYPTO_EX_DATA*, int, long, void*) { delete static_cast<Judge*>(judge); });
  return slot;
}

CertificateFault faultOf(int error) {
  switch (error) {
    // This is the server's own certificate. A self-signed one further up the chain counts as an
    // untrusted root instead.
    case X509_V_ERR_DEPTH_ZERO_SELF_SIGNED_CERT:
      return CertificateFault::SelfSigned;
    case X509_V_ERR_SELF_SIGNED_CERT_IN_CHAIN:
    case X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT:
    case X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT_LOCALLY:
    case X509_V_ERR_UNABLE_TO_VERIFY_LEAF_SIGNATURE:
      return CertificateFault::UntrustedRoot;
    case X509_V_ERR_CERT_HAS_EXPIRED:
    case X509_V_ERR_CERT_NOT_YET_VALID:
      return CertificateFault::WrongTime;
    case X509_V_ERR_HOSTNAME_MISMATCH:
    case X509_V_ERR_IP_ADDRESS_MISMATCH:
      return CertificateFault::WrongName;
    case X509_V_ERR_UNABLE_TO_GET_CRL:
    case X509_V_ERR_UNABLE_TO_GET_CRL_ISSUER:
      return CertificateFault::RevocationUnknown;
    default:
      return CertificateFault::Other;
  }
}

// Collects all faults that the library finds in the certificate. Then Judge::accept decides whether it is trusted.
int verify(X509_STORE_CTX* check, void*) {
  // The check leads to its connection, the connection to its context, and the context to the Judge
  // that Apply() stored there.
  const auto* connection =
      static_cast<const SSL*>(X509_STORE_CTX_get_ex_data(check, SSL_get_ex_data_X509_STORE_CTX_idx()));
  const auto& judge = *static_cast<const Judge*>(SSL_CTX_get_ex_data(SSL_get_SSL_CTX(connection), judgeSlot()));

  X509_VERIFY_PARAM* parameters = X509_STORE_CTX_get0_param(check);
  // This fails unless the text is an IP address, and then it is taken as a host name. Either must
  // be set before X509_verify_cert(), or the name isn't compared.
  if (X509_VERIFY_PARAM_set1_ip_asc(parameters, judge.host.c_str()) != 1)
    X509_VERIFY_PARAM_set1_host(parameters, judge.host.c_str(), judge.host.size());

  // The callback below is a plain function pointer and can't capture, so it reaches the list
  // through this. Being per thread, it keeps simultaneous checks apart.
  static thread_local ServerCertificate* found;
  ServerCertificate server;
  found = &server;
  X509_STORE_CTX_set_verify_cb(check, [](int fine, X509_STORE_CTX* check) {
    const int error = X509_STORE_CTX_get_error(check);
    if (!fine) found->findings.push_back({faultOf(error), X509_verify_cert_error_string(error)});
    return 1;
  });
  X509_verify_cert(check);

  unsigned char* bytes = nullptr;
  // With a null pointer, i2d_X509 allocates the buffer itself, hence the OPENSSL_free.
  if (const int size = i2d_X509(X509_STORE_CTX_get0_cert(check), &bytes); size > 0)
    server.bytes.assign(reinterpret_cast<const char*>(bytes), size);
  OPENSSL_free(bytes);

  bool accepted = false;
  CatchAndLog([&] { accepted = judge.accept(server); });
  // The return value decides about the handshake; the error is what the connection reports as its
  // result.
  X509_STORE_CTX_set_error(check, accepted ? X509_V_OK : X509_V_ERR_APPLICATION_VERIFICATION);
  return accepted;
}

void showClient(const TlsSettings& settings, SSL_CTX* context) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> source(
      BIO_new_mem_buf(settings.clientKey.data(), static_cast<int>(settings.clientKey.size())), &BIO_free);
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PrivateKey(source.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
  // The certificate goes first, because the library compares the key with the one already loaded.
  // A key that can't be parsed is null and ends in the same exception.
  if (SSL_CTX_use_certificate(context, parseCertificate(settings.clientCertificate).get()) != 1 ||
      SSL_CTX_use_PrivateKey(context, key.get()) != 1)
    throw std::invalid_argument("The client's certificate and its key don't belong together");
}

}  // namespace

Subscription TrustAuthority(std::string certificate) {
  // Parsed only to throw on bad input before it gets into the list.
  parseCertificate(certificate);
  auto trusted = std::make_shared<std::string>(std::move(certificate));
  const std::lock_guard guard(authorities().lock);
  std::erase_if(authorities().trusted, [](const auto& authority) { return authority.expired(); });
  authorities().trusted.push_back(trusted);
  return trusted;
}

void Apply(const TlsSettings& settings, const std::string& host, SSL_CTX* context) {
  {
    const std::lock_guard guard(authorities().lock);
    // The store takes its own reference, so the parsed copy may go at once. A context keeps the
    // authority even if the Subscription ends later.
    for (const auto& authority : authorities().trusted)
      if (const auto certificate = authority.lock())
        X509_STORE_add_cert(SSL_CTX_get_cert_store(context), parseCertificate(*certificate).get());
  }
  if (!settings.clientCertificate.empty()) showClient(settings, context);
  if (settings.accept) {
    SSL_CTX_set_ex_data(context, judgeSlot(), new Judge{settings.accept, host});
    SSL_CTX_set_cert_verify_callback(context, &verify, nullptr);
  }
}

}  // namespace platform
