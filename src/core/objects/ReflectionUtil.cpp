/*
 * Finds fields, properties, methods and events of a class by name at run time and uses them
 * through the Member entries of its Record. Searches climb from the class through its bases and
 * stop at the nearest one with a fitting member. The __Find functions return null when there is
 * none; the methods of Owner, which joins a type, flags and an object, turn that into an error.
 * Cast is separate from the lookups: it converts values among bool, int, int64_t, float, double
 * and std::string.
 */
#include "core/objects/ReflectionUtil.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/log/ValueText.h"
#include "engine/text/Utf.h"

namespace ReflectionUtil {

namespace {
using Kind = Member::Kind;

// Those of the nearest class that has any.
template <class Fits>
std::vector<const Member*> FindAll(const Record& type, std::string_view name, int flags,
                                   Fits fits) {
    std::vector<const Member*> found;
    // A fitting member hides those of the bases. A class that has the name but nothing that fits
    // is passed over, and the search goes on above it.
    for (const Record* at = &type; at && found.empty(); at = at->base)
        for (const Member& member : OwnMembers(*at))
            if (member.name == name && flags & (member.isStatic ? StaticBit : InstanceBit) &&
                fits(member))
                found.push_back(&member);
    return found;
}

const Member* FindOfKind(const Record& type, std::string_view name, int flags,
                         std::optional<Kind> kind) {
    // No kind means any kind. Several matches are no error here: the first one listed is taken, so
    // overloads cannot be told apart this way.
    auto found =
        FindAll(type, name, flags, [&](const Member& m) { return !kind || m.kind == kind; });
    return found.empty() ? nullptr : found.front();
}
}  // namespace

const Member* __FindField(const Record& type, std::string_view fieldName, int flags) {
    return FindOfKind(type, fieldName, flags, Kind::field);
}
const Member* __FindProperty(const Record& type, std::string_view propertyName, int flags) {
    return FindOfKind(type, propertyName, flags, Kind::property);
}
const Member* __FindMember(const Record& type, std::string_view memberName, int flags) {
    return FindOfKind(type, memberName, flags, {});
}

// Counts the steps to a wider type: 0 for the same type, 2 from int to float, -1 where no widening
// exists, as from double to int.
int Widening(std::type_index from, std::type_index to) {
    if (from == to)
        return 0;
    if (from == typeid(const char*))
        return to == typeid(std::string) ? 1 : -1;
    static const std::type_index numbers[] = {typeid(int), typeid(int64_t), typeid(float),
                                              typeid(double)};
    // A type outside the list is found at its end. As a target it is refused at once; as a source
    // it lies behind every listed target and is refused too. So bool widens to nothing, not even
    // to int.
    auto narrow = std::ranges::find(numbers, from), wide = std::ranges::find(numbers, to);
    return wide == std::end(numbers) || narrow > wide ? -1 : int(wide - narrow);
}

static bool Accepts(const TypeArr& parameters, const TypeArr& given) {
    // Lists of different length are never equal, so the number of arguments must match as well.
    return std::ranges::equal(
        given.types, parameters.types,
        [](std::type_index from, std::type_index to) { return Widening(from, to) >= 0; });
}

const Member* __FindMethod(const Record& type, std::string_view methodName,
                           const std::optional<TypeArr>& paramTypes, int flags) {
    // The first pass wants exactly these types, or takes every overload when none are given.
    auto found = FindAll(type, methodName, flags, [&](const Member& member) {
        return member.kind == Kind::method && (!paramTypes || member.parameters == *paramTypes);
    });
    // Widening is tried only after the whole chain had no exact match, so an exact method of a
    // base wins over a widening one in the class itself.
    if (found.empty() && paramTypes) {
        found = FindAll(type, methodName, flags, [&](const Member& member) {
            return member.kind == Kind::method && Accepts(member.parameters, *paramTypes);
        });
        // The narrowest overload is the one whose parameters all the others would accept. Given an
        // int, F(int64_t) and F(double) both fit, and F(int64_t) is chosen because int64_t widens
        // to double.
        for (const Member* narrowest : found)
            if (std::ranges::all_of(found, [&](const Member* other) {
                    return Accepts(other->parameters, narrowest->parameters);
                }))
                return narrowest;
    }
    // Reached with several when no types were given for an overloaded name, or when no overload is
    // narrowest: for two ints, F(int, double) and F(double, int) each fail to accept the other's
    // parameters.
    if (found.size() > 1)
        throw Error(ErrorKind::argument, "Ambiguous match found: " + std::string(methodName));
    return found.empty() ? nullptr : found.front();
}

std::vector<const Record*> __GetAllBaseTypes(const Record& type) {
    std::vector<const Record*> bases;
    // Nearest base first; the type itself is not included.
    for (const Record* base = type.base; base; base = base->base)
        bases.push_back(base);
    return bases;
}

// Passes a found member through as a reference and turns null into an error such as "Not Found
// Static Field: Shop.count". With both flag bits set the text says Static.
const Member& Owner::Found(const Member* member, const char* kind, std::string_view name) const {
    if (!member)
        throw Error(ErrorKind::argument,
                    std::string("Not Found ") + (flags & StaticBit ? "Static " : "Instance ") +
                        kind + ": " + std::string(type.name) + "." + std::string(name));
    return *member;
}

const Member& Owner::Field(std::string_view name) const {
    return Found(__FindField(type, name, flags), "Field", name);
}
const Member& Owner::Property(std::string_view name) const {
    return Found(__FindProperty(type, name, flags), "Property", name);
}
const Member& Owner::FieldOrProperty(std::string_view name) const {
    // The field search climbs all bases before properties are tried, so an inherited field wins
    // over a property of the class itself.
    const Member* field = __FindField(type, name, flags);
    return Found(field ? field : __FindProperty(type, name, flags), "Member", name);
}
const Member& Owner::Method(std::string_view name, const TypeArr& types, bool byTypes,
                            const char* separator) const {
    // Without byTypes the name alone decides, and the types serve only the error text.
    if (auto* method = __FindMethod(type, name, byTypes ? types : std::optional<TypeArr>(), flags))
        return *method;
    return Found(nullptr, "Method", std::string(name) + "(" + types.Names(separator) + ")");
}

void* Owner::AddressOf(const Member& field, const FieldType& type) const {
    // The returned pointer carries no type, so the caller states how it will be read. The types
    // must be identical; nothing is widened here.
    if (field.type != &type)
        throw Error(ErrorKind::invalidCast, field.name + " is a " + std::string(field.type->name));
    return field.address(object);
}

void CopyStaticFields(const Record& from, const Owner& to, int toFlags) {
    // Fields of the bases are copied too. A name that the target lacks is skipped, while a field
    // of another type throws and leaves the earlier ones copied.
    for (const Record* type = &from; type; type = type->base)
        for (const Member& source : OwnMembers(*type))
            if (source.copy)
                if (const Member* field = __FindField(to.type, source.name, toFlags))
                    source.copy(source.address(nullptr), to.AddressOf(*field, *source.type));
}

bool HasMethod(const Owner& owner, std::string_view methodName, bool exact) {
    const Member* method = FindOfKind(owner.type, methodName, owner.flags, Kind::method);
    // With exact the method must be declared by the class itself. Comparing addresses tells its
    // own entry from an inherited one of the same name.
    return method && (!exact || std::ranges::any_of(OwnMembers(owner.type), [&](const Member& own) {
               return &own == method;
           }));
}

std::any Invoke(const Owner& owner, std::string_view methodName, const Arguments& args,
                bool byTypes) {
    // With byTypes the types of the arguments choose the overload; without it an overloaded name
    // throws as ambiguous.
    return owner.Method(methodName, TypeArr::Of(args), byTypes, ", ").invoke(owner.object, args);
}

Event<>& GetEvent(const Owner& obj, std::string_view eventName) {
    const Member* event = FindOfKind(obj.type, eventName, obj.flags, Kind::event);
    if (!event)
        throw Error(ErrorKind::argument,
                    std::string(obj.type.name) + " declares no event " + std::string(eventName));
    // The cast is not checked, so the member must really be an Event without arguments.
    return *static_cast<Event<>*>(event->address(obj.object));
}

namespace {
template <class To, class From>
To Convert(const From& from) {
    // The order of the branches matters: text as the target comes first, then text as the source,
    // so the numeric branches below see only numbers and bool.
    if constexpr (std::is_same_v<To, std::string>) {
        return vn::I(from);
    } else if constexpr (std::is_same_v<From, std::string>) {
        To value{};
        // The text is lowered first, so its case does not count. Text that cannot be parsed is
        // reported as a format error instead of std::invalid_argument.
        try {
            fieldParsing::Parse(ToLower(from), value);
        } catch (const std::invalid_argument& error) {
            throw Error(ErrorKind::format, error.what());
        }
        return value;
    } else if constexpr (std::is_integral_v<To> && !std::is_same_v<To, bool>) {
        // Rounds instead of cutting: 2.6 becomes 3. In the default rounding mode halves go to the
        // even neighbour, so 2.5 becomes 2 and 3.5 becomes 4.
        long double whole = std::nearbyint(static_cast<long double>(from));
        // Tested after rounding, because rounding can step over the limit. The negated form also
        // refuses NaN, for which both comparisons are false.
        if (!(whole >= std::numeric_limits<To>::min() && whole <= std::numeric_limits<To>::max()))
            throw Error(ErrorKind::arithmetic, vn::I(from) + " is too large or too small");
        return To(whole);
    } else {
        // A bool target comes here and is not rounded, so 0.3 becomes true; rounded first it would
        // be false.
        return To(from);
    }
}

// Calls `use` with a value of that type; false when it is none of the plain ones.
template <class Use>
bool WithPlainType(std::type_index type, Use use) {
    auto tries = [&](auto... samples) {
        // The samples matter only for their types. The chain stops at the first type that matches
        // and whose use answers true.
        return ((type == typeid(samples) && use(samples)) || ...);
    };
    return tries(bool(), int(), int64_t(), float(), double(), std::string());
}
}  // namespace

std::any Cast(const std::any& value, std::type_index type) {
    // A literal is turned into a std::string and cast again, since const char* is not among the
    // plain types. A null pointer is not taken here.
    if (auto* literal = std::any_cast<const char*>(&value); literal && *literal)
        return Cast(std::string(*literal), type);
    std::any result = value;
    // A value that already has the type is returned as it is, plain or not. Otherwise the outer
    // call settles the source type and the inner one the target, and both must be plain: a float
    // 2.6 cast to int runs Convert<int> and gives 3.
    bool known = type == value.type() || WithPlainType(value.type(), [&]<class From>(const From&) {
                     return WithPlainType(type, [&]<class To>(const To&) {
                         result = Convert<To>(std::any_cast<const From&>(value));
                         return true;
                     });
                 });
    if (!known)
        throw Error(ErrorKind::invalidCast,
                    "No conversion between " + TypeArr{{value.type(), type}}.Names(" and "));
    return result;
}

}  // namespace ReflectionUtil
