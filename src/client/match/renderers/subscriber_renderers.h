#pragma once

#include <string>

#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/match/data/piece_data.h"

// For banners, rows and prompts, which show a composition and no entity. Each draws the label or image on its object.

namespace client::match {

class SubscriberNameRenderer final : public VersionedSubscriber<NameLookup> {
 public:
  RECORD(SubscriberNameRenderer);

 private:
  void dirtyUpdate() override;
};

class DescriptionRenderer final : public VersionedSubscriber<DescriptionLookup> {
 public:
  RECORD(DescriptionRenderer);

 private:
  void dataChanged() override;
  void dirtyUpdate() override;
};

// The image is off while there is no such picture.
class SubscriberImageRenderer final : public VersionedSubscriber<ImageLookup> {
 public:
  // "art/cards/{0}", for the name of the image, or else the fallback.
  std::string assetPathFormat;
  std::string fallbackName;

  RECORD(SubscriberImageRenderer);

 private:
  void dirtyUpdate() override;
};

// Its object is off for no points.
class SubscriberVictoryPointRenderer final : public VersionedSubscriber<VictoryPointsData> {
 public:
  std::string numberFormatKey = "{0}";

  RECORD(SubscriberVictoryPointRenderer);

 private:
  void dirtyUpdate() override;
};

// One text for a loss, another for a gain.
class SubscriberVictoryPointDirectionRenderer final : public VersionedSubscriber<VictoryPointsData> {
 public:
  std::string negativeKey, positiveKey;

  RECORD(SubscriberVictoryPointDirectionRenderer);

 private:
  void dirtyUpdate() override;
};

class ActivateForHasVictoryPoints final : public VersionedSubscriber<VictoryPointsData> {
 public:
  Ref<SceneObject> controlledObject;

  RECORD(ActivateForHasVictoryPoints);

 private:
  void dirtyUpdate() override;
};

}  // namespace client::match
