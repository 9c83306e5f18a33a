#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A JSON value: requests, replies, saved records. Objects keep the order in which their fields were
// set; a value of the wrong kind reads as 0, false or empty text instead of failing.
class Json {
public:
    enum class Kind { none, boolean, integer, number, text, array, object };
    struct Field;
    using List = std::vector<Json>;
    using Fields = std::vector<Field>;

    Json(std::nullptr_t = nullptr);
    Json(bool value);
    Json(int64_t value);
    template <std::integral T>
    Json(T value) : Json(int64_t(value)) {}
    Json(double value);
    Json(float value) : Json(double(value)) {}
    Json(std::string text);
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(const char* text) : Json(std::string(text)) {}
    Json(List items);
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();
    static Json Array(std::initializer_list<Json> items = {}) { return Json(List(items)); }
    static Json Object(std::initializer_list<Field> fields = {});
    static Json FromFields(Fields fields);  // of fields with one name the last counts

    // Comments are allowed. Fails with a format error that names the place.
    static Json Parse(std::string_view text);
    static bool TryParse(std::string_view text, Json& result);
    std::string Text() const;  // without white space

    Kind GetKind() const { return Kind(value.index()); }
    bool IsNull() const { return GetKind() == Kind::none; }
    bool IsNumber() const { return GetKind() == Kind::integer || GetKind() == Kind::number; }
    bool IsText() const { return GetKind() == Kind::text; }
    bool IsArray() const { return GetKind() == Kind::array; }
    bool IsObject() const { return GetKind() == Kind::object; }

    bool AsBool() const;
    double AsNumber() const;
    float AsFloat() const { return float(AsNumber()); }
    int AsInt() const;       // truncated towards zero
    int64_t AsLong() const;  // all 64 bits of an integer literal
    const std::string& AsText() const;

    size_t Count() const;  // of items or fields
    const List& Items() const;
    List& Items();  // makes it an array when it is none yet
    const Json& operator[](size_t index) const { return Items().at(index); }
    void Add(Json item) { Items().push_back(std::move(item)); }

    const Fields& GetFields() const;
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    const Json* Find(std::string_view name) const;
    Json* Find(std::string_view name);
    const Json& operator[](std::string_view name) const;  // null when it is not there
    const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }

    // The field goes to the end of the object, also when it was there before.
    Json& Set(std::string_view name, Json field);
    bool Remove(std::string_view name);

    friend bool operator==(const Json& a, const Json& b);

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Fields> value;
};

struct Json::Field {
    std::string name;
    Json value;
    friend bool operator==(const Field&, const Field&) = default;
};

// Readers of one field by name, with what to answer when it is not there. A field of another kind
// counts as there and reads as 0, false or empty text.
inline namespace VnJSONObjectExtension {
bool GetFieldBool(const Json& json, std::string_view field, bool defaultValue = false);
std::string GetFieldString(const Json& json, std::string_view field,
                           std::string_view defaultValue = "");
double GetFieldNumber(const Json& json, std::string_view field, double defaultValue = 0);
double GetFieldDouble(const Json& json, std::string_view field, double defaultValue = 0);
float GetFieldFloat(const Json& json, std::string_view field, float defaultValue = 0);
int GetFieldInt(const Json& json, std::string_view field, int defaultValue = 0);
int64_t GetFieldLong(const Json& json, std::string_view field, int64_t defaultValue = 0);
const Json::List& GetFieldArray(const Json& json, std::string_view field);
// Without `defaultNewList` a field that is not there gives none instead of an empty list.
const Json::List* GetFieldArray(const Json& json, std::string_view field, bool defaultNewList);
}  // namespace VnJSONObjectExtension
