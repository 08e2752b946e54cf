/*
 * Checks the commands that download and verify a large data file, against a local server that
 * gives chosen answers. run() starts a command on the fixture's own loop, turns the loop until the
 * command has completed and returns its status code, where 0 is success. download() fetches into
 * main.obb in a temporary folder. A test first puts there what an earlier attempt might have left,
 * then looks at the code and at the bytes that remain.
 */
#include "client/online/publications/obb_commands.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "client/online/web/web_request.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "runtime/loop.h"
#include "support/servers/test_authority.h"
#include "support/servers/test_http_server.h"
#include "support/temporary_folder.h"

namespace client::online {
namespace {

using Codes = DownloadObbErrorCodes;

class ObbCommands : public testing::Test {
 protected:
  ObbCommands() { loop.SetFrameRate(1000); }

  int run(const FailablePtr& command) {
    loop.Start(nullptr, command);
    EXPECT_TRUE(loop.RunUntil([&] { return command->Completed(); }, 20));
    return command->Status().Code;
  }
  int download() { return run(std::make_shared<DownloadObbRepeatableCommand>(server.Address("/file"), file)); }

  // The folder comes first because the device and the path of the file are made from it, and it is
  // the last to go.
  TemporaryFolder home;
  Loop loop;
  Device device{{.home = home.Path(), .network = Reachability::LocalNetwork}};
  TestHttpServer server;
  const std::filesystem::path file = home.Path() / "main.obb";
};

TEST_F(ObbCommands, OnlyTheStoresFileIsEverWritten) {
  // Each answer meets a file that holds 0123. A whole body has to replace these bytes, as
  // appending it would give 01230123456789. A part that starts at byte 2 instead of 4 is refused.
  // One that ends early, 4-5 of 10, is kept for a later attempt, as are the three bytes 456 that
  // arrive before the cut. HTTP statuses come back with a million added: 404 as 1000404.
  const struct {
    const char* about;
    TestAnswer answer;
    int status;
    const char* leaves;
  } cases[] = {
      {"the rest", {.body = "0123456789", .ranges = true}, 0, "0123456789"},
      {"the whole, though the rest was asked for", {.body = "0123456789"}, 0, "0123456789"},
      {"the whole, of unknown length", {.body = "0123456789", .lengthUnknown = true}, 0, "0123456789"},
      {"an error page", {.status = 404, .body = "Not found"}, 1000404, "0123"},
      {"nothing", {.status = 204}, 1000204, "0123"},
      {"another part", {206, {{"Content-Range", "bytes 2-9/10"}}, "23456789"}, Codes::DOWNLOAD_INCOMPLETE, "0123"},
      {"a short part", {206, {{"Content-Range", "bytes 4-5/10"}}, "45"}, Codes::DOWNLOAD_INCOMPLETE, "012345"},
      {"a cut", {.body = "0123456789", .cutAfter = 3, .ranges = true}, KvlWebRequestCommand::NetworkError, "0123456"},
  };
  for (const auto& [about, answer, status, leaves] : cases) {
    // Restores the starting point, since the case before may have changed the file.
    files::Write(file, "0123", files::Durable::No);
    server.Answer("/file", answer);
    EXPECT_EQ(download(), status) << about;
    EXPECT_EQ(files::Read(file), leaves) << about;
  }
}

TEST_F(ObbCommands, WhatCannotBeHashedIsNotVerified) {
  const std::string attributes = "mode:1,MD5:900150983CD24FB0D6963F7D28E17F72,mtime:2";
  // There is no file yet, and that gives another code than a file with the wrong digest.
  EXPECT_EQ(run(std::make_shared<ValidateObbChecksum>(attributes, file)), -1);
  files::Write(file, "abd", files::Durable::No);
  EXPECT_EQ(run(std::make_shared<ValidateObbChecksum>(attributes, file)), Codes::LOCAL_OBB_CHECKSUM_MISMATCH);
  // Attributes without an MD5 leave nothing to compare, so the file passes although it still holds
  // abd.
  EXPECT_EQ(run(std::make_shared<ValidateObbChecksum>("mode:1", file)), 0);
  files::Write(file, "abc", files::Durable::No);
  EXPECT_EQ(run(std::make_shared<ValidateObbChecksum>(attributes, file)), 0);
}

TEST_F(ObbCommands, AFileOfGigabytesIsResumed) {
  files::Write(file, "", files::Durable::No);
  // The size is more than 32 bits can count, so a position kept in too small a type would show in
  // the Range header. Resizing writes no data, and the file takes little room where the file
  // system supports holes.
  std::filesystem::resize_file(file, 5'000'000'000);
  server.Answer("/file", {206, {{"Content-Range", "bytes 5000000000-5000000002/5000000003"}}, "end"});
  EXPECT_EQ(download(), 0);
  EXPECT_EQ(*server.Requests().back().headers.Find("Range"), "bytes=5000000000-");
  EXPECT_EQ(std::filesystem::file_size(file), 5'000'000'003);
}

TEST_F(ObbCommands, NothingIsWrittenWithoutRoom) {
  // The header announces the total before the three bytes of the body, so the lack of room shows
  // without storing them.
  server.Answer("/file", {206, {{"Content-Range", "bytes 0-2/900000000000000000"}}, "abc"});
  EXPECT_EQ(download(), Codes::STORAGE_INSUFFICIENT);
  EXPECT_FALSE(std::filesystem::exists(file));

  // A file of unknown length may have no end, so the free space limits it.
  struct SmallDevice : ExpansionStorage {
    std::filesystem::path Folder() override { return {}; }
    std::string State() override { return "mounted"; }
    std::int64_t FreeSpace() override { return 50'000; }
    void Remount(std::function<void()>) override {}
  };
  device.bridge.expansion = std::make_unique<SmallDevice>();
  // With no length announced, the excess over 50000 shows while the 200000 bytes arrive, and no
  // part of them may remain.
  server.Answer("/file", {.body = std::string(200'000, 'x'), .lengthUnknown = true});
  EXPECT_EQ(download(), Codes::STORAGE_INSUFFICIENT);
  EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(ObbCommands, AStoreThatNobodyVouchesForIsRefused) {
  // The certificate is made out to localhost, but by an issuer that the client doesn't know. The
  // connection fails before a request is sent, which is why the store has none.
  const TestAuthority stranger;
  TestHttpServer store(stranger.Issue("localhost"));
  store.Answer("/file", {.body = "abc"});
  EXPECT_EQ(run(std::make_shared<DownloadObbRepeatableCommand>(store.Address("/file"), file)),
            KvlWebRequestCommand::NetworkError);
  EXPECT_THAT(store.Requests(), testing::IsEmpty());
}

}  // namespace
}  // namespace client::online
