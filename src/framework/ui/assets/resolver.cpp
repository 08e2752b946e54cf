/*
 * Keeps one program-wide list of asset sources and asks them in order for an asset's path. Each
 * source is inserted at its sorted position, so a lookup can stop at the first source that accepts
 * the asset.
 */
#include "framework/ui/assets/resolver.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace framework::ui::AssetResolver {
namespace {

using ResolverPtr = std::shared_ptr<const IResolveAssets>;

// Sorted by priority, the highest first.
std::vector<ResolverPtr>& resolvers() {
  static std::vector<ResolverPtr> all;
  return all;
}

}  // namespace

Subscription Register(ResolverPtr resolver) {
  auto& all = resolvers();
  // Finds the first source whose priority isn't higher than the new one. With 30, 20 and 10
  // registered, 15 goes before the 10, while 20 finds its equal and is refused.
  const auto place = std::ranges::lower_bound(all, resolver->Priority(), std::greater(), &IResolveAssets::Priority);
  if (place != all.end() && (*place)->Priority() == resolver->Priority())
    throw std::invalid_argument("Cannot override a resolver please specify a different priority!");
  const IResolveAssets* registered = resolver.get();
  all.insert(place, std::move(resolver));
  return {nullptr, [registered](void*) {
            std::erase_if(resolvers(), [registered](const ResolverPtr& each) { return each.get() == registered; });
          }};
}

std::string PathOf(std::string_view asset) {
  for (const ResolverPtr& resolver : resolvers())
    if (resolver->CanResolve(asset)) return resolver->Resolve(asset);
  return "";
}

}  // namespace framework::ui::AssetResolver
