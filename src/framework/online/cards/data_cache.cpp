/*
 * Turns the server's checksummed answers into ordinary messages, and hands them to the hub. A
 * request carries the checksums of the stored groups. The answer is either a ChecksumMatch, for
 * which the stored groups are read, or a ChecksumDiff, whose parts wait in `pending` until they
 * are complete and are then written to the repository and combined with what it holds. Both ways
 * end in deliver(), which merges the groups into one message. Steps that fail throw a CacheError,
 * which attempt() passes to dispatchError().
 */
#include "framework/online/cards/data_cache.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <typeinfo>

#include "client/core/logging/foreign_text.h"
#include "client/core/scene/or_throw.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/line/messages.h"
#include "runtime/log.h"

namespace framework::online {
namespace {

using CacheError = CacheableDataException;

// Limits, because a server could begin any number of answers without finishing one.
constexpr std::size_t mostUnfinished = 100;
// LastIndex() has to be below this, so the longest answer has the parts 0 to 999.
constexpr int mostParts = 1000;

}  // namespace

// Applying {B2, C} to {A, B1} gives {A, B2, C}. The backward loop enters a name in `named` before
// it looks at the data, so a deleted group also removes the older groups of its name.
void ChecksumDiff::ApplyDiff(const ChecksumDiff& newPartials) {
  groups.insert(groups.end(), newPartials.groups.begin(), newPartials.groups.end());
  // If several groups have the same name, the last one counts.
  OrderedSet<std::string> named;
  std::vector<ChecksumDiffInfo> kept;
  for (const ChecksumDiffInfo& each : std::views::reverse(groups))
    if (named.insert(each.group) && each.data && each.checksum != ChecksumDiffInfo::Deleted) kept.push_back(each);
  // `kept` was filled from the back, so it is reversed again here.
  groups.assign(kept.rbegin(), kept.rend());
}

// The data of the first group decides: if it is mergeable it merges the messages of all groups,
// otherwise it is returned alone.
std::shared_ptr<NetworkMessageEvent> ChecksumDiff::GetMergedMessage() const {
  if (groups.empty())
    throw std::invalid_argument("ChecksumDiff must contain at least one ChecksumDiffInfo to construct a message");
  const auto* mergeable = dynamic_cast<const IMergeableMessage*>(groups[0].data.get());
  if (!mergeable || groups.size() == 1) return groups[0].data;
  MessageList parts;
  for (const ChecksumDiffInfo& group : groups) parts.push_back(group.data);
  return mergeable->MergeMessages(parts);
}

// The checksums stay unset if there is no provider or its cache is disabled. An enabled cache that
// holds nothing gives an empty map instead.
outgoing::CacheableDataRequest::CacheableDataRequest(const std::string& dataType) {
  if (auto* cache = Finder::TryFind<CachedDataProvider>()) optionalChecksums = cache->GetChecksums(dataType);
}

void CachedDataProvider::onAwake() {
  hub = &OrThrow(Object().Find<SessionProvider>());
  repository = &OrThrow(Object().Find<IDataCacheRepository>());
  listening = {
      // The missing parts of an unfinished answer won't come any more.
      hub->AddListener<SessionProvider::Disconnected>([this] { pending.clear(); }),
      hub->AddListener<ChecksumDiff>([this](const ChecksumDiff& diff) { attempt([&] { handleChecksumDiff(diff); }); }),
      hub->AddListener<ChecksumMatch>(
          [this](const ChecksumMatch& match) { attempt([&] { handleChecksumMatch(match); }); }),
      hub->AddListener<GetChecksummedDataError>([this](const GetChecksummedDataError& message) {
        // Doesn't go through attempt(), so an error that the server itself sent isn't reported
        // back to it when there is an ErrorHandler.
        dispatchError(CacheError(message.dataType, ForLog(message.reason), CacheError::SERVER_RESPONSE_ERROR));
      })};
}

// Catches only CacheErrors. Other exceptions pass through to the caller.
void CachedDataProvider::attempt(const std::function<void()>& work) {
  try {
    work();
  } catch (const CacheError& error) {
    // What is logged as an error is reported to the server automatically. An ErrorHandler needn't do that, so the error
    // is reported here.
    if (ErrorHandler) outgoing::LogClientError::SendException(error);
    dispatchError(error);
  }
}

void CachedDataProvider::dispatchError(const ErrorInfo& error) {
  if (ErrorHandler) return ErrorHandler->Handle(error);
  LogError("Unhandled CachedData error: {}", error.ToString());
}

// Can be called before onAwake() has set the repository, hence the null check. If reading fails,
// the error is dispatched and the result is empty, as if nothing were stored.
std::optional<Checksums> CachedDataProvider::GetChecksums(const std::string& dataType) {
  if (!repository || !repository->Enabled()) return std::nullopt;
  Checksums checksums;
  attempt([&] { checksums = repository->GetChecksums(dataType); });
  return checksums;
}

void CachedDataProvider::handleChecksumDiff(const ChecksumDiff& diff) {
  if (diff.LastIndex() > 0) {
    if (diff.LastIndex() >= mostParts || (pending.size() >= mostUnfinished && !pending.contains(diff.dataType)))
      throw CacheError(diff.dataType, "Too many parts of ChecksumDiffs", CacheError::SERVER_RESPONSE_ERROR);
    // Keeps the last index of the part that came first; later parts are checked against that one,
    // not their own.
    Pending& waiting = pending.try_emplace(diff.dataType, Pending{diff.LastIndex(), {}}).first->second;
    const int index = diff.MessageIndex();
    // With indexes limited to 0 to lastIndex, the number of parts alone shows whether the answer
    // is complete: a last index of 2 needs 3 parts.
    if (index < 0 || index > waiting.lastIndex)
      throw CacheError(diff.dataType, "There is no such part of the ChecksumDiff", CacheError::SERVER_RESPONSE_ERROR);
    // A repeated part replaces the earlier one. The error is dispatched rather than thrown, so
    // that the answer can still be completed.
    if (!waiting.parts.insert_or_assign(index, diff).second)
      dispatchError(CacheError(diff.dataType, "Duplicate ChecksumDiff received from server",
                               CacheError::MULTIPART_MESSAGE_DUPLICATED));
    if (static_cast<int>(waiting.parts.size()) <= waiting.lastIndex) return;
  }
  deliver(diff.dataType, wholeOf(dequeuePendingMessages(diff)));
}

ChecksumDiff CachedDataProvider::dequeuePendingMessages(const ChecksumDiff& last) {
  const auto waiting = pending.find(last.dataType);
  if (waiting == pending.end()) return last;
  // Happens if a diff of a single part arrives while an earlier one of the same type is
  // incomplete. A diff of several parts gets here only with all of them.
  if (static_cast<int>(waiting->second.parts.size()) <= waiting->second.lastIndex)
    throw CacheError(last.dataType, "Missing multi-part ChecksumDiff", CacheError::MULTIPART_MESSAGE_MISSING);
  ChecksumDiff assembled;
  assembled.dataType = last.dataType;
  // Includes groups that are marked as deleted, because the repository has to delete them.
  for (const auto& [index, part] : waiting->second.parts)
    assembled.groups.insert(assembled.groups.end(), part.groups.begin(), part.groups.end());
  pending.erase(waiting);
  return assembled;
}

// Returns all groups of the type, not just the changed ones. If A and B are held and the diff has
// B and C, A is missing from it, so the groups are read back from the repository. If the diff
// names every held group, it is already whole and needn't be read back.
ChecksumDiff CachedDataProvider::wholeOf(const ChecksumDiff& diff) {
  ChecksumDiff whole;
  whole.ApplyDiff(diff);
  if (!repository->Enabled()) return whole;
  OrderedSet<std::string> named;
  for (const ChecksumDiffInfo& group : diff.groups) named.insert(group.group);
  const Checksums held = repository->GetChecksums(diff.dataType);
  const bool isAll = std::ranges::all_of(held, [&](const auto& group) { return named.contains(group.first); });
  // Writes `diff` and not `whole`, from which ApplyDiff() has dropped the deleted groups that the
  // repository has to remove.
  repository->Write(diff);
  if (!isAll) whole = repository->GetCachedDiff(diff.dataType);
  if (whole.groups.empty())
    throw CacheError(diff.dataType, "Cache read empty after write", CacheError::CHECKSUM_DIFF_STORAGE_READ_ERROR);
  return whole;
}

void CachedDataProvider::handleChecksumMatch(const ChecksumMatch& match) {
  // A disabled cache sends no checksums, so there is nothing that the server could have matched.
  if (!repository->Enabled())
    throw CacheError(match.dataType, "Received ChecksumMatch while data cache is disabled",
                     CacheError::STORAGE_UNAVAILABLE_ERROR);
  const ChecksumDiff stored = repository->GetCachedDiff(match.dataType);
  if (stored.groups.empty())
    throw CacheError(match.dataType, "Checksum matched but stored data was empty",
                     CacheError::CHECKSUM_MATCH_STORAGE_READ_ERROR);
  deliver(match.dataType, stored);
}

void CachedDataProvider::deliver(const std::string& dataType, const ChecksumDiff& whole) {
  std::shared_ptr<NetworkMessageEvent> message;
  try {
    message = whole.GetMergedMessage();
  } catch (const std::bad_cast&) {
    // Stored groups that can't be merged would fail again at each match. Without them, the next
    // request offers no checksums for this type.
    if (repository->Enabled()) repository->Clear(dataType);
    throw CacheError(dataType, "The groups are messages of several classes", CacheError::CACHED_DATA_FORMAT_ERROR);
  }
  hub->DispatchOfflineMessage(message);
}

DESCRIBE_RECORD_AS(ClassKind::Message, ChecksumDiffInfo, void, MEMBER(group, "groupKey"), MEMBER(checksum, "ckSum"),
                   MEMBER(data, "newData"))
DESCRIBE(ChecksumDiff, NetworkMessageEvent, MEMBER(dataType, "dataType"), MEMBER(groups, "ckSumDiff"),
         MEMBER(xOfY, "xOfY"))
DESCRIBE(ChecksumMatch, NetworkMessageEvent, MEMBER(dataType, "dataType"))
DESCRIBE(GetChecksummedDataError, NetworkMessageEvent, MEMBER(dataType, "dataType"), MEMBER(reason, "reason"))
namespace outgoing {
DESCRIBE(CacheableDataRequest, NetworkMessageEvent, MEMBER(optionalChecksums, "optionalChecksums"))
}
DESCRIBE_RECORD(CachedDataProvider, void)

}  // namespace framework::online
