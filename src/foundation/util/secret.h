#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <utility>

#include "foundation/foundation.h"

namespace foundation {

// A password, a token or the id of a session. It is always printed as "***", because logs are attached to feedback. A
// string converts to a Secret by itself, but only Reveal() gives it back.
class Secret {
 public:
  Secret() = default;
  Secret(std::string text) : text(std::move(text)) {}
  Secret(const char* text) : text(text) {}

  // Returns the text itself. Only use it for the request that needs it.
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
