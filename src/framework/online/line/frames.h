#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/sound_list.h"
#include "foundation/json/value.h"
#include "foundation/messages/message.h"
#include "framework/online/online.h"

// How messages travel to the game server and back: in frames, which stand one after the other in a stream of bytes.
namespace framework::online {

struct RawFlags {
  enum : std::uint32_t {
    CLEAR = 0,
    Compressed = 0x01,
    PingPong = 0x04,
    ConnectionError = 0x10,     // from the server, which then hangs up; the body tells why
    AcknowledgeRequest = 0x20,  // the frame with this request id has arrived
    ReconnectSession = 0x40,
    GrantedSession = 0x80,
  };
};

// A message that is sound, and yet can't be read.
struct Unparseable final : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One frame: twelve bytes with its length, its number and its flags, and then the JSON text of a message, or nothing.
struct RawMessage {
  // No frame is larger than this, as it is sent or when it is inflated.
  static constexpr std::size_t Largest = std::size_t{8} << 20;

  std::uint32_t RequestID = 0;
  std::uint32_t Flags = RawFlags::CLEAR;
  std::string Body;

  // Some servers answer a ping without the flag.
  bool IsPingPong() const;
  // The messages in the body: none where it holds something else. Throws Unparseable when one is worded otherwise than
  // here, and something else when the body is damaged.
  std::vector<ObjectPtr> Messages() const;
  std::string ToBytes() const;
};

// Several messages in one frame.
struct MessageBundleMessage final : Object {
  SoundList<Value> messages;

  DESCRIBED(MessageBundleMessage);
};

// Cuts a stream of bytes into its frames, wherever its pieces begin and end. It holds no more than has arrived.
class FrameCutter {
 public:
  void Add(std::string_view bytes) { pending += bytes; }
  // The next frame that is complete, or none. Throws when the stream can't be one of frames.
  std::optional<RawMessage> Next();

 private:
  std::string pending;
};

}  // namespace framework::online
