/*
 * Checks which addresses may be opened, how text is escaped for them, and that the system's opener
 * receives an address unchanged. While the clock is simulated, opened addresses can be read back
 * from a list; the second test turns that off to start a real process.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/loop/Clock.h"
#include "engine/platform/Links.h"
#include "engine/res/Resources.h"

TEST(Links, OnlyWebMailAndStoreAddressesAreOpened) {
    Clock::simulated = true;
    for (const char* good : {"https://a.example/?b=1", "HTTP://a.example", "mailto:a@b.example",
                             "market://details?id=a"}) {
        EXPECT_TRUE(Links::Open(good));
        EXPECT_EQ(Links::Opened().back(), good);
    }
    size_t count = Links::Opened().size();
    for (const char* bad : {"", "file:///etc/passwd", "/bin/sh", "--manual", "javascript:a()",
                            " https://a.example", "https://a.example\nb", "httpsx://a"})
        EXPECT_FALSE(Links::Open(bad)) << bad;
    EXPECT_EQ(Links::Opened().size(), count);
    // Escaping works on the UTF-8 bytes, so the Korean letter becomes three groups.
    EXPECT_EQ(Links::Escape("1:1 문\n&a-b"), "1%3A1%20%EB%AC%B8%0A%26a-b");
}

TEST(Links, TheOpenerGetsTheAddressAsItIs) {
    namespace fs = std::filesystem;
    fs::path folder = fs::path(BUILD_DIR) / "opener", heard = folder / "heard";
    fs::remove_all(folder);
    WriteWholeFile(folder / "xdg-open",
                   "#!/bin/sh\nprintf '%s %s' $# \"$1\" > \"${0%/*}/heard\"\n");
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    // Spaces, quotes and a command in the address would change it if a shell read it on the way.
    std::string path = std::getenv("PATH"), address = "https://a.example/$(echo b); c 'd";
    setenv("PATH", folder.c_str(), 1);
    Clock::simulated = false;
    EXPECT_TRUE(Links::Open(address));
    Clock::simulated = true;
    setenv("PATH", path.c_str(), 1);
    // The opener runs in its own process, so the test waits up to ten seconds for its note.
    for (int i = 0; i < 1000 && ReadWholeFile(heard).value_or("").empty(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(ReadWholeFile(heard), "1 " + address);
}
