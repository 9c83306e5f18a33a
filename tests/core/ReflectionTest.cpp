/*
 * Checks access to fields, properties and methods by name, and the conversions between values that
 * go with it. Small classes list their fields in a macro and further members in tables built
 * before the tests run. Calls then look a name up in the record of the object's class and its
 * bases, and choose among overloads by the argument types. Failed lookups throw an Error whose
 * text is compared as well.
 */
#include <gtest/gtest.h>

#include "core/objects/ReflectionUtil.h"

using namespace ReflectionUtil;
using namespace std::string_literals;

namespace {
struct Beast {
    FIELDS(Beast, life)
    int life = 1;
    // Not in the field list above; it becomes known through the member table, as a static field.
    static inline int born = 0;

    int Twice() const { return life * 2; }
    void SetTwice(int value) { life = value / 2; }
    int Hurt(int by) { return life -= by; }
    std::string Hurt(int by, const std::string& who) { return who + std::to_string(by); }
    static int Born() { return born; }
    static void SetBorn(int count) { born = count; }
    static float Half(float value) { return value / 2; }
    static std::string Weigh(double) { return "double"; }
    static std::string WeighRoughly(float) { return "float"; }
    // Left out of the member table, so a call by name has to fail although the method exists.
    void Secret() { life = -1; }
};
struct Count {
    FIELDS(Count, born, life)
    int born = 0, life = 0;
};
struct Wolf : Beast {
    FIELDS_WITH_BASE(Wolf, Beast, name)
    std::string name = "grey";
    void Howl() { name += "!"; }
};

// A getter with a null setter makes a property read-only. The casts pick one of the two Hurt
// overloads, whose address would otherwise be ambiguous. Two differently named functions share the
// entry name Weigh, which makes them overloads for the lookup.
const DeclaredMembers<Beast> beast{
    {"born", &Beast::born},
    {"Twice", &Beast::Twice, &Beast::SetTwice},
    {"ReadOnly", &Beast::Twice, nullptr},
    {"Born", &Beast::Born, &Beast::SetBorn},
    {"Hurt", static_cast<int (Beast::*)(int)>(&Beast::Hurt)},
    {"Hurt", static_cast<std::string (Beast::*)(int, const std::string&)>(&Beast::Hurt)},
    {"Half", &Beast::Half},
    {"Weigh", &Beast::Weigh},
    {"Weigh", &Beast::WeighRoughly}};
const DeclaredMembers<Wolf> wolfMembers{{"Howl", &Wolf::Howl}};

std::string Failure(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "nothing failed";
}
}  // namespace

TEST(Reflection, ValuesOfAClassAndItsBaseByName) {
    Wolf wolf;
    const Record& type = *vn::GetGlobalType("Wolf");
    // Goes through the setter, which stores half: 20 becomes life = 10.
    __SetInstanceMemberValue(wolf, "Twice", 20);
    EXPECT_EQ(__GetInstanceMemberValue<int>(wolf, "life"), 10);
    __SetStaticMemberValue(type, "Born", 3);
    EXPECT_EQ(__GetStaticFieldValue<int>(type, "born"), 3);
    EXPECT_THROW(__SetInstancePropertyValue(wolf, "ReadOnly", 1), Error);
    EXPECT_THROW(__GetInstancePropertyValue<float>(wolf, "Twice"), Error);
    EXPECT_EQ(Failure([&] { __GetStaticFieldValue<int>(type, "life"); }),
              "Not Found Static Field: Wolf.life");
    // Instance and static lookups don't mix: born exists, but as a static it isn't found here.
    EXPECT_EQ(Failure([&] { __GetInstanceMemberValue<int>(wolf, "born"); }),
              "Not Found Instance Member: Wolf.born");
    EXPECT_EQ(__GetAllBaseTypes(type), std::vector{&RecordOf<Beast>()});
    EXPECT_EQ(vn::GetGlobalType("Unicorn"), nullptr);

    Count count;
    // With this binding the static born is copied into the plain field of Count, while life stays
    // 0 although the wolf has 10.
    CopyFieldsWhenExist(wolf, count, FULL_STATIC_BINDING);
    EXPECT_EQ(count.born, 3);
    EXPECT_EQ(count.life, 0);
}

TEST(Reflection, OnlyDeclaredMethodsAreCalledAndTheArgumentsChoose) {
    Wolf wolf;
    // Life starts at 1, so 1 - 3 = -2. The overload with a string leaves life alone.
    EXPECT_EQ(__InvokeInstanceMethod<int>(wolf, "Hurt", {3}), -2);
    EXPECT_EQ(__InvokeInstanceMethod<std::string>(wolf, "Hurt", {3, "a"s}), "a3");
    EXPECT_EQ(__InvokeInstanceMethod<std::string>(wolf, "Hurt", {3, "a"}), "a3");
    EXPECT_EQ(__InvokeStaticMethod<float>(TypeOf<Wolf>(), "Half", {3}), 1.5f);
    // An int fits both versions and float is chosen over double; a double goes to its exact match.
    EXPECT_EQ(__InvokeStaticMethod<std::string>(TypeOf<Wolf>(), "Weigh", {3}), "float");
    EXPECT_EQ(__InvokeStaticMethod<std::string>(TypeOf<Wolf>(), "Weigh", {3.0}), "double");
    EXPECT_THROW(__InvokeStaticMethod(TypeOf<Wolf>(), "Half", {3.0}), Error) << "it would lose";
    EXPECT_EQ(__InvokeStaticMethod_NoParamTypes<float>(TypeOf<Wolf>(), "Half", {3}), 1.5f);
    EXPECT_THROW(__InvokeStaticMethod_NoParamTypes(TypeOf<Wolf>(), "Half"), Error);
    // Without parameter types the name alone decides, and two entries called Hurt leave no single
    // answer.
    EXPECT_THROW(__InvokeInstanceMethod_NoParamTypes(wolf, "Hurt", {3}), Error)
        << "which of the two?";
    EXPECT_EQ(Failure([&] { __InvokeInstanceMethod(wolf, "Secret", {1, "a"s}); }),
              "Not Found Instance Method: Wolf.Secret(int, string)");
    EXPECT_TRUE(__HasInstanceMethod(wolf, "Hurt"));
    // No parameter types are given, and neither Hurt takes zero arguments.
    EXPECT_FALSE(__HasExactInstanceMethod(wolf, "Hurt"));

    __FindUnboundInstanceMethodDelegate<Wolf, void>("Howl")(wolf);
    EXPECT_EQ(wolf.name, "grey!");
    // This delegate is bound to the wolf, whose life is still -2 from the first call, so one more
    // gives -3.
    EXPECT_EQ((__FindInstanceMethodDelegate<int, int>(wolf, "Hurt")(1)), -3);
    EXPECT_EQ(Failure([] { __FindStaticMethodDelegate<void, int, bool>(TypeOf<Wolf>(), "Half"); }),
              "Not Found Static Method: Wolf.Half(int,bool)");
}

TEST(Reflection, CastsRoundToEvenAndRefuseWhatDoesNotFit) {
    EXPECT_EQ(Cast<int>(2.5), 2);
    EXPECT_EQ(Cast<double>("1.5"s), 1.5);
    EXPECT_EQ(Cast<std::string>(true), "True");
    EXPECT_TRUE(Cast<bool>("True"s));
    // Too large for an int, text that is no number, and a type with no conversion.
    for (const std::any& bad : Arguments{1e30, "x"s, Vec2{}})
        EXPECT_THROW(Cast<int>(bad), Error);
}
