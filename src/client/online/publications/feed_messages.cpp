/*
 * Connects the members of the feed's messages with their names in JSON, for reading and for
 * writing. The names in quotes are those of the feed and must match it exactly; "PrefabName",
 * unlike the others, begins with a capital letter. The list of tiles has a reader of its own, so
 * that one bad tile doesn't cost the whole message.
 */
#include "client/online/publications/feed_messages.h"

#include <utility>

#include "foundation/json/sound_list.h"

// Stands before the descriptions because a specialization has to be declared before its first use,
// and OlvyBytesFound has a member of this type.
template <>
struct foundation::Json<client::online::SoundTiles> {
  using Tile = client::online::OlvyByteTile;

  // Writing needs no special care, so the tiles go out as an ordinary list.
  static void Write(JsonWriter& writer, const std::vector<Tile>& tiles) {
    Json<std::vector<Tile>>::Write(writer, tiles);
  }

  static void Read(JsonReader& reader, std::vector<Tile>& tiles) {
    // A null in place of the list counts as no tiles and isn't an error.
    if (reader.TryNull()) return;
    ReadSoundItems(reader, "A tile of the news", [&] {
      // Each item is read into a fresh tile, which joins the list only after the check. A failure
      // halfway therefore leaves nothing of it behind.
      Tile tile;
      Json<Tile>::Read(reader, tile);
      if (tile.id.empty() || tile.properties.tileType.typeName.empty()) reader.Fail("It has no id or no type");
      tiles.push_back(std::move(tile));
    });
  }
};

namespace client::online {

// clang-format off
DESCRIBE_RECORD(OlvyByteTilePredicate, void,
                MEMBER(hint, "hint"),
                MEMBER(productId, "productId"),
                MEMBER(productIds, "productIds"))
DESCRIBE_RECORD(OlvyByteTileType, void,
                MEMBER(typeName, "typeName"),
                MEMBER(endTime, "endTime"),
                MEMBER(timeToLive, "timeToLive"),
                MEMBER(mainTitle, "mainTitle"),
                MEMBER(mainDescription, "mainDescription"),
                MEMBER(mainImageVertical, "mainImageVertical"),
                MEMBER(mainImageHorizontal, "mainImageHorizontal"),
                MEMBER(mainImageRectangle, "mainImageRectangle"),
                MEMBER(subPageTitle, "subPageTitle"),
                MEMBER(subPageDescription, "subPageDescription"),
                MEMBER(subPageImage, "subPageImage"),
                MEMBER(urlButtonLink, "urlButtonLink"),
                MEMBER(sceneLink, "sceneLink"),
                MEMBER(predicates, "predicates"),
                MEMBER(prefabName, "PrefabName"))
DESCRIBE_RECORD(OlvyByteTileProperties, void,
                MEMBER(internalName, "internalName"),
                MEMBER(layout, "layout"),
                MEMBER(priority, "priority"),
                MEMBER(tileType, "tileType"))
DESCRIBE_RECORD(OlvyByteTile, void,
                MEMBER(id, "id"),
                MEMBER(properties, "properties"))
DESCRIBE_AS(ClassKind::Message, GetOlvyBytes, void,
            MEMBER(platform, "platform"))
DESCRIBE(OlvyBytesFound, NetworkMessageEvent,
         MEMBER(tiles, "tiles"))
// clang-format on

}  // namespace client::online
