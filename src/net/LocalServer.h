#pragma once

#include <filesystem>
#include <string>
#include <vector>

// The game's own server: the program "brannic-server" beside the game. It never outlives the game,
// however that ends.
class LocalServer {
public:
    // Answers its address once it listens. Fails with one line that says why it does not.
    static std::string Start(const std::filesystem::path& dataFolder,
                             std::vector<std::string> arguments);
    static bool IsStarted();
    // Starts it again on the same port if it has ended. False while it does not listen yet; only a
    // simulated run waits for that.
    static bool KeepRunning();
    static void Stop();
    static void Kill();  // as a crash would; for played sessions
};
