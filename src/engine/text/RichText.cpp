/*
 * Splits marked-up text into its bare letters and spans that say how they look. Parse keeps a list
 * of open tags and works out a fresh span from it at each tag. ReadTag decides whether a "<"
 * begins a tag or is text; Parse and RevealText both ask it, so they agree on what is visible.
 * VisibleLength counts in the parsed text, while RevealText cuts the source and leaves its tags
 * in.
 */
#include "engine/text/RichText.h"

#include <charconv>
#include <optional>

#include "engine/text/Legible.h"
#include "engine/text/Utf.h"

namespace {
constexpr std::string_view PictureSign = "\xEF\xBF\xBC";  // U+FFFC

enum class TagKind { color, size, bold, italic, sprite };

struct Tag {
    // The value is a view into the source, which has to outlive the tag.
    TagKind kind;
    bool closes = false;
    std::string_view value;
    size_t length = 0;  // of the tag in the source
};

bool NamedColor(std::string_view name, Color& color) {
    struct Named {
        std::string_view name;
        uint32_t rgb;
    };
    static constexpr Named colors[] = {
        {"red", 0xFF5A5A},  {"green", 0x6BEB8E},  {"white", 0xFFFFFF},  {"black", 0x000000},
        {"blue", 0x3DA8FF}, {"yellow", 0xFFD979}, {"orange", 0xFFA530}, {"purple", 0xB53DFF}};
    // Names must match exactly and give their colour as listed; a colour written with "#" goes
    // through Legible first.
    for (const Named& named : colors)
        if (named.name == name) {
            color = Color::Rgb(named.rgb);
            return true;
        }
    if (!name.starts_with('#') || !Color::Parse(name, color))
        return false;
    color = Legible(color);
    return true;
}

std::string_view Unquoted(std::string_view value) {
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        return value.substr(1, value.size() - 2);
    return value;
}

bool ReadSize(std::string_view value, RichText::Span& span) {
    float number = 0;
    // "80%" gives a scale of .8 and no size, "24" a size of 24 and a scale of 1. Anything left
    // over but a single "%" makes the value invalid.
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    std::string_view rest = value.substr(size_t(end - value.data()));
    if (error != std::errc() || number < 0 || (!rest.empty() && rest != "%"))
        return false;
    span.size = rest.empty() ? number : 0;
    span.scale = rest.empty() ? 1 : number / 100;
    return true;
}

// A tag that says something sensible; everything else in angle brackets is text.
std::optional<Tag> ReadTag(std::string_view source) {
    // One that was left open must not reach for the end of the next.
    size_t end = source.find_first_of("<>\n", 1);
    // If no end is found, the position is npos, which is above 128 too, so source[end] is not read
    // out of range.
    if (end > 128 || source[end] != '>')
        return {};
    std::string_view inside = source.substr(1, end - 1);
    Tag tag{};
    tag.length = end + 1;
    tag.closes = inside.starts_with('/');
    inside.remove_prefix(tag.closes);

    size_t nameEnd = inside.find_first_of("= ");
    std::string_view name = inside.substr(0, nameEnd);
    if (nameEnd != std::string_view::npos)
        tag.value = Unquoted(inside.substr(nameEnd + 1));
    if (name == "color")
        tag.kind = TagKind::color;
    else if (name == "size")
        tag.kind = TagKind::size;
    else if (name == "b")
        tag.kind = TagKind::bold;
    else if (name == "i")
        tag.kind = TagKind::italic;
    else if (name == "sprite")
        tag.kind = TagKind::sprite;
    else
        return {};
    // A closing tag with a value, such as </color=red>, stays text.
    if (tag.closes)
        return tag.value.empty() ? std::optional(tag) : std::nullopt;

    // These two take results that are dropped: the values are read here just to refuse bad ones,
    // and Parse reads them again for its spans.
    Color color;
    RichText::Span span;
    switch (tag.kind) {
        case TagKind::color:
            return NamedColor(tag.value, color) ? std::optional(tag) : std::nullopt;
        case TagKind::size:
            return ReadSize(tag.value, span) ? std::optional(tag) : std::nullopt;
        case TagKind::sprite:
            if (!tag.value.starts_with("name="))
                return {};
            // In name="coin" the quotes don't enclose the whole value, so the first Unquoted left
            // them; they come off here.
            tag.value = Unquoted(tag.value.substr(5));
            return tag;
        default:
            return tag.value.empty() ? std::optional(tag) : std::nullopt;
    }
}
}  // namespace

