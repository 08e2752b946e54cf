#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/online/publications/text_bundle.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"
#include "platform/device/device.h"

// The messages of the news feed. Most members that the client doesn't use are left out.
namespace client::online {

// The products that a tile of the shop advertises.
struct OlvyByteTilePredicate {
  std::string hint;
  std::string productId;
  std::vector<std::string> productIds;

  RECORD(OlvyByteTilePredicate);
};

struct OlvyByteTileType {
  std::string typeName;  // "alert", "news", "shop" or "event", in any letter case
  // In milliseconds since 1970. `timeToLive` is the end of an offer. The client also shows tiles that have ended: the
  // feed service decides which ones it still sends.
  std::optional<std::int64_t> endTime, timeToLive;
  TextBundle mainTitle, mainDescription;
  TextBundle subPageTitle, subPageDescription;
  // Pictures. TextBundle::Token is the name of a picture that comes with the client. TextBundle::Bundle has the path of
  // a picture on the picture server, for each locale.
  std::optional<TextBundle> mainImageVertical, mainImageHorizontal, mainImageRectangle, subPageImage;
  std::string urlButtonLink;
  std::string sceneLink;  // the screen of the game that the page leads to if urlButtonLink is empty
  std::optional<OlvyByteTilePredicate> predicates;
  std::string prefabName;  // the name of an alert, which determines its template, its picture and its default texts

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

// The tiles of the news feed. When they are read from JSON, one that is damaged or has no id or type is left out, and
// the others are kept.
struct SoundTiles : std::vector<OlvyByteTile> {};

// Requests the news from a game server, instead of from the web service.
struct GetOlvyBytes final : Object {
  std::string platform = EnumUtil::ToString(Device::Main().facts.platform);

  DESCRIBED(GetOlvyBytes);
};

struct OlvyBytesFound final : NetworkMessageEvent {
  SoundTiles tiles;

  DESCRIBED(OlvyBytesFound);
};

}  // namespace client::online
