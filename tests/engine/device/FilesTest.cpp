/*
 * Writes, reads, lists and deletes real files in temporary folders, and stores preferences there.
 * The results must tell a missing file from a failed call and from full storage, and a write that
 * fails must leave the old content in place. Writes can also be queued for later. Calls that
 * follow for the same path or its folder must then act as if those writes were done.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/device/FileWriting.h"
#include "engine/device/Preferences.h"
#include "engine/device/SharedFiles.h"
#include "engine/device/TempFolder.h"

TEST(Files, ReplacesWholeFilesAndTellsFailuresApart) {
    TempFolder temp;
    std::string folder = Files::Folders().persistent;
    std::string path = folder + "/notes/a.txt";
    // The old text shows that a Read which finds no file empties the string.
    std::string content = "old";
    EXPECT_EQ(Files::Read(path, content), FileResult::Missing);
    EXPECT_EQ(content, "");
    EXPECT_EQ(Files::Length(path), std::nullopt);

    // The length is given because the zero byte would otherwise end the string after "a".
    std::string zeros("a\0b", 3);
    // The first content is longer, so any rest of it would show after the second write.
    EXPECT_EQ(Files::Write(path, "something longer"), FileResult::Done);
    EXPECT_EQ(Files::Write(path, zeros), FileResult::Done);
    EXPECT_EQ(Files::Read(path, content), FileResult::Done);
    EXPECT_EQ(content, zeros);
    EXPECT_EQ(Files::Length(path), 3);
    EXPECT_EQ(Files::Read(folder, content), FileResult::Failed);
    EXPECT_EQ(Files::Delete(folder + "/"), FileResult::Failed)
        << "a path without a name must not take the folder along";

    Files::Write(folder + "/notes/b.txt", "b");
    EXPECT_EQ(Files::Rename(path, path + ".kept"), FileResult::Done);
    EXPECT_EQ(Files::List(folder + "/notes"), (std::vector<std::string>{"a.txt.kept", "b.txt"}));
    EXPECT_EQ(Files::Delete(path), FileResult::Missing);
    EXPECT_EQ(Files::DeleteFolder(folder + "/notes"), FileResult::Done);
    EXPECT_FALSE(Files::Exists(folder + "/notes"));
}

TEST(Files, KeepsTheOldFileWhenTheStorageIsFull) {
    TempFolder temp;
    std::string path = temp.path + "/save";
    std::string content;
    Files::Write(path, "old");

    // Files::Write first writes to "save.new". Here, this name leads to a device that is always full.
    ASSERT_EQ(symlink("/dev/full", (path + ".new").c_str()), 0);
    EXPECT_EQ(Files::Write(path, "new"), FileResult::StorageFull);
    Files::Read(path, content);
    EXPECT_EQ(content, "old");
    // The failed write must also remove "save.new", here the link.
    EXPECT_EQ(Files::List(temp.path), std::vector<std::string>{"save"});

    // "new" needs 3 bytes and only 2 seem free. Passing std::nullopt brings back the real number.
    Files::PretendFreeSpace(2);
    EXPECT_EQ(Files::FreeSpace(path), 2);
    EXPECT_EQ(Files::Write(path, "new"), FileResult::StorageFull);
    Files::PretendFreeSpace(std::nullopt);
    EXPECT_GT(Files::FreeSpace(temp.path + "/not/there"), 1 << 20);
    EXPECT_EQ(Files::Write(path, "new"), FileResult::Done);
}

TEST(Files, WhatIsWrittenLaterIsSeenAtOnce) {
    TempFolder temp;
    const std::string path = temp.path + "/notes/a", other = temp.path + "/notes/b";
    std::string content, order;
    for (const char* text : {"one", "two"}) {
        // The text is captured by value because the loop variable is gone when the function runs.
        // Read must wait for both writes: the content is then "two" and the order "onetwo",
        // together "twoonetwo".
        Files::WriteLater(path, [&, text] {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));  // a slow device
            order += text;
            return Files::Write(path, text);
        });
    }
    Files::WriteLater(other, std::string("three"));
    EXPECT_EQ(Files::Read(path, content), FileResult::Done);
    EXPECT_EQ(content + order, "twoonetwo");
    // The queued write must not bring the file back after Delete.
    Files::WriteLater(path, std::string("four"));
    EXPECT_EQ(Files::Delete(path), FileResult::Done);
    EXPECT_EQ(Files::List(temp.path + "/notes"), std::vector<std::string>{"b"});

    Files::PretendFreeSpace(2);
    const auto refused = Files::WriteLater(other, std::string("longer"));
    // The write has to be finished before its result is read and before the real free space counts
    // again. The refused text leaves "three" with its 5 bytes.
    Files::FinishWriting();
    Files::PretendFreeSpace(std::nullopt);
    EXPECT_EQ(refused->result, FileResult::StorageFull);
    EXPECT_EQ(Files::Length(other), 5);
}

TEST(Files, OnlySharedFilesAreReadableForOtherUsers) {
    TempFolder temp;
    for (const auto& [write, mode] : {std::pair(&Files::Write, 0600), {&Files::WriteShared, 0644}}) {
        write(temp.path + "/file", "content");
        struct stat info{};
        stat((temp.path + "/file").c_str(), &info);
        // The mask drops the file type, which st_mode also holds.
        EXPECT_EQ(info.st_mode & 0777, mode);
    }
}

TEST(Preferences, LiveOnTheDeviceAfterFlush) {
    TempFolder temp;
    // The text has a real line break as well as a backslash followed by "n", and both must come
    // back as they were.
    std::string text = "two\nlines\tand a back\\slash \\n";
    Preferences::SetInt("level", -12);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetText("na\tme", text);
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Preferences::Flush();
    // This value comes after Flush, so it must be gone once the folder has changed.
    Preferences::SetInt("level", 99);

    // The second folder has no preferences yet. Going back to the first makes them load from its
    // file, which exists as long as temp does.
    TempFolder elsewhere;
    EXPECT_FALSE(Preferences::Has("level"));
    Files::UseFolders(temp.path);
    EXPECT_EQ(Preferences::GetInt("level"), -12) << "what was not flushed is lost";
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Preferences::GetText("na\tme"), text);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetText("level", "none"), "none") << "another kind of value";
}
