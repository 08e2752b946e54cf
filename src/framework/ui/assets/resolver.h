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

// A source of assets, such as open bundles or the program's own content.
class IResolveAssets {
 public:
  virtual ~IResolveAssets() = default;

  // Sources with a higher priority are asked first. No two may have the same one.
  virtual int Priority() const = 0;
  // Returns whether this source may have the asset, without a download.
  virtual bool CanResolve(std::string_view asset) const = 0;
  // Returns the asset's path in content/.
  virtual std::string Resolve(std::string_view asset) const = 0;
};

// Like Content::Find(), but doesn't throw if the asset is damaged. Instead, logs a warning and returns nullptr. The
// asset may have been downloaded, so damage isn't necessarily a fault of the program.
template <class T>
std::shared_ptr<const T> FindSound(const std::string& path) try {
  return Content::Main().Find<T>(path);
} catch (const std::exception& damage) {
  LogWarning("The published {} is damaged: {}", path, damage.what());
  return nullptr;
}

// Finds assets in all registered sources. Without any, nothing is found.
namespace AssetResolver {

// Adds a source of assets while the returned Subscription exists. Throws std::invalid_argument if another source has
// the same priority.
[[nodiscard]] Subscription Register(std::shared_ptr<const IResolveAssets> resolver);

// Returns the asset's path in content/ from the first source that may have it, or an empty string. There may be nothing
// at this path.
std::string PathOf(std::string_view asset);

template <class T>
std::shared_ptr<const T> Resolve(std::string_view asset) {
  const std::string path = PathOf(asset);
  return path.empty() ? nullptr : FindSound<T>(path);
}

}  // namespace AssetResolver
}  // namespace framework::ui
