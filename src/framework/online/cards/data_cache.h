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

// Sets of data that are large and seldom change travel as named groups, each with a checksum. Who asks for one tells
// the checksums that it holds, and the server answers with what differs. Here that becomes one ordinary message with
// all of the data, so whoever has asked never meets a checksum.

namespace framework::online {

using MessageList = std::vector<std::shared_ptr<NetworkMessageEvent>>;
using Checksums = OrderedMap<std::string, std::string>;

// A message whose data may come in several groups.
class IMergeableMessage {
 public:
  virtual ~IMergeableMessage() = default;
  // Throws std::bad_cast when one of them is of another class.
  virtual std::shared_ptr<NetworkMessageEvent> MergeMessages(const MessageList& parts) const = 0;
};

struct ChecksumDiffInfo {
  static constexpr const char* Deleted = "Deleted";  // the checksum of a group that is gone

  std::string group;
  std::string checksum;
  std::shared_ptr<NetworkMessageEvent> data;

  RECORD(ChecksumDiffInfo);
};

// The groups that differ. Several of these may make one answer.
struct ChecksumDiff final : NetworkMessageEvent {
  std::string dataType;
  std::vector<ChecksumDiffInfo> groups;
  // The index of this part, from 0 on, and that of the last one. Empty: it is the only one.
  std::vector<int> xOfY;

  int MessageIndex() const { return xOfY.empty() ? 0 : xOfY[0]; }
  int LastIndex() const { return xOfY.size() < 2 ? 0 : xOfY[1]; }
  // Takes over the groups of another diff, one after the other, and takes out those that it calls deleted.
  void ApplyDiff(const ChecksumDiff& newPartials);
  // The one message that the groups stand for. Throws std::invalid_argument when there are none.
  std::shared_ptr<NetworkMessageEvent> GetMergedMessage() const;

  DESCRIBED(ChecksumDiff);
};

// Nothing has changed.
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
// The base of the requests for such data.
struct CacheableDataRequest : NetworkMessageEvent {
  // Those of the groups that are held; none without a cache.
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

// Keeps the groups of each set of data. What fails throws CacheableDataException.
class IDataCacheRepository {
 public:
  virtual ~IDataCacheRepository() = default;

  virtual bool Enabled() const = 0;
  // Replaces the groups that the diff has, takes out those that it calls deleted, and leaves the others.
  virtual void Write(const ChecksumDiff& diff) = 0;
  virtual Checksums GetChecksums(const std::string& dataType) = 0;
  // All groups that are stored.
  virtual ChecksumDiff GetCachedDiff(const std::string& dataType) = 0;
  virtual void Clear(const std::string& dataType) = 0;
};

// Turns the server's answers into whole messages for the listeners of the hub. That and a repository stand on its
// object.
class CachedDataProvider final : public Component {
 public:
  // A component that gets every failure. Without one, they are logged as errors.
  Ref<IHandleErrorInfo> ErrorHandler;

  // None while there is no cache.
  std::optional<Checksums> GetChecksums(const std::string& dataType);

  RECORD(CachedDataProvider);

 private:
  void onAwake() override;
  void handleChecksumDiff(const ChecksumDiff& diff);
  void handleChecksumMatch(const ChecksumMatch& match);
  // All parts of the answer in one; the diff itself where there are no others.
  ChecksumDiff dequeuePendingMessages(const ChecksumDiff& last);
  // Stores the diff, and answers with all of the data.
  ChecksumDiff wholeOf(const ChecksumDiff& diff);
  // What makes no message isn't kept, so that the next request gets all of it anew.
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
