#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/localization/locale.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/service/drosk_source.h"

// Texts that are newer than the program. The game server keeps them in releases, each of which has a key.
namespace framework::online {

struct GetAllLocalizationReleases final : NetworkMessageEvent {
  std::string locale;
  // The checksums of the releases that this client has, by their keys.
  OrderedMap<std::string, std::string> keyedChecksums;

  DESCRIBED(GetAllLocalizationReleases);
};

struct Localization {
  std::string key;
  std::string value;

  RECORD(Localization);
};

struct LocalizationRelease {
  std::string md5;
  std::vector<Localization> localizationList;

  RECORD(LocalizationRelease);
};

// The releases that the client lacks, or has in another version.
struct AllLocalizationReleases final : NetworkMessageEvent {
  std::string locale;
  OrderedMap<std::string, LocalizationRelease> releases;
  std::string version;

  DESCRIBED(AllLocalizationReleases);
};

// Requests newer texts in each session. Its version changes when they arrive, so that the screen can show them. The
// localizer stores them with their checksums, so they are still there at the next start. They are deleted when the
// program's other texts change, for example in a new version or with another language.
class LocalizationProvider final : public DroskSource {
 public:
  static constexpr int LOCALE_NOT_SUPPORTED_BY_SERVER = 2700200;

  RECORD(LocalizationProvider);

 private:
  ObjectPtr question() override;
  void listenTo(SessionProvider& hub) override;
  void onLateUpdate() override;
  void take(const AllLocalizationReleases& answer);

  // The language of the requested texts.
  Locale locale = Locale::xx_XX;
};

}  // namespace framework::online
