#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/online/publications/text_bundle.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"
#include "platform/device/device.h"

// The news as the feed service sends them, as far as the client looks at them.
namespace client::online {

// What a tile of the shop advertises.
struct OlvyByteTilePredicate {
  std::string hint;
  std::string productId;
  std::vector<std::string> productIds;

  RECORD(OlvyByteTilePredicate);
};

struct OlvyByteTileType {
  std::string typeName;  // "alert", "news", "shop" or "event", in any letter case
  // In milliseconds since 1970. The second is that of an offer. The feed service decides what is still sent.
  std::optional<std::int64_t> endTime, timeToLive;
  TextBundle mainTitle, mainDescription;
  TextBundle subPageTitle, subPageDescription;
  // Of a picture, the token names one of the client's own, and the text is a path on the server of pictures.
  std::optional<TextBundle> mainImageVertical, mainImageHorizontal, mainImageRectangle, subPageImage;
  std::string urlButtonLink;
  std::string sceneLink;  // a screen of the game, for a page without that link
  std::optional<OlvyByteTilePredicate> predicates;
  std::string prefabName;  // of an alert: names its template and picture, and the texts that it doesn't bring

  RECORD(OlvyByteTileType);
};

struct OlvyByteTileProperties {
  std::optional<std::string> internalName;
  std::string layout;
  int priority = 0;
  OlvyByteTileType tileType;

  RECORD(OlvyByteTileProperties);
};

struct OlvyByteTile {
  std::string id;
  OlvyByteTileProperties properties;

  RECORD(OlvyByteTile);
};

// Read from JSON, it leaves out a tile that is damaged or lacks its id or type, and keeps the others.
struct SoundTiles : std::vector<OlvyByteTile> {};

// Asks a server on the line for them, in place of the web service.
struct GetOlvyBytes final : Object {
  std::string platform = EnumUtil::ToString(Device::Main().facts.platform);

  DESCRIBED(GetOlvyBytes);
};

struct OlvyBytesFound final : NetworkMessageEvent {
  SoundTiles tiles;

  DESCRIBED(OlvyBytesFound);
};

}  // namespace client::online