RichText RichText::Plain(std::string_view source) {
    RichText rich;
    rich.text = source;
    rich.spans.emplace_back();
    return rich;
}

RichText RichText::Parse(std::string_view source) {
    if (source.find('<') == std::string_view::npos)
        return Plain(source);

    RichText rich;
    std::vector<Tag> open;
    // The look of what follows is that of all open tags, the innermost last.
    auto startSpan = [&] {
        // Starting from defaults lets a closed tag's look vanish by itself. ReadSize sets both
        // size and scale, so the innermost size tag wins outright: 50% within 50% is still .5.
        Span span;
        for (const Tag& tag : open) {
            switch (tag.kind) {
                case TagKind::color:
                    span.hasColor = NamedColor(tag.value, span.color);
                    break;
                case TagKind::size:
                    ReadSize(tag.value, span);
                    break;
                case TagKind::bold:
                    span.bold = true;
                    break;
                case TagKind::italic:
                    span.italic = true;
                    break;
                case TagKind::sprite:
                    break;
            }
        }
        span.byte = uint32_t(rich.text.size());
        // Tags in a row begin at the same byte; the last look replaces the earlier ones, so span
        // bytes keep rising.
        if (!rich.spans.empty() && rich.spans.back().byte == span.byte)
            rich.spans.back() = span;
        else
            rich.spans.push_back(span);
    };
    startSpan();
    for (size_t i = 0; i < source.size();) {
        std::optional<Tag> tag = source[i] == '<' ? ReadTag(source.substr(i)) : std::nullopt;
        if (!tag) {
            // Searching from i + 1 takes a "<" that begins no tag into the text and moves on.
            size_t next = std::min(source.find('<', i + 1), source.size());
            rich.text += source.substr(i, next - i);
            i = next;
            continue;
        }
        i += tag->length;
        if (tag->closes) {
            // The innermost open tag of this kind goes, even if others were opened after it:
            // <b><i></b> leaves italic on. Without a match nothing changes.
            for (size_t k = open.size(); k-- > 0;)
                if (open[k].kind == tag->kind) {
                    open.erase(open.begin() + long(k));
                    break;
                }
            startSpan();
        } else if (tag->kind == TagKind::sprite) {
            // The picture needs a span of its own. The sign added below moves the byte on, so the
            // second startSpan appends and doesn't overwrite it.
            startSpan();
            rich.spans.back().sprite = int(rich.sprites.size());
            rich.sprites.emplace_back(tag->value);
            rich.text += PictureSign;
            startSpan();
        } else {
            open.push_back(*tag);
            startSpan();
        }
    }
    return rich;
}

size_t VisibleLength(std::string_view source) {
    size_t count = 0;
    RichText rich = RichText::Parse(source);
    for (size_t i = 0; i < rich.text.size(); ++count)
        NextCodePoint(rich.text, i);
    return count;
}

std::string RevealText(std::string_view source, size_t characters) {
    size_t i = 0;
    while (i < source.size()) {
        std::optional<Tag> tag = source[i] == '<' ? ReadTag(source.substr(i)) : std::nullopt;
        bool visible = !tag || (tag->kind == TagKind::sprite && !tag->closes);
        // The cut comes before the first visible character too many, so tags right after the last
        // shown one are kept: two characters of "<b>Hi</b>!" give "<b>Hi</b>".
        if (visible && characters-- == 0)
            break;
        if (tag)
            i += tag->length;
        else
            NextCodePoint(source, i);
    }
    return std::string(source.substr(0, i));
}
