#include "engine/core/Device.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/render/screen/Window.h"
#include <SDL.h>
#include <gtest/gtest.h>

TEST(Device, DescribesTheMachine) {
    Window::NeedContext();
    const Device::Description& info = Device::Info();
    for (const std::string& text : {info.model, info.name, info.operatingSystem, info.cpu, info.gpu})
        EXPECT_FALSE(text.empty());
    EXPECT_GT(info.memoryMegabytes, 50);
    EXPECT_GT(info.cpuCount, 0);
}

TEST(Device, KeepsItsIdWhenOneOfTheCopiesIsDamaged) {
    const std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 36u);
    for (const char* copy : {"device", "device.spare"}) {
        Files::Write(copy, "damaged", Folders::Home());
        EXPECT_EQ(Device::UniqueId(), id) << copy;
    }
}

TEST(Device, OpensOnlyLinksOfTheWebAndMail) {
    Clock::UseVirtualTime(0);
    std::vector<std::string> opened;
    Device::OnLinkOpened().Replace([&](const std::string& address) { opened.push_back(address); });
    const std::vector<std::string> good = {"https://a/?b=c&d;e", "HTTP://a", "mailto:a@b.c?subject=x%20y"};
    for (const std::string& address : good) EXPECT_TRUE(Device::OpenLink(address));
    for (const char* address : {"", "file:///etc/passwd", "--help", "javascript:1", "/bin/sh", "http:"})
        EXPECT_FALSE(Device::OpenLink(address)) << address;
    EXPECT_EQ(opened, good);
    Device::OnLinkOpened().RemoveAll();
}

TEST(Device, TellsOnceWhenMemoryRunsShort) {
    Clock::UseVirtualTime(0);
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    const int memory = Device::Info().memoryMegabytes;
    auto notices = [](int seconds) {
        for (int i = 0; i < seconds; ++i) {
            Clock::BeginFrame(1);
            MainQueue::Run();
        }
        int count = 0;
        for (SDL_Event event; SDL_PollEvent(&event);) count += event.type == SDL_APP_LOWMEMORY;
        return count;
    };
    Device::WatchMemory();
    Device::Info().memoryMegabytes = 0;
    EXPECT_EQ(notices(20), 0);
    Device::Info().memoryMegabytes = INT_MAX;
    EXPECT_EQ(notices(20), 1);
    Device::Info().memoryMegabytes = memory;
    MainQueue::Clear();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST(Device, SharesTextsThroughTheClipboard) {
    SDL_setenv("SDL_VIDEODRIVER", "dummy", true);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    Device::SetClipboard("Blåbærgrød 🚗");
    EXPECT_EQ(Device::Clipboard(), "Blåbærgrød 🚗");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    unsetenv("SDL_VIDEODRIVER");
}
