/*
 * Checks the frames that carry messages on the line to the game server: how they are written as
 * bytes, how FrameCutter finds them again in a stream that arrives in pieces, and how a body
 * becomes messages. Input that breaks the format must throw, while a body that is valid but names
 * no known message just yields nothing.
 */
#include "framework/online/line/frames.h"

#include <gmock/gmock.h>

#include "framework/online/line/messages.h"
#include "platform/storage/cipher.h"
#include "support/servers/deflate.h"

namespace framework::online {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> namesIn(const RawMessage& frame) {
  std::vector<std::string> names;
  for (const ObjectPtr& message : frame.Messages()) names.push_back(message->ToString());
  return names;
}

class Frames : public testing::Test {
 protected:
  // Messages are made by name, so the classes must be registered before a body is read.
  Frames() { RegisterFrameworkOnline(); }
};

TEST_F(Frames, StandInTheStreamWithABigEndianHeader) {
  const std::string ping = RawMessage{0x01020304, RawFlags::PingPong, R"({"name":"Ping","value":null})"}.ToBytes();
  // The header takes 12 bytes and the body 28. The length in front doesn't count its own four
  // bytes: 40 - 4 = 36, which is 24 in hex. The request ID and the flags follow.
  EXPECT_EQ(ping.size(), 40u);
  EXPECT_EQ(ToHex(ping.substr(0, 12)), "000000240102030400000004");
}

TEST_F(Frames, AreFoundWhereverTheStreamIsCut) {
  const std::string stream = RawMessage{1, RawFlags::CLEAR, "first"}.ToBytes() +
                             RawMessage{2, RawFlags::AcknowledgeRequest, ""}.ToBytes() +
                             RawMessage{3, RawFlags::CLEAR, std::string(300, 'x')}.ToBytes();
  // The cuts include both ends, where one piece is empty, and those inside a header.
  for (std::size_t cut = 0; cut <= stream.size(); ++cut) {
    FrameCutter cutter;
    std::vector<std::string> found;
    for (const std::string& piece : {stream.substr(0, cut), stream.substr(cut)}) {
      cutter.Add(piece);
      // One piece can complete several frames, so the cutter is emptied before it gets the next.
      while (const auto frame = cutter.Next())
        found.push_back(std::to_string(frame->RequestID) + ':' + std::to_string(frame->Body.size()));
    }
    ASSERT_THAT(found, ElementsAre("1:5", "2:0", "3:300")) << cut;
  }
}

TEST_F(Frames, WithALengthThatCannotBeAreRefusedBeforeTheyCome) {
  // The length covers 8 bytes of header and the body. So 7 is too small, and hex 800009 means a
  // body one byte over 8 MiB. The header alone must be enough to refuse it.
  for (const char* header : {"000000070000000100000000", "ffffffff0000000100000000", "008000090000000100000000"}) {
    std::string bytes;
    for (std::size_t at = 0; header[at]; at += 2)
      bytes += static_cast<char>(std::stoi(std::string(header + at, 2), nullptr, 16));
    FrameCutter cutter;
    cutter.Add(bytes);
    EXPECT_THROW(cutter.Next(), std::runtime_error) << header;
  }
}

TEST_F(Frames, HoldOneMessageOrSeveralOrNone) {
  const std::string one = R"({"name":"RequestAuthToken","value":{}})";
  const std::string other = R"({"name":"RequestedUsername","value":{}})";
  const std::string bundle =
      R"({"name":"MessageBundleMessage","value":{"messages":[)" + one + R"(,{"name":"Unknown"},)" + other + "]}}";
  EXPECT_THAT(namesIn({.Body = one}), ElementsAre("RequestAuthToken"));
  EXPECT_THAT(namesIn({.Body = bundle}), ElementsAre("RequestAuthToken", "RequestedUsername"));
  // Two bytes stand before the deflated data and are skipped; a body of one byte is therefore too
  // short.
  EXPECT_THAT(namesIn({.Flags = RawFlags::Compressed, .Body = "??" + Deflate(one)}), ElementsAre("RequestAuthToken"));
  for (const char* body : {"", "[1,2]", "7", R"({"name":"Unknown","value":{}})"})
    EXPECT_THAT(namesIn({.Body = body}), IsEmpty()) << body;
  EXPECT_ANY_THROW(namesIn({.Body = one.substr(1)}));
  EXPECT_ANY_THROW(namesIn({.Flags = RawFlags::Compressed, .Body = "?"}));
  // The spaces shrink to very little when deflated, so the limit has to hold for the inflated
  // size.
  const std::string vast = one + std::string(std::size_t{8} << 20, ' ');
  EXPECT_ANY_THROW(namesIn({.Flags = RawFlags::Compressed, .Body = "??" + Deflate(vast)}));
}

TEST_F(Frames, ThatAnswerAPingMayLackTheFlag) {
  const std::string pong = R"({"name":"Pong","value":{}})";
  // Without the flag, a body naming Pong counts up to 51 bytes and no longer at 52.
  EXPECT_TRUE((RawMessage{.Body = pong + std::string(51 - pong.size(), ' ')}.IsPingPong()));
  EXPECT_FALSE((RawMessage{.Body = pong + std::string(52 - pong.size(), ' ')}.IsPingPong()));
  EXPECT_TRUE((RawMessage{.Flags = RawFlags::PingPong}.IsPingPong()));
}

}  // namespace
}  // namespace framework::online
