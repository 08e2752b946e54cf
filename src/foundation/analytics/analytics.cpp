/*
 * Holds the program's one analytics manager and builds what messages send. The manager sits in a
 * static inside current(), which both AnalyticsSingleton functions use, and it is never null.
 */
#include "foundation/analytics/analytics.h"

#include <cstdint>

namespace foundation {
namespace {

class DefaultAnalyticsManager : public IAnalyticsManager {
 public:
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage>) override {}
  bool Enabled() const override { return false; }
  std::string URL() const override { return ""; }
  std::string Game() const override { return ""; }
};

std::shared_ptr<IAnalyticsManager>& current() {
  // Created on the first call, so it is ready even for code that runs during static
  // initialization.
  static std::shared_ptr<IAnalyticsManager> manager = std::make_shared<DefaultAnalyticsManager>();
  return manager;
}

}  // namespace

std::string IAnalyticsMessage::EncodeTo64(std::string_view text) {
  constexpr char digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  std::string encoded;
  for (std::size_t at = 0; at < text.size(); at += 3) {
    const std::string_view group = text.substr(at, 3);
    std::uint32_t bits = 0;
    // The cast keeps bytes from 0x80 up from being sign-extended into the bits of their
    // neighbours. Missing bytes count as 0: "M" (77) gives 0x4D0000, and so "TQ==".
    for (std::size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < group.size() ? static_cast<std::uint8_t>(group[i]) : 0);
    for (std::size_t i = 0; i < 4; ++i) encoded += i <= group.size() ? digits[bits >> (18 - 6 * i) & 63] : '=';
  }
  return encoded;
}

std::string BaseAnalyticsMessage::Body(const IAnalyticsManager& manager) {
  if (!data) return "";
  // Values that the caller has set under these names are kept.
  data->try_emplace("eventName", eventName);
  data->try_emplace("game", manager.Game());
  return JSON::ToJSON(*data);
}

IAnalyticsManager& AnalyticsSingleton::GetManager() { return *current(); }

void AnalyticsSingleton::SetAnalytics(std::shared_ptr<IAnalyticsManager> manager) {
  // Null brings back the manager that drops events, so GetManager() can always dereference.
  current() = manager ? std::move(manager) : std::make_shared<DefaultAnalyticsManager>();
}

}  // namespace foundation
