/*
 * Checks the text form of a seat in the options of a game: the key ends in the seat's index, and
 * the value holds its fields between semicolons. They are faction, name, level, the difficulty,
 * traits and character of the config, and last a hexadecimal mask of the allowed random factions.
 * Writing is compared with exact texts. Reading is tried with good, odd and broken ones, since
 * some faults are passed over and others refuse the seat.
 */
#include "game/setup/player_match_init_data_packer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/content/archetype_ids.h"
#include "runtime/log_watch.h"

namespace game::PlayerMatchInitDataPacker {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

std::shared_ptr<KavonPlayerMatchInitData> bot() {
  auto seat = std::make_shared<KavonPlayerMatchInitData>(2, AccountID(), "Bot");
  seat->faction = Factions::EbblingCompany;
  seat->allowedRandomFactions = {Factions::Wendrik, Factions::OstrelBryx};
  return seat;
}

TEST(PackedSeats, KeepTheirFormat) {
  auto opponent = bot();
  // A semicolon in the name would split the field, so it is written as a comma.
  opponent->name = "a;b";
  opponent->faction = Factions::Wendbot;
  opponent->allowedRandomFactions.clear();
  opponent->tickwellConfig = std::make_shared<TickwellConfig>(
      TickwellConfig{archetypes::WendbotNightmare,
                     {archetypes::WendbotRampage, archetypes::FoxSweepFox, archetypes::VornboticRandomTrait},
                     archetypes::WendbotMenderArchetype});
  EXPECT_THAT(
      PackPlayerMatchInitData({bot(), opponent}),
      ElementsAre(Pair("AIPlayerMetadata.0", "7;Bot;2;0;;0;9"), Pair("AIPlayerMetadata.1", "13;a,b;2;19;16,0;2;3CEF")));
}

TEST(PackedSeats, AreReadIntoTheirPlace) {
  Seats seats;
  // Index 2 makes the list grow to three, with computers without a faction in the places before
  // it. The traits x and 99 are skipped, the mask may carry 0x, and the extra field at the end is
  // ignored.
  ASSERT_TRUE(UnpackPlayerMatchInitData(seats, "AIPlayerMetadata.2", "7;Bot;2;5;1,x,99,3;1;0x9;later"));
  ASSERT_EQ(seats.size(), 3u);
  EXPECT_FALSE(seats[0]->isHuman);
  EXPECT_EQ(seats[0]->faction, Factions::Invalid);

  const KavonPlayerMatchInitData& seat = *seats[2];
  EXPECT_EQ(seat.faction, Factions::EbblingCompany);
  EXPECT_EQ(seat.name, "Bot");
  EXPECT_EQ(seat.aiLevel, 2);
  EXPECT_EQ(seat.tickwellConfig->difficulty, archetypes::MechanicalOstrelNormal);
  EXPECT_THAT(seat.tickwellConfig->traits,
              ElementsAre(archetypes::MechanicalOstrelQuickMarch, archetypes::MechanicalOstrelInfirmary));
  EXPECT_EQ(seat.tickwellConfig->character, archetypes::WendbotSalvagerArchetype);
  EXPECT_THAT(seat.allowedRandomFactions, ElementsAre(Factions::OstrelBryx, Factions::Wendrik));

  // Neither an empty nor an unreadable mask changes the list.
  for (const char* value : {"4;;0;0;;0;", "4;;0;0;;0;xyz", "4;;0;0;;0;100000000", "4;;0;0;;0"}) {
    EXPECT_TRUE(UnpackPlayerMatchInitData(seats, "AIPlayerMetadata.2", value)) << value;
    EXPECT_EQ(seats[2]->allowedRandomFactions.size(), 2u) << value;
  }
}

// Anybody can write the options of a lobby's game.
TEST(PackedSeats, RefuseWhatIsNone) {
  runtime::LogWatch log;
  Seats seats;
  for (const char* key : {"", "AIPlayerMetadata", "aiPlayerMetadata.0", "AIPlayerMetadata.x", "AIPlayerMetadata.-1",
                          "AIPlayerMetadata.2000000000"}) {
    EXPECT_FALSE(UnpackPlayerMatchInitData(seats, key, "7;Bot;2;0;;0;9")) << key;
  }
  // The index is checked before the list grows, so even two billion leaves no seat behind.
  EXPECT_THAT(seats, IsEmpty());

  // Five fields are too few; the sixth may be followed by nothing, as above.
  EXPECT_FALSE(UnpackPlayerMatchInitData(seats, "AIPlayerMetadata.0", "7;Bot;2;0;"));
  EXPECT_FALSE(UnpackPlayerMatchInitData(seats, "AIPlayerMetadata.0", "14;Bot;2;0;;0"));
  log.Expect(LogKind::Error, "Could not parse faction while unpacking KavonPlayerMatchInitData! 14");
  // An empty name was accepted above, but an empty level is not.
  EXPECT_FALSE(UnpackPlayerMatchInitData(seats, "AIPlayerMetadata.0", "7;Bot;;0;;0"));
  log.Expect(LogKind::Error, "Could not parse aiLevel while unpacking KavonPlayerMatchInitData! ");
}

}  // namespace
}  // namespace game::PlayerMatchInitDataPacker
