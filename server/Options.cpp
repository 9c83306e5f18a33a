/*
 * Turns the command line into an Options value. Parse goes through the arguments once and throws
 * at the first one it can't use; whether the data folder was given is checked after the last,
 * since the order of options is free.
 */
#include "server/Options.h"

#include <charconv>

#include "core/Error.h"

namespace server {
namespace {

// Reading into 16 bits makes from_chars itself refuse 70000 or -1. The check of the end refuses
// "80x", where reading stops early.
int PortOf(const std::string& text) {
    uint16_t port = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
    if (error != std::errc() || end != text.data() + text.size())
        throw Error(ErrorKind::argument, "--port needs a number from 0 to 65535");
    return port;
}
}  // namespace

const char* Options::Usage() {
    return R"(Usage: brannic-server --data DIR [OPTION]...
The game server of Brannic. It listens on 127.0.0.1 only.

  --data DIR       keep players, guilds and keys in this folder
  --port N         listen on this port; 0, the default, takes a free one
  --settings FILE  what the operator decides (default: DIR/settings.ini); read again when
                   it changes. assets/server/defaults.ini explains every key
  --record FILE    the first account of a fresh folder starts as the player in this file;
                   given again, the second
  --follow         take the time from the header X-Clock of the requests, for simulated runs
  --with-parent    end when standard input closes, and leave Ctrl+C to the parent
  --help           show this text

BRANNIC_WIRE_KEY and BRANNIC_WIRE_IV set key and vector of the cipher; unset, they are drawn
at the first start and kept in the data folder.
)";
}

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        // Moves i on to the value, so the loop goes on behind it: for "--port 80" at 0 and 1 the
        // next name is at 2. The value is taken as it is, even if it looks like an option.
        auto value = [&] {
            if (++i == arguments.size())
                throw Error(ErrorKind::argument, name + " needs a value");
            return arguments[i];
        };
        // Of a repeated option the last value counts, except that records add up in their order.
        if (name == "--data")
            options.data = value();
        else if (name == "--port")
            options.port = PortOf(value());
        else if (name == "--settings")
            options.settings = value();
        else if (name == "--record")
            options.records.push_back(value());
        else if (name == "--follow")
            options.follow = true;
        else if (name == "--with-parent")
            options.withParent = true;
        else if (name == "--help")
            options.help = true;
        else
            throw Error(ErrorKind::argument, "unknown option " + name + "; try --help");
    }
    // Someone who asks for help needn't name a folder.
    if (options.data.empty() && !options.help)
        throw Error(ErrorKind::argument, "--data DIR is missing; try --help");
    return options;
}

}  // namespace server
