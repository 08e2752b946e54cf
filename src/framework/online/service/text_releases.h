#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/localization/locale.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/service/drosk_source.h"

// Texts that are newer than the program. The game server keeps them in releases, each of which goes by a key.
namespace framework::online {

struct GetAllLocalizationReleases final : NetworkMessageEvent {
  std::string locale;
  // Of the releases that this client has.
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

// Those that the client lacks, or has otherwise.
struct AllLocalizationReleases final : NetworkMessageEvent {
  std::string locale;
  OrderedMap<std::string, LocalizationRelease> releases;
  std::string version;

  DESCRIBED(AllLocalizationReleases);
};

// Has the texts on the screen follow them, from the first session on. They go into the localizer's own database, with
// their checksums: so they are there at the next start, and go when the texts of the program are newer, or others.
class LocalizationProvider final : public DroskSource {
 public:
  static constexpr int LOCALE_NOT_SUPPORTED_BY_SERVER = 2700200;

  RECORD(LocalizationProvider);

 private:
  ObjectPtr question() override;
  void listenTo(SessionProvider& hub) override;
  void onLateUpdate() override;
  void take(const AllLocalizationReleases& answer);

  // Of the texts that were asked for.
  Locale locale = Locale::xx_XX;
};

}  // namespace framework::online
