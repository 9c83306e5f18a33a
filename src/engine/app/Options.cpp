#include "engine/app/Options.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace {
template <class T>
T Number(const std::string& option, const std::string& text) {
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < T{} ||
        !std::isfinite(double(value)))
        throw std::runtime_error(option + " needs a number, not \"" + text + "\"");
    return value;
}
}  // namespace

const char* Options::Help() {
    return "Brannic: children in animal hoods defend a toy-box land.\n"
           "\n"
           "  --scene NAME        opens this scene: battle, gallery, ...\n"
           "  --language CODE     ko, en, vi, th, zh-Hans, es, pt, ja; else what the player chose\n"
           "  --country CODE      where the device is, such as DE; in Europe a consent is asked\n"
           "  --data DIR          keeps settings and progress there, not in the user's data "
           "folder\n"
           "  --server URL        plays on a running server instead of starting one\n"
           "  --server-settings FILE  the settings of the game's own server\n"
           "  --lag               each answer of a server comes 1 to 60 frames late\n"
           "  --headless          no window; pictures are still possible\n"
           "  --size WxH          size of the picture, 1280x720 unless said otherwise\n"
           "  --samples N         smooth edges in 3D: 4 with a graphics card, 1 without, unless "
           "said "
           "otherwise\n"
           "  --seed N            the same seed gives the same fight\n"
           "  --seconds S         ends after so many seconds of game clock and real clock alike\n"
           "  --speed X           X times as fast as real time; \"max\" never waits\n"
           "  --picture T:FILE    saves a PNG after T seconds; may be given more than once\n"
           "  --play FILE         plays a session of written steps, see tests/played/README.md\n"
           "  --report FILE       writes what happened as JSON at the end\n"
           "  --help              this list\n";
}

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& option = arguments[i];
        auto value = [&]() -> const std::string& {
            if (i + 1 >= arguments.size())
                throw std::runtime_error(option + " needs a value");
            return arguments[++i];
        };
        if (option == "--help" || option == "-h") {
            options.help = true;
        } else if (option == "--headless") {
            options.headless = true;
        } else if (option == "--lag") {
            options.lag = true;
        } else if (option == "--scene") {
            options.scene = value();
        } else if (option == "--language") {
            options.language = value();
            constexpr const char* known[] = {"ko", "en", "vi", "th", "zh-Hans", "es", "pt", "ja"};
            if (std::find(std::begin(known), std::end(known), options.language) == std::end(known))
                throw std::runtime_error("no language \"" + options.language +
                                         "\"; --help lists them all");
        } else if (option == "--country") {
            options.country = ToUpper(value());
            if (options.country.size() != 2)
                throw std::runtime_error("--country needs two letters, such as DE");
        } else if (option == "--size") {
            const std::string& size = value();
            size_t by = size.find('x');
            if (by == size.npos)
                throw std::runtime_error("--size needs WIDTHxHEIGHT, not \"" + size + "\"");
            options.width = Number<int>(option, size.substr(0, by));
            options.height = Number<int>(option, size.substr(by + 1));
            if (options.width < 64 || options.height < 64 || options.width > 8192 ||
                options.height > 8192)
                throw std::runtime_error("--size must lie between 64x64 and 8192x8192");
        } else if (option == "--samples") {
            options.samples = Number<int>(option, value());
            if (options.samples < 1 || options.samples > 16)
                throw std::runtime_error("--samples must lie between 1 and 16");
        } else if (option == "--seed") {
            options.seeded = true;
            options.seed = Number<unsigned long long>(option, value());
        } else if (option == "--seconds") {
            options.seconds = Number<double>(option, value());
        } else if (option == "--speed") {
            const std::string& speed = value();
            options.speed = speed == "max" ? -1 : Number<double>(option, speed);
            if (options.speed == 0)
                throw std::runtime_error("--speed must be above 0");
        } else if (option == "--picture") {
            const std::string& picture = value();
            size_t colon = picture.find(':');
            if (colon == picture.npos || colon + 1 == picture.size())
                throw std::runtime_error("--picture needs SECONDS:FILE.png, not \"" + picture +
                                         "\"");
            options.pictures.push_back(
                {Number<double>(option, picture.substr(0, colon)), picture.substr(colon + 1)});
        } else if (option == "--play") {
            options.play = value();
            if (!std::filesystem::is_regular_file(options.play))
                throw std::runtime_error("no played session \"" + options.play + "\"");
        } else if (option == "--as") {
            options.player = value();
        } else if (option == "--life") {
            options.life = Number<int>(option, value());
        } else if (option == "--data") {
            options.data = value();
        } else if (option == "--server") {
            options.server = value();
        } else if (option == "--server-settings") {
            options.serverSettings = value();
        } else if (option == "--report") {
            options.report = value();
        } else {
            throw std::runtime_error("unknown option " + option + "; --help lists them all");
        }
    }
    std::stable_sort(options.pictures.begin(), options.pictures.end(),
                     [](const Picture& a, const Picture& b) { return a.at < b.at; });
    if (options.seconds > 0 && !options.pictures.empty() &&
        options.pictures.back().at > options.seconds)
        throw std::runtime_error("--picture " + options.pictures.back().file +
                                 " is due after the --seconds are over");
    return options;
}
