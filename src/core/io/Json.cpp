#include "core/io/Json.h"

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <cmath>

#include "core/Error.h"
#include "core/math/Saturating.h"
#include "engine/text/Utf.h"

namespace {

// Builds our own values straight from the parser's events.
class Builder {
public:
    static constexpr size_t max_object_size = SIZE_MAX;
    static constexpr size_t max_array_size = SIZE_MAX;
    static constexpr size_t max_key_size = SIZE_MAX;
    static constexpr size_t max_string_size = SIZE_MAX;
    using Code = boost::system::error_code;
    using View = boost::json::string_view;

    bool on_document_begin(Code&) { return true; }
    bool on_document_end(Code&) { return true; }
    bool on_object_begin(Code&) { return Open(); }
    bool on_object_end(size_t, Code&) {
        Level level = Close();
        return Put(Json::FromFields(std::move(level.fields)));
    }
    bool on_array_begin(Code&) { return Open(); }
    bool on_array_end(size_t, Code&) {
        Level level = Close();
        Json::List items;
        items.reserve(level.fields.size());
        for (Json::Field& field : level.fields)
            items.push_back(std::move(field.value));
        return Put(std::move(items));
    }
    bool on_key_part(View part, size_t, Code&) { return Append(part); }
    bool on_key(View part, size_t, Code&) {
        Append(part);
        levels.back().name = std::exchange(text, {});
        return true;
    }
    bool on_string_part(View part, size_t, Code&) { return Append(part); }
    bool on_string(View part, size_t, Code&) {
        Append(part);
        return Put(std::exchange(text, {}));
    }
    bool on_number_part(View part, Code&) { return Append(part); }
    bool on_int64(int64_t value, View, Code&) { return PutNumber(value); }
    bool on_uint64(uint64_t value, View, Code&) { return PutNumber(double(value)); }
    // The parser's own value can be off in the last digit. It stays for what is out of range.
    bool on_double(double value, View part, Code&) {
        Append(part);
        std::from_chars(text.data(), text.data() + text.size(), value);
        return PutNumber(value);
    }
    bool on_bool(bool value, Code&) { return Put(value); }
    bool on_null(Code&) { return Put(nullptr); }
    bool on_comment_part(View, Code&) { return true; }
    bool on_comment(View, Code&) { return true; }

    Json result;

private:
    // An array or object being read; the items of an array have no names.
    struct Level {
        std::string name;
        Json::Fields fields;
    };

    bool Append(View part) {
        text.append(part.data(), part.size());
        return true;
    }
    bool Open() {
        levels.emplace_back();
        return true;
    }
    Level Close() {
        Level level = std::move(levels.back());
        levels.pop_back();
        return level;
    }
    bool PutNumber(Json number) {
        text.clear();
        return Put(std::move(number));
    }
    bool Put(Json value) {
        if (levels.empty())
            result = std::move(value);
        else
            levels.back().fields.push_back(
                {std::exchange(levels.back().name, {}), std::move(value)});
        return true;
    }

