/*
 * Turns messages into frames and back. FrameCutter collects the bytes of the stream and hands out
 * one RawMessage at a time; Messages() then inflates and parses its body, and unpacks a bundle
 * into single messages. ToBytes() writes the same layout that Next() reads, so the two must change
 * together.
 */
#include "framework/online/line/frames.h"

#include <stdexcept>

#include "platform/storage/compression.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::online {
namespace {

constexpr std::size_t headerSize = 12;
// The length field counts only what follows it: the rest of the header, and the body.
constexpr std::size_t lengthSize = 4;
constexpr std::size_t shortestLength = headerSize - lengthSize;
constexpr std::size_t zlibHeaderSize = 2;
constexpr double slowDecoding = 4;

// The highest byte comes first: 00 00 01 02 gives 258. The cast to unsigned char keeps bytes from
// 0x80 up from being sign-extended over the higher bits.
std::uint32_t numberAt(std::string_view bytes, std::size_t at) {
  std::uint32_t number = 0;
  for (const char byte : bytes.substr(at, 4)) number = number << 8 | static_cast<unsigned char>(byte);
  return number;
}

void append(std::string& bytes, std::uint32_t number) {
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
}

}  // namespace

bool RawMessage::IsPingPong() const {
  return Flags & RawFlags::PingPong || (Body.size() == 51 && Body.find("Pong") != Body.npos);
}

std::vector<ObjectPtr> RawMessage::Messages() const {
  if (Body.empty()) return {};
  const double start = Clock::Main().RealTime();
  const bool isCompressed = Flags & RawFlags::Compressed;
  // Without this check, substr() below would throw std::out_of_range, which isn't a
  // std::runtime_error.
  if (isCompressed && Body.size() < zlibHeaderSize) throw std::runtime_error("A compressed frame is cut off");
  // The two header bytes are skipped, and Largest limits the inflated size.
  const std::string inflated =
      isCompressed ? Inflate(std::string_view(Body).substr(zlibHeaderSize), Largest) : std::string();
  JsonReader reader(isCompressed ? inflated : Body);
  Value content;
  try {
    Json<Value>::Read(reader, content);
  } catch (const std::exception& misfit) {
    throw Unparseable(misfit.what());
  }

  std::vector<ObjectPtr> messages;
  const auto add = [&](const Value& value) {
    // Anything that isn't a NetworkMessageEvent is dropped without a word.
    if (ObjectPtr message = value.AsObject<NetworkMessageEvent>()) messages.push_back(std::move(message));
  };
  if (const auto bundle = content.AsObject<MessageBundleMessage>()) {
    for (const Value& each : bundle->messages) add(each);
    if (bundle->messages.empty()) LogWarning("Received empty MessageBundleMessage, ignoring.");
  } else {
    add(content);
  }
  if (const double seconds = Clock::Main().RealTime() - start; seconds >= slowDecoding)
    LogWarning("Reading a frame of {} bytes took {:.1f} seconds.", Body.size(), seconds);
  return messages;
}

std::string RawMessage::ToBytes() const {
  std::string bytes;
  // A body of 5 bytes gives a length of 13, in a frame of 17 bytes.
  append(bytes, static_cast<std::uint32_t>(shortestLength + Body.size()));
  append(bytes, RequestID);
  append(bytes, Flags);
  return bytes + Body;
}

std::optional<RawMessage> FrameCutter::Next() {
  if (pending.size() < headerSize) return std::nullopt;
  const std::size_t length = numberAt(pending, 0);
  // The order matters: the subtraction is unsigned and would wrap around for a length below 8.
  // Checking before the body has arrived rejects a bad length at once.
  if (length < shortestLength || length - shortestLength > RawMessage::Largest)
    throw std::runtime_error("No frame has a length of " + std::to_string(length));
  if (pending.size() < lengthSize + length) return std::nullopt;
  RawMessage frame{numberAt(pending, 4), numberAt(pending, 8), pending.substr(headerSize, length - shortestLength)};
  // What remains begins with the next frame's length, so Next() can be called until it returns
  // nullopt.
  pending.erase(0, lengthSize + length);
  return frame;
}

DESCRIBE_AS(ClassKind::Message, MessageBundleMessage, void, MEMBER(messages, "messages"))

}  // namespace framework::online
