/*
 * Translates between text frames and Packet values, and picks single parameters out of a request
 * target. ReadPacket takes a frame apart from left to right; WritePacket joins the same pieces in
 * the same order and leaves out the default space, a missing id and null data.
 */
#include "server/push/Frames.h"

#include <charconv>
#include <ranges>

#include "server/base/Input.h"

namespace server {
namespace {
constexpr size_t longestSpace = 64;

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        uint8_t code = 0;
        const char* digits = text.data() + i + 1;
        // Both hexadecimal digits must be there: "%20" becomes a space, while "%4g" and a final
        // "%2" keep their percent sign.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            plain += char(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}
}  // namespace

std::optional<Packet> ReadPacket(std::string_view frame) {
    if (frame.size() < 2 || frame[0] != '4' || frame[1] < '0' || frame[1] > '4')
        return std::nullopt;
    Packet packet{.type = Packet::Type(frame[1] - '0')};
    frame.remove_prefix(2);
    if (frame.starts_with('/')) {
        // Without a comma the whole rest is the space, and std::min keeps the removal within the
        // frame.
        packet.space = frame.substr(0, frame.find(','));
        frame.remove_prefix(std::min(frame.size(), packet.space.size() + 1));
    }
    // No digits means no id; a number too large for int64_t makes the whole frame invalid.
    if (size_t digits = std::min(frame.size(), frame.find_first_not_of("0123456789"))) {
        if (std::from_chars(frame.data(), frame.data() + digits, packet.id.emplace()).ec !=
            std::errc())
            return std::nullopt;
        frame.remove_prefix(digits);
    }
    if (!frame.empty())
        packet.data = NestedJson(frame);
    // PushHub reads the first word of an event as its name, so it must be there and be text.
    bool isNamed =
        packet.data.IsArray() && packet.data.Count() > 0 && packet.data[size_t(0)].IsText();
    if (packet.space.size() > longestSpace || (packet.type == Packet::Type::event && !isNamed))
        return std::nullopt;
    return packet;
}

std::string WritePacket(const Packet& packet) {
    std::string frame{'4', char('0' + int(packet.type))};
    if (packet.space != "/")
        frame += packet.space + ',';
    if (packet.id)
        frame += std::to_string(*packet.id);
    return packet.data.IsNull() ? frame : frame + packet.data.Text();
}

std::string QueryValue(std::string_view target, std::string_view name) {
    for (auto part : std::views::split(target.substr(target.find('?') + 1), '&')) {
        std::string_view pair(part.begin(), part.end());
        // The "=" must follow at once, so "userId" does not match "userIdx=3". The first match
        // wins.
        if (pair.starts_with(name) && pair.substr(name.size()).starts_with('='))
            return Unescaped(pair.substr(name.size() + 1));
    }
    return {};
}

}  // namespace server
