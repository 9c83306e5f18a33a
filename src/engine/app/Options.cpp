/*
 * Turns the words of the command line into an Options value, or throws std::runtime_error with one
 * line that names the option at fault. Parse goes through the words once from left to right;
 * options with a value take the next word as well. Number, ReadSize and PictureOf turn such words
 * into checked values. What concerns several options together, such as pictures against the end of
 * the run, is checked after the loop, so the order of the options doesn't matter.
 */
#include "engine/app/Options.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "engine/text/Utf.h"

namespace {
// Takes the text only as a whole: "12px" stops at 'p' and is refused, as are an empty text, a
// value too large for T, a negative one, and the "inf" and "nan" that from_chars reads for a
// double. Zero passes, so a caller that can't use it has to check for itself.
template <class T>
T Number(const std::string& option, const std::string& text) {
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < T{} ||
        !std::isfinite(double(value)))
        throw std::runtime_error(option + " needs a number, not \"" + text + "\"");
    return value;
}

void ReadSize(const std::string& size, Options& options) {
    // Splits at the first 'x'. In "1280x720x2" the height would be "720x2", which Number refuses.
    size_t by = size.find('x');
    if (by == size.npos)
        throw std::runtime_error("--size needs WIDTHxHEIGHT, not \"" + size + "\"");
    options.width = Number<int>("--size", size.substr(0, by));
    options.height = Number<int>("--size", size.substr(by + 1));
    if (options.width < 64 || options.height < 64 || options.width > 8192 || options.height > 8192)
        throw std::runtime_error("--size must lie between 64x64 and 8192x8192");
}

Options::Picture PictureOf(const std::string& text) {
    // Splits at the first colon, so the file name may hold more of them: "2.5:shots/a.png" gives
    // 2.5 seconds and "shots/a.png".
    size_t colon = text.find(':');
    if (colon == text.npos || colon + 1 == text.size())
        throw std::runtime_error("--picture needs SECONDS:FILE.png, not \"" + text + "\"");
    return {Number<double>("--picture", text.substr(0, colon)), text.substr(colon + 1)};
}
}  // namespace

// Written by hand beside Parse and the defaults in Options: a new option, language or default size
// has to be changed here too.
const char* Options::Help() {
    return R"(Brannic: children in animal hoods defend a toy-box land.

  --scene NAME        opens this scene: battle, gallery, ...
  --language CODE     ko, en, vi, th, zh-Hans, es, pt, ja; else what the player chose, or ko if headless
  --country CODE      where the device is, such as DE; in Europe a consent is asked
  --data DIR          keeps settings and progress there, not in the user's data folder
  --server URL        plays on a running server instead of starting one
  --server-settings FILE  the settings of the game's own server
  --lag               each answer of a server comes 1 to 60 frames late
  --headless          no window; pictures are still possible
  --size WxH          size of the picture, 1280x720 unless said otherwise
  --samples N         smooth edges in 3D: 4 with a graphics card, 1 without, unless said otherwise
  --seed N            the same seed gives the same fight
  --seconds S         ends after so many seconds of game clock and real clock alike
  --speed X           X times as fast as real time; "max" never waits
  --picture T:FILE    saves a PNG after T seconds; may be given more than once
  --play FILE         plays a session of written steps, see tests/played/README.md
  --double-clicks     every tap of such a session is a double click
  --report FILE       writes what happened as JSON at the end
  --help              this list
)";
}

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        // Bound before `value` moves `i` on, so it still names the option when an error is thrown
        // about its value.
        const std::string& option = arguments[i];
        // Takes the next word whatever it looks like, even one that begins with "--", and moves
        // `i` onto it so that the loop doesn't read it as an option.
        auto value = [&]() -> const std::string& {
            if (i + 1 >= arguments.size())
                throw std::runtime_error(option + " needs a value");
            return arguments[++i];
        };
        if (option == "--help" || option == "-h") {
            // Parsing goes on after this, so a mistake in a later word still throws.
            options.help = true;
        } else if (option == "--headless") {
            options.headless = true;
        } else if (option == "--lag") {
            options.lag = true;
        } else if (option == "--double-clicks") {
            options.doubleClicks = true;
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
            // Counts bytes, after "de" has become "DE".
            if (options.country.size() != 2)
                throw std::runtime_error("--country needs two letters, such as DE");
        } else if (option == "--size") {
            ReadSize(value(), options);
        } else if (option == "--samples") {
            options.samples = Number<int>(option, value());
            // 0 is refused because in Options it means that nothing was asked for.
            if (options.samples < 1 || options.samples > 16)
                throw std::runtime_error("--samples must lie between 1 and 16");
        } else if (option == "--seed") {
            // A flag of its own, since 0 is a valid seed and couldn't stand for "none given".
            options.seeded = true;
            options.seed = Number<unsigned long long>(option, value());
        } else if (option == "--seconds") {
            options.seconds = Number<double>(option, value());
        } else if (option == "--speed") {
            const std::string& speed = value();
            // Number refuses negative values, so -1 can only come from "max". 0 is refused below
            // because Options uses it for real time, the same as no --speed at all.
            options.speed = speed == "max" ? -1 : Number<double>(option, speed);
            if (options.speed == 0)
                throw std::runtime_error("--speed must be above 0");
        } else if (option == "--picture") {
            options.pictures.push_back(PictureOf(value()));
        } else if (option == "--play") {
            options.play = value();
            // Checked here so that a mistyped file ends the start at once and not when the session
            // is to be played.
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
    // Stable, so pictures due at the same time keep the order in which they were given.
    std::stable_sort(options.pictures.begin(), options.pictures.end(),
                     [](const Picture& a, const Picture& b) { return a.at < b.at; });
    // After sorting, the last picture is the latest one. With --seconds 10, a picture at 10 passes
    // and one at 12 is refused; without --seconds there is no end to compare with.
    if (options.seconds > 0 && !options.pictures.empty() &&
        options.pictures.back().at > options.seconds)
        throw std::runtime_error("--picture " + options.pictures.back().file +
                                 " is due after the --seconds are over");
    return options;
}
