#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <utility>

#include "foundation/foundation.h"

namespace foundation {

// A password, a token or the id of a session. Wherever it is printed it reads "***", for logs are attached to feedback.
// Any text becomes one by itself; the way back has to be spelt out.
class Secret {
 public:
  Secret() = default;
  Secret(std::string text) : text(std::move(text)) {}
  Secret(const char* text) : text(text) {}

  // For the request that needs it, and for nothing else.
  const std::string& Reveal() const { return text; }
  bool Empty() const { return text.empty(); }

  std::string ToString() const { return "***"; }
  friend bool operator==(const Secret&, const Secret&) = default;

 private:
  std::string text;
};

}  // namespace foundation

template <>
struct fmt::formatter<foundation::Secret> : fmt::formatter<std::string_view> {
  auto format(const foundation::Secret& secret, fmt::format_context& context) const {
    return fmt::formatter<std::string_view>::format(secret.ToString(), context);
  }
};
