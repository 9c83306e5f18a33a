/*
 * Eases single numbers of an object's placement, named by texts such as "x" or "localRotY",
 * towards a fixed value or the same number of another object. A name leads to a table row whose
 * getter and setter work on whole vectors, so one axis is changed by reading the vector, replacing
 * the number and writing it back. The follow functions split a dotted list and hand each name to
 * the behaviour that vnUtil() returns, and VnFollowerValue::Step advances one follower by a frame.
 */
#include "core/objects/Follow.h"

#include "core/log/ValueText.h"
#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/math/Maths.h"
#include "engine/loop/Clock.h"

bool VnFollowerKey::operator==(const VnFollowerKey& other) const {
    // Followers of the same property on different objects share a hash, so this comparison has to
    // tell the objects apart.
    return obj.Get() == other.obj.Get() && prop == other.prop;
}

size_t VnFollowerKey::Hash::operator()(const VnFollowerKey& key) const {
    // By name only: the hash must stay when the object is destroyed, so that its entry is found.
    return std::hash<std::string>()(key.prop);
}

std::string VnFollowerKey::ToString() const {
    return "[vnFollowerKey:" + vn::I(obj) + "," + prop + "]";
}

std::string VnFollowerValue::ToString() const {
    return "[vnFollowerValue:" + vn::I(sensi) + "," + vn::I(isValueTarget) + "," +
           vn::I(targetObject) + "," + vn::I(targetValue) + "]";
}

bool VnFollowerValue::Step(SceneObject& obj, std::string_view prop) {
    float cur = vn::getPropValue(obj, prop);
    // Unless isValueTarget is set, targetObject must be alive here, since it is dereferenced
    // without a test.
    float target = isValueTarget ? targetValue : vn::getPropValue(*targetObject, prop);
    // At rest nothing is written. When the target has moved, this call only clears isEnd, and the
    // movement starts with the next one.
    if (isEnd) {
        isEnd = cur == target;
        return false;
    }
    // With sensi 0.1, a frame of 1/60 s covers a tenth of what is left: from 0 towards 10 it goes
    // to 1, then 1.9. A frame of 1/30 s covers 0.2. The clamp keeps a long frame from overshooting
    // the target.
    vn::setPropValue(obj, prop, cur + (target - cur) * Clamp01(sensi * Clock::GameDelta() * 60));
    // Read back instead of assumed, because a setter may ignore the value, as that of "scale"
    // does.
    currentValue = vn::getPropValue(obj, prop);
    if (!vn::almostEqual(currentValue, target))
        return false;
    // Easing covers only a share of the gap each time, so the last tiny rest is closed by writing
    // the target itself.
    vn::setPropValue(obj, prop, target);
    currentValue = vn::getPropValue(obj, prop);
    // True is returned once per arrival: later calls take the resting branch above and return
    // false.
    return isEnd = true;
}

namespace vn {

namespace {
struct Property {
    std::string_view prefix;
    Vec3 (*get)(const SceneObject&);
    void (*set)(SceneObject&, Vec3);
};

const Property properties[] = {
    {"", [](const SceneObject& o) { return o.Position(); },
     [](SceneObject& o, Vec3 v) { o.SetPosition(v); }},
    {"local", [](const SceneObject& o) { return o.LocalPosition(); },
     [](SceneObject& o, Vec3 v) { o.SetLocalPosition(v); }},
    {"rot", [](const SceneObject& o) { return o.Rotation().Euler(); },
     [](SceneObject& o, Vec3 v) { o.SetRotation(Quat::FromEuler(v)); }},
    {"localRot", [](const SceneObject& o) { return o.LocalRotation().Euler(); },
     [](SceneObject& o, Vec3 v) { o.SetLocalRotation(Quat::FromEuler(v)); }},
    {"scale", [](const SceneObject& o) { return o.WorldScale(); }, [](SceneObject&, Vec3) {}},
    {"localScale", [](const SceneObject& o) { return o.LocalScale(); },
     [](SceneObject& o, Vec3 v) { o.SetLocalScale(v); }},
};

// In the order of the letters in "xyz", because FindProperty uses the letter's position as the
// index.
constexpr float Vec3::* axes[] = {&Vec3::x, &Vec3::y, &Vec3::z};

// "x" is a place in the world, all others are a prefix and a capital letter.
const Property* FindProperty(std::string_view name, float Vec3::*& axis) {
    if (name.empty())
        return nullptr;
    std::string_view prefix = name.substr(0, name.size() - 1);
    // "localY" splits into "local" and Y, which is index 1. A bare letter has an empty prefix and
    // must be small, so "X" is unknown.
    size_t letter = std::string_view(prefix.empty() ? "xyz" : "XYZ").find(name.back());
    if (letter == name.npos)
        return nullptr;
    axis = axes[letter];
    for (const Property& property : properties)
        if (property.prefix == prefix)
            return &property;
    return nullptr;
}

template <class Use>
void EachName(std::string_view props, Use&& use) {
    // "x.y" gives "x" and then "y". A text without a dot is one name, and an empty text gives one
    // empty name, which matches no property.
    while (true) {
        size_t dot = props.find('.');
        use(std::string(props.substr(0, dot)));
        if (dot == props.npos)
            return;
        props.remove_prefix(dot + 1);
    }
}
}  // namespace

float getPropValue(const SceneObject& obj, std::string_view prop) {
    float Vec3::* axis = nullptr;
    const Property* property = FindProperty(prop, axis);
    return property ? property->get(obj).*axis : 0;
}

void setPropValue(SceneObject& obj, std::string_view prop, float value) {
    float Vec3::* axis = nullptr;
    const Property* property = FindProperty(prop, axis);
    if (!property)
        return;
    // The other two numbers go back as they were read.
    Vec3 vector = property->get(obj);
    vector.*axis = value;
    property->set(obj, vector);
}

void follow(SceneObject* obj, std::string_view props, SceneObject* target, float sensi,
            std::function<void()> onUpdateFunc, std::function<void()> onEndFunc) {
    // Each name is handed over on its own with both callbacks; nothing here waits for all of them
    // to arrive.
    if (VnUtilBehaviour* host = vnUtil())
        EachName(props, [&](const std::string& prop) {
            host->addFollower(obj, prop, sensi, target, onUpdateFunc, onEndFunc);
        });
}

void follow(SceneObject* obj, std::string_view props, float value, float sensi,
            std::function<void()> onUpdateFunc, std::function<void()> onEndFunc) {
    if (VnUtilBehaviour* host = vnUtil())
        EachName(props, [&](const std::string& prop) {
            host->addFollower(obj, prop, sensi, value, onUpdateFunc, onEndFunc);
        });
}

void stopFollow(SceneObject* obj, std::string_view props) {
    if (VnUtilBehaviour* host = vnUtil())
        EachName(props, [&](const std::string& prop) { host->removeFollower(obj, prop); });
}

}  // namespace vn
