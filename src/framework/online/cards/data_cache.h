#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/online/session/session_provider.h"
#include "foundation/commands/error_info.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"

// Large sets of data that seldom change are sent as named groups, each with a checksum. A request contains the
// checksums that the client has, and the server answers with the groups that differ. The CachedDataProvider combines
// them with the unchanged groups into one ordinary message, so the listeners for that message never deal with
// checksums.

namespace framework::online {

using MessageList = std::vector<std::shared_ptr<NetworkMessageEvent>>;
using Checksums = OrderedMap<std::string, std::string>;

// A message whose data may come in several parts.
class IMergeableMessage {
 public:
  virtual ~IMergeableMessage() = default;
  // Returns one message with the data of all parts. Throws std::bad_cast if one of them is of another class.
  virtual std::shared_ptr<NetworkMessageEvent> MergeMessages(const MessageList& parts) const = 0;
};

struct ChecksumDiffInfo {
  static constexpr const char* Deleted = "Deleted";  // the checksum of a group that no longer exists

  std::string group;
  std::string checksum;
  std::shared_ptr<NetworkMessageEvent> data;

  RECORD(ChecksumDiffInfo);
};

// The server's response to a request for data. The data consists of groups, and the response only has the groups that
// differ from the client's copy. A long response is split into several of these messages.
struct ChecksumDiff final : NetworkMessageEvent {
  std::string dataType;
  std::vector<ChecksumDiffInfo> groups;
  // The index of this part of the answer, counted from 0, and that of the last part. Empty if this is the only part.
  std::vector<int> xOfY;

  int MessageIndex() const { return xOfY.empty() ? 0 : xOfY[0]; }
  int LastIndex() const { return xOfY.size() < 2 ? 0 : xOfY[1]; }
  // Adds the groups of `newPartials`, replacing groups with the same names. Then removes the groups marked as deleted.
  void ApplyDiff(const ChecksumDiff& newPartials);
  // Returns the data of all `groups` as one message, or only that of the first group if that is no IMergeableMessage.
  // Throws std::invalid_argument if there are no groups.
  std::shared_ptr<NetworkMessageEvent> GetMergedMessage() const;

  DESCRIBED(ChecksumDiff);
};

// The server's answer if the client's data is up to date.
struct ChecksumMatch final : NetworkMessageEvent {
  std::string dataType;

  DESCRIBED(ChecksumMatch);
};

struct GetChecksummedDataError final : NetworkMessageEvent {
  std::string dataType;
  std::string reason;

  DESCRIBED(GetChecksummedDataError);
};

namespace outgoing {
// The base of the requests for data of which the server can send only what has changed.
struct CacheableDataRequest : NetworkMessageEvent {
  // The checksums of the groups that the client has; nullopt without a cache.
  std::optional<Checksums> optionalChecksums;

  DESCRIBED(CacheableDataRequest);

 protected:
  explicit CacheableDataRequest(const std::string& dataType);
};
}  // namespace outgoing
using outgoing::CacheableDataRequest;

struct CacheableDataException final : std::runtime_error {
  static constexpr int NONSPECIFIC_ERROR = 1;
  static constexpr int STORAGE_UNAVAILABLE_ERROR = 101;
  static constexpr int STORAGE_WRITE_ERROR = 102;
  static constexpr int CHECKSUM_MATCH_STORAGE_READ_ERROR = 103;
  static constexpr int CHECKSUM_DIFF_STORAGE_READ_ERROR = 104;
  static constexpr int CACHED_DATA_FORMAT_ERROR = 106;
  static constexpr int SERVER_RESPONSE_ERROR = 201;
  static constexpr int MULTIPART_MESSAGE_DUPLICATED = 202;
  static constexpr int MULTIPART_MESSAGE_MISSING = 203;

  CacheableDataException(std::string dataType, const std::string& message, int code)
      : std::runtime_error(message), DataType(std::move(dataType)), ErrorCode(code) {}
  operator ErrorInfo() const { return {ErrorCode, std::make_exception_ptr(*this)}; }

  std::string DataType;
  int ErrorCode;
};

// Stores data that the server has sent, so that the server only has to send changes later. The data of each type
// consists of several named groups. Throws CacheableDataException if data can't be written, or is damaged.
class IDataCacheRepository {
 public:
  virtual ~IDataCacheRepository() = default;

  virtual bool Enabled() const = 0;
  // Stores the groups of the diff, deletes those marked as deleted, and keeps all other stored groups.
  virtual void Write(const ChecksumDiff& diff) = 0;
  virtual Checksums GetChecksums(const std::string& dataType) = 0;
  // Returns all stored data of this type. It is divided into groups, as it came from the server.
  virtual ChecksumDiff GetCachedDiff(const std::string& dataType) = 0;
  virtual void Clear(const std::string& dataType) = 0;
};

// Combines the changes that the server sends with the cached data, and passes the result to the listeners of the
// SessionProvider, as one message. The SessionProvider and an IDataCacheRepository must be on the same object.
class CachedDataProvider final : public Component {
 public:
  // A component that handles every failure. Without one, failures are logged as errors.
  Ref<IHandleErrorInfo> ErrorHandler;

  // Returns nullopt if there is no cache.
  std::optional<Checksums> GetChecksums(const std::string& dataType);

  RECORD(CachedDataProvider);

 private:
  void onAwake() override;
  void handleChecksumDiff(const ChecksumDiff& diff);
  void handleChecksumMatch(const ChecksumMatch& match);
  // Returns all parts of the server's answer as one diff, or `last` itself if it is the only part.
  ChecksumDiff dequeuePendingMessages(const ChecksumDiff& last);
  // Stores the diff, and returns all data of its type, including unchanged groups.
  ChecksumDiff wholeOf(const ChecksumDiff& diff);
  // Passes the data to all listeners, as one message. If the groups of `whole` can't be merged, deletes them, so that
  // the next request gets all of them again.
  void deliver(const std::string& dataType, const ChecksumDiff& whole);
  void attempt(const std::function<void()>& work);
  void dispatchError(const ErrorInfo& error);

  struct Pending {
    int lastIndex = 0;
    std::map<int, ChecksumDiff> parts;
  };

  SessionProvider* hub = nullptr;
  IDataCacheRepository* repository = nullptr;
  std::map<std::string, Pending> pending;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
