/*
 * Shows what is available at once, then replaces it when the published picture arrives. isWanted
 * stays true until load() has finished, so a load that was cut short starts again in onEnable().
 */
#include "framework/ui/assets/published_picture.h"

#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "framework/ui/assets/loader.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"

namespace framework::ui {

void PublishedPicture::onEnable() {
  if (isWanted) Show(asset);
}

void PublishedPicture::Show(std::string name) {
  asset = std::move(name);
  isWanted = true;
  loading.Stop();
  // An inactive component only remembers the name; onEnable() calls Show() again.
  if (!ActiveAndEnabled()) return;
  failure.clear();
  loading = Start(load(asset));
}

Steps<Wait> PublishedPicture::load(std::string name) {
  const PicturePtr own = Loader::LoadWith<Picture>(name, strategy);
  put(own ? own : Loader::LoadWith<Picture>(defaultAsset, Loader::DefaultLoadStrategyName));
  // The default picture is requested only if there is no own picture, which it would otherwise
  // replace.
  const auto published = Loader::LoadAsyncWith<Picture>(name, strategy, own ? "" : defaultAsset);
  co_yield published;
  if (published->Result()) put(published->Result());
  failure = published->Error();
  isWanted = false;
}

void PublishedPicture::put(PicturePtr picture) { OrThrow(Object().Find<Image>()).SetShown(std::move(picture)); }

std::string PublishedPicture::Data() const {
  return failure.empty() ? "" : L::LT("framework.picture.failed") + " " + failure;
}

DESCRIBE_RECORD(PublishedPicture, void, PROPERTY(getAsset, setAsset, "asset"), MEMBER(strategy, "strategy"),
                MEMBER(defaultAsset, "defaultAsset"))

}  // namespace framework::ui
