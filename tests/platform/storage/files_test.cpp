/*
 * Checks in a temporary folder that files are replaced whole or not at all, that leftovers of
 * ended writers are cleared away, and that errors carry a path and a system code. The tests look
 * at the folder itself afterwards, since a forgotten temporary file would otherwise go unnoticed.
 */
#include "platform/storage/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "support/temporary_folder.h"

namespace platform {
namespace {

TEST(Files, AFailedWriteLeavesTheOldContentAndNothingElse) {
  TemporaryFolder folder;
  files::Write(folder / "save", "old");
  files::Write(folder / "save", std::string("new\0er", 6));
  EXPECT_EQ(files::Read(folder / "save"), std::string("new\0er", 6));

  // A folder can't be replaced by a file.
  std::filesystem::create_directories(folder / "taken" / "inner");
  EXPECT_THROW(files::Write(folder / "taken", "x"), std::filesystem::filesystem_error);
  // The two entries are "save" and "taken". A third would be what the failed write left behind.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 2);
}

TEST(Files, OnlyWhatADeadWriterHasLeftIsRemoved) {
  TemporaryFolder folder;
  // The number in the name is the writer's process. No process on Linux gets one as high as
  // 2147483647, while the test's own is alive. Names without such a number or with another ending
  // are not touched.
  const std::pair<std::string, bool> cases[] = {{"save.a1B2c3.2147483647.unfinished", false},
                                                {"save.a1B2c3." + std::to_string(::getpid()) + ".unfinished", true},
                                                {"novel.unfinished", true},
                                                {"save.2147483647.backup", true}};
  for (const auto& [name, stays] : cases) files::Write(folder / name, "x", files::Durable::No);
  files::RemoveUnfinished(folder.Path());
  // A folder that doesn't exist is no error.
  files::RemoveUnfinished(folder / "missing");
  for (const auto& [name, stays] : cases) EXPECT_EQ(std::filesystem::exists(folder / name), stays) << name;
}

TEST(Files, FailuresNameThePathAndTheReason) {
  TemporaryFolder folder;
  try {
    files::Read(folder / "missing");
    // Reached if nothing was thrown, which would otherwise pass unseen.
    FAIL();
  } catch (const std::filesystem::filesystem_error& error) {
    EXPECT_EQ(error.path1(), folder / "missing");
    EXPECT_EQ(error.code(), std::errc::no_such_file_or_directory);
  }
  // A device that is always full.
  GrowingFile full("/dev/full");
  try {
    full.Append("x");
    FAIL();
  } catch (const std::filesystem::filesystem_error& error) {
    EXPECT_EQ(error.code(), std::errc::no_space_on_device);
  }
}

TEST(Files, AGrowingFileGoesOnWhereItEnded) {
  TemporaryFolder folder;
  // The temporary object is gone at the end of this line, so the next one has to find the 3 bytes
  // on disk.
  GrowingFile(folder / "part").Append("abc");
  GrowingFile part(folder / "part");
  EXPECT_EQ(part.Size(), 3);
  part.Append("def");
  EXPECT_EQ(part.Size(), 6);
  EXPECT_EQ(files::Read(folder / "part"), "abcdef");
}

}  // namespace
}  // namespace platform
