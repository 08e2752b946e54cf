#pragma once

#include <string>

#include "client/ui/tooltips/tooltip_source.h"
#include "framework/ui/ui.h"
#include "platform/content/picture.h"

namespace framework::ui {

// Shows a picture in the Image on its object. If the picture has to be loaded from a published bundle, shows the
// program's own picture of this name until then, or else the default picture. If loading fails, a tooltip says why.
class PublishedPicture final : public TooltipSource {
 public:
  std::string strategy = "Default";
  std::string defaultAsset;

  // An empty name shows the default picture. If the component is inactive, loading waits until it is active.
  void Show(std::string asset);

  std::string Data() const override;

  RECORD(PublishedPicture);

 private:
  void onEnable() override;
  void setAsset(std::string name) { asset = std::move(name); }
  const std::string& getAsset() const { return asset; }
  Steps<Wait> load(std::string name);
  void put(PicturePtr picture);

  std::string asset;
  // Whether the picture still has to be loaded. Loading stops when the object becomes inactive.
  bool isWanted = true;
  std::string failure;
  RoutineHandle loading;
};

}  // namespace framework::ui
