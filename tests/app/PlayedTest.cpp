#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>

#include "app/Game.h"
#include "engine/res/Resources.h"

namespace fs = std::filesystem;

namespace {
std::vector<std::string> Sessions() {
    std::vector<std::string> names;
    for (const auto& file : fs::directory_iterator(PROJECT_DIR "/tests/played"))
        if (ReadWholeFile(file.path())->find("Run with --scene") != std::string::npos)
            names.push_back(file.path().stem().string());
    std::ranges::sort(names);
    return names;
}
}  // namespace

// Whole sessions, without their pictures. Each says in its first line which scene it is for; those
// that need eyes say nothing and are run by hand.
class Played : public testing::TestWithParam<std::string> {};

TEST_P(Played, TheSessionGoesAsWritten) {
    std::string text = *ReadWholeFile(PROJECT_DIR "/tests/played/" + GetParam() + ".txt");
    std::smatch scene;
    ASSERT_TRUE(std::regex_search(text, scene, std::regex("--scene ([\\w/-]+)")));
    fs::path blind =
        fs::temp_directory_path() / ("brannic-" + GetParam() + std::to_string(getpid()) + ".txt");
    WriteWholeFile(blind, std::regex_replace(text, std::regex("\npicture [^\n]*"), "\n"));
    EXPECT_EQ(
        Game::Main({"--headless", "--scene", scene[1], "--speed", "max", "--play", blind.string()}),
        0);
    fs::remove(blind);
}

INSTANTIATE_TEST_SUITE_P(Sessions, Played, testing::ValuesIn(Sessions()), [](const auto& session) {
    return std::regex_replace(session.param, std::regex("\\W"), "_");
});
