/*
 * Checks the decisions about a person's own online match as plain values, with no service or
 * clock. Next() derives a step from the wish and the seat, while Hear and HearAnswer change the
 * seat from lists and direct answers. Times are passed in as numbers.
 */
#include "client/match/online/own_match.h"

#include <gtest/gtest.h>

namespace client::match {
namespace {

TEST(OwnMatch, WhatIsDoneNextFollowsFromWhatIsWantedAndWhatTheServiceSays) {
  using enum NextStep;
  // Each row holds one seat and the step for every wish; a running match, for example, is entered,
  // offered, left alone or resigned.
  const struct {
    Seat seat;
    NextStep in, later, notNow, out;
  } rows[] = {
      {Seat::Unknown, Ask, Ask, Rest, Ask},
      {Seat::Waiting, Rest, Rest, Rest, LeaveLobby},
      {Seat::Running, Enter, Offer, Rest, Resign},
      {Seat::AtTable, Rest, Rest, Rest, Resign},
      {Seat::Gone, TellOfLoss, Forget, Forget, Forget},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(static_cast<int>(row.seat));
    EXPECT_EQ((OwnMatch{.wish = Wish::In, .seat = row.seat}.Next()), row.in);
    EXPECT_EQ((OwnMatch{.wish = Wish::Later, .seat = row.seat}.Next()), row.later);
    EXPECT_EQ((OwnMatch{.wish = Wish::NotNow, .seat = row.seat}.Next()), row.notNow);
    EXPECT_EQ((OwnMatch{.wish = Wish::Out, .seat = row.seat}.Next()), row.out);
  }
}

TEST(OwnMatch, AnOldWordOfTheServiceAndOneThatComesTooEarlyChangeNothing) {
  // Until 15 an answer that contradicts the expected one is ignored: "true" at 14 changes nothing,
  // at 15 it counts.
  OwnMatch match{.wish = Wish::Out, .expected = false, .expectedUntil = 15};
  match.HearAnswer(true, 14);
  EXPECT_EQ(match.seat, Seat::Unknown) << "The host has yet to pass on that they have resigned";
  match.Hear(Seat::Running);
  EXPECT_EQ(match.seat, Seat::Unknown) << "A list may be older";
  match.HearAnswer(true, 15);
  EXPECT_EQ(match.seat, Seat::Running);

  match = {.seat = Seat::Waiting};
  match.Hear(Seat::Running);
  EXPECT_EQ(match.seat, Seat::Running) << "What has waited can begin";
  match.Hear(Seat::Unknown);
  EXPECT_EQ(match.seat, Seat::Running) << "Only a seat in the lobby or at the table is lost sight of";
  match = {.seat = Seat::AtTable};
  match.Hear(Seat::Unknown);
  EXPECT_EQ(match.seat, Seat::Unknown);

  // The same window the other way round: now "false" is held back at 29, while the expected "true"
  // is taken at once.
  match = {.expected = true, .expectedUntil = 30};
  match.HearAnswer(false, 29);
  EXPECT_EQ(match.seat, Seat::Unknown) << "A match that begins may take a while";
  match.HearAnswer(true, 29);
  EXPECT_EQ(match.seat, Seat::Running);
}

}  // namespace
}  // namespace client::match
