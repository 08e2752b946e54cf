/*
 * Makes certificates with OpenSSL: the constructor creates an authority that signs itself, and
 * Issue() signs certificates for host names with the authority's key. Between calls the authority
 * exists only as the PEM text in `own`, which Issue() parses again. A certificate must be
 * complete, extensions included, before X509_sign(), because the signature covers all of that.
 */
#include "support/servers/test_authority.h"

#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <memory>

namespace platform {
namespace {

constexpr long Hour = 3600;

// The memory BIO owns the text that `write` prints, so it is copied into the result before the BIO
// is freed.
template <class Write>
std::string toPem(Write write) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> sink(BIO_new(BIO_s_mem()), &BIO_free);
  write(sink.get());
  const char* text = nullptr;
  const long size = BIO_get_mem_data(sink.get(), &text);
  return {text, static_cast<std::size_t>(size)};
}

std::shared_ptr<EVP_PKEY> newKey() { return {EVP_EC_gen("P-256"), &EVP_PKEY_free}; }

// The context names the certificate as the subject, and "hash" is computed from the subject's
// public key, so the key must be set before. X509_add_ext() adds a copy, which is why the
// extension is freed here.
void extend(X509* certificate, X509* issuer, int what, const std::string& value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, what, value.c_str());
  X509_add_ext(certificate, extension, -1);
  X509_EXTENSION_free(extension);
}

// Returns an unsigned certificate with this name and key. If `issuer` is null, the certificate names itself as issuer.
std::shared_ptr<X509> newCertificate(const std::string& name, EVP_PKEY* key, X509* issuer, long validUntil) {
  const std::shared_ptr<X509> certificate(X509_new(), &X509_free);
  X509_set_version(certificate.get(), X509_VERSION_3);
  int serial = 0;
  RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial);
  // The mask clears the sign bit, so that the random serial number is never negative.
  ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), serial & 0x7fffffff);
  // Lies before the end of an expired certificate, which is thus valid from 48 to 24 hours ago
  // rather than ending before it begins.
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -48 * Hour);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), validUntil);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
  // Needs the subject from the step above, because a certificate without an issuer copies its own.
  X509_set_issuer_name(certificate.get(), X509_get_subject_name(issuer ? issuer : certificate.get()));
  X509_set_pubkey(certificate.get(), key);
  return certificate;
}

// The key is written without a cipher, so fromPem() can read it without a passphrase.
TestIdentity toIdentity(X509* certificate, EVP_PKEY* key) {
  return {toPem([&](BIO* sink) { PEM_write_bio_X509(sink, certificate); }),
          toPem([&](BIO* sink) { PEM_write_bio_PrivateKey(sink, key, nullptr, nullptr, 0, nullptr, nullptr); })};
}

// Reads PEM text that toIdentity() has written. `read` and `free` are the library's functions for type T.
template <class T>
std::shared_ptr<T> fromPem(const std::string& text, T* (*read)(BIO*, T**, pem_password_cb*, void*), void (*free)(T*)) {
  // This BIO reads straight from `text` and doesn't copy it.
  const std::unique_ptr<BIO, decltype(&BIO_free)> source(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())),
                                                         &BIO_free);
  return {read(source.get(), nullptr, nullptr, nullptr), free};
}

}  // namespace

TestAuthority::TestAuthority() {
  const std::shared_ptr<EVP_PKEY> key = newKey();
  const std::shared_ptr<X509> certificate = newCertificate("Test authority", key.get(), nullptr, Hour);
  // Without this mark, clients wouldn't accept the certificate as an issuer of others.
  extend(certificate.get(), certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
  extend(certificate.get(), certificate.get(), NID_subject_key_identifier, "hash");
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  own = toIdentity(certificate.get(), key.get());
}

TestIdentity TestAuthority::Issue(const std::string& name, Validity validity) const {
  const auto issuer = fromPem(own.certificate, &PEM_read_bio_X509, &X509_free);
  const auto issuerKey = fromPem(own.key, &PEM_read_bio_PrivateKey, &EVP_PKEY_free);
  const std::shared_ptr<EVP_PKEY> key = newKey();
  const auto certificate =
      newCertificate(name, key.get(), issuer.get(), validity == Validity::Good ? Hour : -24 * Hour);
  // Clients compare the host name with this extension rather than with the common name.
  extend(certificate.get(), issuer.get(), NID_subject_alt_name, "DNS:" + name);
  // The issuer's key signs; the new key only goes into the certificate and the result.
  X509_sign(certificate.get(), issuerKey.get(), EVP_sha256());
  return toIdentity(certificate.get(), key.get());
}

}  // namespace platform
