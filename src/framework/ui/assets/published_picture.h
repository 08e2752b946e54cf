#pragma once

#include <string>

#include "client/ui/tooltips/tooltip_source.h"
#include "framework/ui/ui.h"
#include "platform/content/picture.h"

namespace framework::ui {

// Beside an Image: shows the picture of a name, which may be published. While that is on its way there is what is at
// hand; where there is none at all, the default one. It says why a picture didn't come when a pointer rests on it.
class PublishedPicture final : public TooltipSource {
 public:
  std::string strategy = "Default";
  std::string defaultAsset;

  // None shows the default one. An inactive one waits until it is active.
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
  // Until it has come: what is on its way is given up when the object becomes inactive.
  bool isWanted = true;
  std::string failure;
  RoutineHandle loading;
};

}  // namespace framework::ui
