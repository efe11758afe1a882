#include "engine/files/Files.h"
#include <fcntl.h>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

TEST(Files, WritesReadsListsAndDeletes) {
    EXPECT_FALSE(Files::ReadText("cars/a.json"));
    EXPECT_TRUE(Files::Write("cars/a.json", "\xEF\xBB\xBF{\"å\":1}"));
    EXPECT_EQ(Files::ReadText("cars/a.json"), "{\"å\":1}");
    EXPECT_EQ(Files::ReadBytes("cars/a.json")->size(), 11u);
    EXPECT_TRUE(Files::Write("cars/a.json", std::string(3, '\0')));
    EXPECT_EQ(Files::ReadBytes("cars/a.json"), std::string(3, '\0'));
    EXPECT_FALSE(Files::ReadText("cars"));

    struct stat info;
    ASSERT_EQ(stat((Folders::Data() / "cars/a.json").c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);

    Files::Write("cars/b.png", "b");
    Files::Write("cars/old/c.png", "c");
    Files::Write("cars/.thumbnails/c.png", "c");
    using Names = std::vector<std::string>;
    EXPECT_EQ(Files::List("cars", "*.png"), Names{"cars/b.png"});
    EXPECT_EQ(Files::List("cars", "?.png", Files::Depth::Nested), (Names{"cars/b.png", "cars/old/c.png"}));
    EXPECT_EQ(Files::List("", "*"), Names());
    EXPECT_EQ(Files::List("missing", "*"), Names());

    EXPECT_TRUE(Files::Delete("cars/b.png"));
    EXPECT_FALSE(Files::Delete("cars/b.png"));
    EXPECT_TRUE(Files::DeleteFolder("cars"));
    EXPECT_FALSE(Files::Exists("cars"));
}

TEST(Files, RefusesNamesThatLeaveTheFolder) {
    const std::string names[] = {"../x", "a/../../x", "/tmp/x", "", ".", "a/..", std::string("a\0b", 3)};
    for (const std::string& name : names) {
        EXPECT_FALSE(Files::Write(name, "x")) << name;
        EXPECT_FALSE(Files::Exists(name)) << name;
        EXPECT_FALSE(Files::DeleteFolder(name)) << name;
    }
    EXPECT_TRUE(Files::List("..", "*", Files::Depth::Nested).empty());
    EXPECT_TRUE(Files::Write("a..b", "x"));
    Files::Delete("a..b");
}

TEST(Files, KeepsTheOldContentWhenAWriteFails) {
    Files::Write("folder/file", "old");
    EXPECT_FALSE(Files::Write("folder", "new"));
    EXPECT_FALSE(Files::Write("folder/file/below", "new"));
    EXPECT_EQ(Files::ReadText("folder/file"), "old");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(Folders::Data()), {}), 1);
    Files::DeleteFolder("folder");
}

TEST(Files, ManyThreadsMayWriteOneFile) {
    std::vector<std::thread> threads;
    for (char letter = 'a'; letter < 'e'; ++letter)
        threads.emplace_back([letter] {
            for (int i = 1; i < 50; ++i) Files::Write("shared", std::string(size_t(i * 100), letter));
        });
    for (int i = 0; i < 200; ++i) {
        std::string text = Files::ReadText("shared").value_or("");
        EXPECT_EQ(text.find_first_not_of(text.substr(0, 1)), std::string::npos);
        EXPECT_EQ(text.size() % 100, 0u);
    }
    for (auto& thread : threads) thread.join();
    Files::Delete("shared");
}

TEST(Files, WhatIsWrittenAsideIsReadAtOnceAndNeverOvertaken) {
    auto onDisk = [] {
        std::ifstream file(Folders::Data() / "aside");
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    Files::Write("aside", "old");
    // Whoever holds the lock of this one holds up the writes, as a slow disk would.
    int slowDisk = open((Folders::Data() / ".aside.new").c_str(), O_RDWR | O_CREAT, 0600);
    EXPECT_EQ(flock(slowDisk, LOCK_EX), 0);
    Files::WriteAside("aside", "first");
    Files::WriteAside("aside", "second");
    EXPECT_EQ(Files::ReadText("aside"), "second");
    EXPECT_EQ(onDisk(), "old");
    Files::WriteAside("other", "x");
    EXPECT_TRUE(Files::Delete("other")) << "it waits for no other file";
    close(slowDisk);
    Files::FinishWriting();
    EXPECT_EQ(onDisk(), "second");

    Files::WriteAside("aside", "earlier");
    Files::Write("aside", "later");
    Files::FinishWriting();
    EXPECT_EQ(onDisk(), "later");

    Files::WriteAside("aside", "deleted");
    EXPECT_TRUE(Files::Delete("aside"));
    Files::FinishWriting();
    EXPECT_FALSE(Files::Exists("aside"));

    Files::Write("aside/in the way", "");
    Files::WriteAside("aside", "kept");
    EXPECT_FALSE(Files::Write("aside", "refused"));
    EXPECT_EQ(Files::ReadText("aside"), "kept");
}

TEST(Files, LoadedFilesArriveLater) {
    Files::Write("data/a.txt", "text");
    auto present = Files::Load("data/a.txt", Folders::Data()), missing = Files::Load("data/b.txt");
    EXPECT_FALSE(present.IsDone());
    while (!present.IsDone() || !missing.IsDone()) MainQueue::Run();
    EXPECT_EQ(present.Value(), "text");
    EXPECT_EQ(missing.State(), TaskState::NoValue);
    Files::DeleteFolder("data");
}
