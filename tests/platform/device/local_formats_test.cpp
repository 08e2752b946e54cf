/*
 * Checks how moments are shown in the user's zone and locale, and how the UTC text form is written
 * and read back.
 */
#include "platform/device/local_formats.h"

#include "runtime/loop_test.h"

namespace platform {
namespace {

class LocalFormatsTest : public runtime::LoopTest {};

constexpr std::int64_t lateOnMarch6 = 1'772'838'309'000;  // 2026, 23:05:09 UTC

TEST_F(LocalFormatsTest, MomentsShowInTheUsersZoneAndManner) {
  // The zone is 120 minutes ahead of UTC, so 23:05 on March 6 shows as 01:05 on March 7.
  loop.Time().SetWallClock(0, 120);
  // Hyphens and bare languages are accepted, and an unknown or empty locale gets year, month and
  // day.
  const std::pair<const char*, const char*> cases[] = {{"en_US", "3/7/2026 1:05 AM"}, {"de_DE", "07.03.2026 01:05"},
                                                       {"ja-JP", "2026/03/07 1:05"},  {"fr", "07/03/2026 01:05"},
                                                       {"xx_XX", "2026-03-07 01:05"}, {"", "2026-03-07 01:05"}};
  for (const auto& [locale, text] : cases)
    EXPECT_EQ(ShortDate(lateOnMarch6, locale) + " " + ShortTime(lateOnMarch6, locale), text) << locale;
}

TEST_F(LocalFormatsTest, AMomentReadsBackAndNothingElseDoes) {
  // Milliseconds are cut off, not rounded up to the next second.
  EXPECT_EQ(MomentText(lateOnMarch6 + 999), "2026-03-06T23:05:09Z");
  EXPECT_EQ(ParseMoment("2026-03-06T23:05:09Z"), lateOnMarch6);
  for (const char* wrong : {"", "3/6/2026", "2026-02-30T00:00:00Z", "2026-03-06T23:05:09Z or so"})
    EXPECT_FALSE(ParseMoment(wrong)) << wrong;
}

}  // namespace
}  // namespace platform
