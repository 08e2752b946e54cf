#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "framework/ui/ui.h"
#include "platform/content/content.h"
#include "runtime/event.h"
#include "runtime/log.h"

namespace framework::ui {

// A place that assets come from.
class IResolveAssets {
 public:
  virtual ~IResolveAssets() = default;

  // The highest is asked first. No two have the same.
  virtual int Priority() const = 0;
  // Whether it has the asset at hand.
  virtual bool CanResolve(std::string_view asset) const = 0;
  // Where that lies in content/.
  virtual std::string Resolve(std::string_view asset) const = 0;
};

// None, and a warning, for an asset that is damaged: it may be an operator's.
template <class T>
std::shared_ptr<const T> FindSound(const std::string& path) try {
  return Content::Main().Find<T>(path);
} catch (const std::exception& damage) {
  LogWarning("The published {} is damaged: {}", path, damage.what());
  return nullptr;
}

// All those places. Without any, nothing is found.
namespace AssetResolver {

// Throws std::invalid_argument when one has this priority already.
[[nodiscard]] Subscription Register(std::shared_ptr<const IResolveAssets> resolver);

// Where the asset lies in content/ for the first that has it at hand; else empty.
std::string PathOf(std::string_view asset);

template <class T>
std::shared_ptr<const T> Resolve(std::string_view asset) {
  const std::string path = PathOf(asset);
  return path.empty() ? nullptr : FindSound<T>(path);
}

}  // namespace AssetResolver
}  // namespace framework::ui