    std::string text;
    std::vector<Level> levels;
};

void WriteText(std::string& out, std::string_view text) {
    out += '"';
    for (size_t i = 0; i < text.size();) {
        // What isn't UTF-8, such as a computer's name, would make the whole text unreadable.
        if (uint8_t(text[i]) >= 0x80) {
            AppendUtf8(out, NextCodePoint(text, i));
            continue;
        }
        char c = text[i++];
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\b':
                out += "\\b";
                break;
            case '\f':
                out += "\\f";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (uint8_t(c) < 0x20) {
                    const char* digits = "0123456789abcdef";
                    out += "\\u00";
                    out += digits[c >> 4];
                    out += digits[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

void Write(std::string& out, const Json& json) {
    switch (json.GetKind()) {
        case Json::Kind::none:
            out += "null";
            break;
        case Json::Kind::boolean:
            out += json.AsBool() ? "true" : "false";
            break;
        case Json::Kind::integer:
            out += std::to_string(json.AsLong());
            break;
        case Json::Kind::number: {
            // JSON knows no infinity and no not-a-number.
            char digits[32];
            double value = json.AsNumber();
            if (std::isfinite(value))
                out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
            else
                out += "null";
            break;
        }
        case Json::Kind::text:
            WriteText(out, json.AsText());
            break;
        case Json::Kind::array: {
            char separator = '[';
            for (const Json& item : json.Items()) {
                out += std::exchange(separator, ',');
                Write(out, item);
            }
            out += separator == '[' ? "[]" : "]";
            break;
        }
        case Json::Kind::object: {
            char separator = '{';
            for (const Json::Field& field : json.GetFields()) {
                out += std::exchange(separator, ',');
                WriteText(out, field.name);
                out += ':';
                Write(out, field.value);
            }
            out += separator == '{' ? "{}" : "}";
            break;
        }
    }
}

const std::string noText;
const Json::List noItems;
const Json::Fields noFields;
const Json nothing;

}  // namespace

Json::Json(std::nullptr_t) {}
Json::Json(bool value) : value(value) {}
Json::Json(int64_t value) : value(value) {}
Json::Json(double value) : value(value) {}
Json::Json(std::string text) : value(std::move(text)) {}
Json::Json(List items) : value(std::move(items)) {}
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

Json Json::Object(std::initializer_list<Field> fields) { return FromFields(fields); }

Json Json::FromFields(Fields fields) {
    std::vector<std::pair<std::string_view, size_t>> order;
    order.reserve(fields.size());
    for (const Field& field : fields)
        order.emplace_back(field.name, order.size());
    std::sort(order.begin(), order.end());
    std::vector<bool> repeated(fields.size());
    for (size_t i = 1; i < order.size(); i++)
        repeated[order[i - 1].second] = order[i - 1].first == order[i].first;
    // In one pass: a text from outside may repeat its fields by the hundred thousand.
    std::erase_if(fields,
                  [&](const Field& field) { return repeated[size_t(&field - fields.data())]; });
    Json object;
    object.value = std::move(fields);
    return object;
}

Json Json::Parse(std::string_view text) {
    boost::json::parse_options options;
    options.allow_comments = true;
    options.max_depth = 256;
    boost::json::basic_parser<Builder> parser(options);
    boost::system::error_code code;
    size_t read = parser.write_some(false, text.data(), text.size(), code);
    if (!code && text.find_first_not_of(" \t\r\n", read) != text.npos)
        code = boost::json::error::extra_data;
    if (code)
        throw Error(ErrorKind::format, "JSON text can't be read at character " +
                                           std::to_string(read) + ": " + code.message());
    return std::move(parser.handler().result);
}

bool Json::TryParse(std::string_view text, Json& result) {
    try {
        result = Parse(text);
        return true;
    } catch (const Error&) {
        return false;
    }
}

std::string Json::Text() const {
    std::string out;
    Write(out, *this);
    return out;
}

bool Json::AsBool() const {
    const bool* flag = std::get_if<bool>(&value);
    return flag && *flag;
}

double Json::AsNumber() const {
    if (const int64_t* integer = std::get_if<int64_t>(&value))
        return double(*integer);
    const double* number = std::get_if<double>(&value);
    return number ? *number : 0;
}

int Json::AsInt() const { return Truncated<int>(AsNumber()); }

int64_t Json::AsLong() const {
    const int64_t* integer = std::get_if<int64_t>(&value);
    return integer ? *integer : Truncated<int64_t>(AsNumber());
}

const std::string& Json::AsText() const {
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : noText;
}

size_t Json::Count() const { return IsObject() ? GetFields().size() : Items().size(); }

const Json::List& Json::Items() const {
    const List* items = std::get_if<List>(&value);
    return items ? *items : noItems;
}

Json::List& Json::Items() { return IsArray() ? std::get<List>(value) : value.emplace<List>(); }

const Json::Fields& Json::GetFields() const {
    const Fields* fields = std::get_if<Fields>(&value);
    return fields ? *fields : noFields;
}

const Json* Json::Find(std::string_view name) const {
    for (const Field& field : GetFields())
        if (field.name == name)
            return &field.value;
    return nullptr;
}

Json* Json::Find(std::string_view name) {
    return const_cast<Json*>(static_cast<const Json*>(this)->Find(name));
}

const Json& Json::operator[](std::string_view name) const {
    const Json* field = Find(name);
    return field ? *field : nothing;
}

Json& Json::Set(std::string_view name, Json field) {
    // The name may be that of the field which goes.
    Field added{std::string(name), std::move(field)};
    if (!IsObject())
        value.emplace<Fields>();
    Remove(added.name);
    std::get<Fields>(value).push_back(std::move(added));
    return *this;
}

bool Json::Remove(std::string_view name) {
    Fields* fields = std::get_if<Fields>(&value);
    return fields && std::erase_if(*fields, [&](const Field& f) { return f.name == name; }) > 0;
}

bool operator==(const Json& a, const Json& b) { return a.value == b.value; }

inline namespace VnJSONObjectExtension {

bool GetFieldBool(const Json& json, std::string_view field, bool defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsBool() : defaultValue;
}

std::string GetFieldString(const Json& json, std::string_view field,
                           std::string_view defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsText() : std::string(defaultValue);
}

double GetFieldNumber(const Json& json, std::string_view field, double defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsNumber() : defaultValue;
}

double GetFieldDouble(const Json& json, std::string_view field, double defaultValue) {
    return GetFieldNumber(json, field, defaultValue);
}

float GetFieldFloat(const Json& json, std::string_view field, float defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsFloat() : defaultValue;
}

int GetFieldInt(const Json& json, std::string_view field, int defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsInt() : defaultValue;
}

int64_t GetFieldLong(const Json& json, std::string_view field, int64_t defaultValue) {
    const Json* found = json.Find(field);
    return found ? found->AsLong() : defaultValue;
}

const Json::List& GetFieldArray(const Json& json, std::string_view field) {
    return json[field].Items();
}

const Json::List* GetFieldArray(const Json& json, std::string_view field, bool defaultNewList) {
    return defaultNewList || json.Has(field) ? &GetFieldArray(json, field) : nullptr;
}

}  // namespace VnJSONObjectExtension
