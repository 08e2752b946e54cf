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

// Messages travel to the game server and back as frames, one after the other in a stream of bytes.
namespace framework::online {

struct RawFlags {
  enum : std::uint32_t {
    CLEAR = 0,
    Compressed = 0x01,
    PingPong = 0x04,
    ConnectionError = 0x10,     // from the server, which then closes the connection; the body has the reason
    AcknowledgeRequest = 0x20,  // confirms that the frame with this request ID has arrived
    ReconnectSession = 0x40,
    GrantedSession = 0x80,
  };
};

// Thrown for a message that can't be parsed, for example because a newer server has changed it.
struct Unparseable final : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One frame: twelve bytes with its length, its number and its flags, and then the body. This is usually the JSON text
// of a message, which may be compressed. It can be empty.
struct RawMessage {
  // The largest body that is accepted, in bytes, both as it arrives and inflated.
  static constexpr std::size_t Largest = std::size_t{8} << 20;

  std::uint32_t RequestID = 0;
  std::uint32_t Flags = RawFlags::CLEAR;
  std::string Body;

  // Returns whether this is a ping or the response to a ping. Some servers don't set RawFlags::PingPong in the
  // response, so it is also recognized by its text.
  bool IsPingPong() const;
  // Returns the messages in the body, if it has any. Throws Unparseable if its text can't be parsed, and
  // std::runtime_error if its compressed data is damaged.
  std::vector<ObjectPtr> Messages() const;
  std::string ToBytes() const;
};

// Several messages in one RawMessage.
struct MessageBundleMessage final : Object {
  SoundList<Value> messages;

  DESCRIBED(MessageBundleMessage);
};

// Cuts a stream of bytes into frames. The stream may arrive in pieces that begin and end anywhere. Uses memory only for
// what has arrived, whatever length a frame claims to have.
class FrameCutter {
 public:
  void Add(std::string_view bytes) { pending += bytes; }
  // Returns the next complete frame, or nullopt. Throws if a frame has an impossible length.
  std::optional<RawMessage> Next();

 private:
  std::string pending;
};

}  // namespace framework::online
