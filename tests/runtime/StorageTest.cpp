/*
 * These tests cover reading, writing and deleting files, the choice of the application's folder
 * and the inflating of packed text. The file tests work in a TestFolder of their own and look at
 * what lies on the disk afterwards as well as at the returned values. Failing writes are brought
 * about by settings of the whole process, which have to be put back before the test goes on.
 */
#include "runtime/Storage.h"
#include "TestFolder.h"
#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

static long FilesIn(const TestFolder &folder)
{
    // A default iterator is the end, so this counts the entries directly in the folder, subfolders
    // among them.
    return std::distance(std::filesystem::directory_iterator(folder.path), {});
}

TEST(Storage, KeepsWholeFiles)
{
    const TestFolder folder;
    // The text holds a zero byte, so its length must be given: 6 + 2 + 12 + 1 + 3 = 24 bytes of
    // UTF-8.
    const std::string text("línea\r\nстрока\0end", 24), file = folder / "slot1.txt";
    EXPECT_TRUE(Storage::Write(file, "an older and much longer text than the new one"));
    EXPECT_TRUE(Storage::Write(file, text));
    EXPECT_EQ(Storage::Read(file), text);
    EXPECT_TRUE(Storage::Write(file, ""));
    EXPECT_TRUE(Storage::Exists(file));
    EXPECT_EQ(Storage::Read(file), "");
    // Two writes over an existing file leave no helper file beside it.
    EXPECT_EQ(FilesIn(folder), 1);
    EXPECT_TRUE(Storage::Delete(file));
    EXPECT_FALSE(Storage::Exists(file));
}

TEST(Storage, MissingThingsAreNoErrors)
{
    const TestFolder folder;
    // A missing file reads like an empty one; only Exists tells them apart.
    EXPECT_EQ(Storage::Read(folder / "none.txt"), "");
    EXPECT_EQ(Storage::Read(folder.path), std::nullopt); // it is there, but no file
    EXPECT_FALSE(Storage::Delete(folder / "none.txt"));
    // Write makes the folder "deleted" itself.
    EXPECT_TRUE(Storage::Write(folder / "deleted/file.txt", "text"));
    EXPECT_TRUE(Storage::CreateFolder(folder / "one/two/"));
    EXPECT_TRUE(Storage::CreateFolder(folder / "one/two/"));
    EXPECT_TRUE(Storage::Write(folder / "one/file", "text"));
    EXPECT_FALSE(Storage::CreateFolder(folder / "one/file"));
}

TEST(Storage, FailedWriteLeavesTheOldFile)
{
    const TestFolder folder;
    const std::string file = folder / "slot1.txt";
    ASSERT_TRUE(Storage::Write(file, "the old game"));

    // The disk is full after 1000 bytes.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Passing the limit raises SIGXFSZ, which ends a process by default; ignored, it lets the
    // write fail instead. Only the soft limit drops, as an ordinary process cannot raise the hard
    // one again.
    const rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(Storage::Write(file, std::string(100'000, 'x')));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(Storage::Read(file), "the old game");
    EXPECT_EQ(FilesIn(folder), 1);

    // The folder may only be read, which means nothing to the superuser.
    const uid_t user = geteuid();
    chmod(folder.path.c_str(), 0555);
    // For root, whose id is 0, another id steps in; any other user keeps its own. The id must be
    // back before the last chmod, which only the owner or root may do.
    ASSERT_EQ(seteuid(user ? user : 65534), 0);
    EXPECT_FALSE(Storage::Write(file, "the new game"));
    EXPECT_EQ(Storage::Read(file), "the old game");
    ASSERT_EQ(seteuid(user), 0);
    chmod(folder.path.c_str(), 0755);
}

TEST(Storage, FollowsTheDesktop)
{
    setenv("HOME", "/home/ana", 1);
    unsetenv("XDG_DATA_HOME");
    EXPECT_EQ(Storage::ApplicationFolder(), "/home/ana/.local/share/brambleton");
    // A relative path counts as if the variable were not set.
    setenv("XDG_DATA_HOME", "relative", 1);
    EXPECT_EQ(Storage::ApplicationFolder(), "/home/ana/.local/share/brambleton");
    setenv("XDG_DATA_HOME", "/data", 1);
    EXPECT_EQ(Storage::ApplicationFolder(), "/data/brambleton");
    // A folder given by hand wins over the environment and gets no name appended.
    Storage::UseFolder("/tmp/run");
    EXPECT_EQ(Storage::ApplicationFolder(), "/tmp/run");
}

TEST(Storage, InflatesOldFiles)
{
    // The length is given because one of the bytes is zero.
    const std::string packed("\x78\x9c\x2b\xce\xcf\x4d\x55\x28\x49\xad\x28\x01\x00\x11\xe8\x03\x9a", 17);
    EXPECT_EQ(Storage::Inflate(packed), "some text");
    std::string wrong = packed;
    wrong.back() ^= 1;
    for (const std::string &broken : {wrong, packed.substr(0, 12), std::string("plain text"), std::string()})
        EXPECT_FALSE(Storage::Inflate(broken));
}
