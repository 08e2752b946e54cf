/*
 * Escapes text for addresses, and splits addresses into their parts with curl's parser. The
 * constructor of Address repairs its text first, so that a blank, for example, doesn't make the
 * parser fail, and IsLoopback() builds on that constructor. Escaping works byte by byte, so a
 * UTF-8 letter with an accent becomes several escapes.
 */
#include "platform/net/address.h"

#include <curl/curl.h>

#include <cctype>
#include <memory>
#include <stdexcept>

namespace platform {
namespace {

// std::isalnum() is undefined for negative values, hence the cast.
bool isLetterOrDigit(char character) { return std::isalnum(static_cast<unsigned char>(character)) && character > 0; }

void appendEscaped(std::string& text, char character) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  const auto byte = static_cast<unsigned char>(character);
  // The high four bits come first: a blank is byte 32, which gives "%20".
  text += {'%', digits[byte >> 4], digits[byte & 15]};
}

}  // namespace

std::string RepairAddress(std::string_view address) {
  std::string repaired;
  for (std::size_t at = 0; at < address.size(); ++at) {
    const char character = address[at];
    // A percent sign without two hexadecimal digits after it is escaped itself: "50%" becomes
    // "50%25", while "%20" stays.
    const bool isEscape = character == '%' && at + 2 < address.size() &&
                          std::isxdigit(static_cast<unsigned char>(address[at + 1])) &&
                          std::isxdigit(static_cast<unsigned char>(address[at + 2]));
    if (isLetterOrDigit(character) || isEscape ||
        std::string_view("-_.~:/?#[]@!$&'()*+,;=").find(character) != std::string_view::npos)
      repaired += character;
    else
      appendEscaped(repaired, character);
  }
  return repaired;
}

// Unlike RepairAddress(), this escapes every percent sign, so applying it twice changes the text
// again: "%20" becomes "%2520".
std::string EscapeForQuery(std::string_view text) {
  std::string escaped;
  for (const char character : text) {
    if (isLetterOrDigit(character) || character == '-' || character == '_' || character == '.' || character == '~')
      escaped += character;
    else
      appendEscaped(escaped, character);
  }
  return escaped;
}

// Compares only the text of the host, without looking up a name. Text that can't be parsed gives
// false.
bool IsLoopback(std::string_view address) try {
  const std::string host = Address(address).host;
  return host == "localhost" || host == "::1" || host.starts_with("127.");
} catch (const std::invalid_argument&) {
  return false;
}

Address::Address(std::string_view text) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parser(curl_url(), &curl_url_cleanup);
  const std::string repaired = RepairAddress(text);
  // The flag admits schemes that curl can't transfer itself.
  if (curl_url_set(parser.get(), CURLUPART_URL, repaired.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK)
    throw std::invalid_argument("This is no address: " + std::string(text));
  const auto part = [&](CURLUPart which) {
    char* value = nullptr;
    // A missing part leaves `value` null and becomes an empty string. Otherwise the text is copied
    // before `owner` frees it.
    curl_url_get(parser.get(), which, &value, 0);
    const std::unique_ptr<char, decltype(&curl_free)> owner(value, &curl_free);
    return std::string(value ? value : "");
  };
  scheme = part(CURLUPART_SCHEME);
  host = part(CURLUPART_HOST);
  if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
  port = part(CURLUPART_PORT);
  // Any scheme but https and wss gets port 80.
  if (port.empty()) port = scheme == "https" || scheme == "wss" ? "443" : "80";
  target = part(CURLUPART_PATH);
  if (const std::string query = part(CURLUPART_QUERY); !query.empty()) target += '?' + query;
}

std::string Address::Authority() const {
  // An IPv6 host gets its brackets back, because its colons would run into the port: "::1" and
  // "80" give "[::1]:80".
  return (host.find(':') == std::string::npos ? host : '[' + host + ']') + ':' + port;
}

}  // namespace platform
