/*
 * Holds what a surface is drawn with: its shader, the properties that shader knows, and their
 * values. Property names become small numbers through one table for the whole program, and blocks
 * look values up by them. Shared hands out one material for each shader name, seen by all its
 * users, while Clone makes a separate one; the ending of the name marks a copy, and CopyFieldValue
 * goes by it.
 */
#include "engine/gfx/Material.h"

#include <algorithm>
#include <deque>
#include <map>

#include "engine/base/Log.h"

namespace {

// An id is the place of its name in texts. A deque doesn't move its strings when it grows at the
// end, so the references that Text gives out stay good.
struct NameTable {
    std::map<std::string, int, std::less<>> ids;
    std::deque<std::string> texts;
};

NameTable& Names() {
    static NameTable table;
    return table;
}

using Properties = std::vector<PropertyName>;

// Which properties each shader knows, and so which effects a surface can show.
const Properties* PropertiesOf(std::string_view shader) {
    static const Properties effect{"_FlashColor",  "_FlashAmount",   "_FlashLimit",
                                   "_GrayAmount",  "_BlurX",         "_BlurY",
                                   "_AlphaAmount", "_MultiplyColor", "_MultiplyColorAmount"};
    auto with = [](Properties more) {
        more.insert(more.begin(), effect.begin(), effect.end());
        return more;
    };
    static const Properties shine =
        with({"_MinXUV", "_MaxXUV", "_MinYUV", "_MaxYUV", "_ShineLocation", "_ShineColor",
              "_ShineRotate", "_ShineWidth", "_ShineGlow"});
    // The map lives until the program ends, so materials can hold plain pointers into it. An empty
    // list means a known shader without properties; only an unknown one gives null.
    static const std::map<std::string, Properties, std::less<>> shaders{
        {"Unit", with({"_EffectAfterLit", "_SrcBlend", "_DstBlend", "_ZWrite", "_AlphaToMask"})},
        {"UI/Default", {}},
        {"UI/Effect", effect},
        {"UI/ColorAdd", shine},
        {"UI/Shine", shine},
        {"UI/Hologram", with({"_HologramStripeColor", "_HologramBlend"})},
        {"UI/Particle", {}},
        {"Text",
         {"_FaceColor", "_FaceDilate", "_OutlineColor", "_OutlineWidth", "_ShadowColor",
          "_ShadowOffset", "_ShadowSoftness"}}};
    auto found = shaders.find(shader);
    return found == shaders.end() ? nullptr : &found->second;
}

}  // namespace

PropertyName::PropertyName(std::string_view name) {
    NameTable& table = Names();
    auto found = table.ids.find(name);
    if (found == table.ids.end()) {
        // The size before adding is the place the text gets on the next line, so the two steps
        // belong together.
        found = table.ids.emplace(std::string(name), int(table.texts.size())).first;
        table.texts.emplace_back(name);
    }
    id = found->second;
}

const std::string& PropertyName::Text() const { return Names().texts[id]; }

const PropertyBlock::Value* PropertyBlock::Find(PropertyName name) const {
    auto found = std::find_if(values.begin(), values.end(),
                              [&](const Value& value) { return value.name == name; });
    return found == values.end() ? nullptr : &*found;
}

PropertyBlock::Value& PropertyBlock::FindOrAdd(PropertyName name) {
    if (const Value* value = Find(name))
        return const_cast<Value&>(*value);
    // An entry has room for a number and a texture, so setting one leaves the other as it was.
    return values.emplace_back(Value{name, {}, nullptr});
}

bool PropertyBlock::Has(PropertyName name) const { return Find(name); }

float PropertyBlock::GetFloat(PropertyName name) const { return GetVector(name).x; }

// A value never set reads like a default one; Has tells the two apart.
Vec4 PropertyBlock::GetVector(PropertyName name) const {
    const Value* value = Find(name);
    return value ? value->number : Vec4{};
}

Color PropertyBlock::GetColor(PropertyName name) const {
    Vec4 v = GetVector(name);
    return {v.x, v.y, v.z, v.w};
}

std::shared_ptr<Texture> PropertyBlock::GetTexture(PropertyName name) const {
    const Value* value = Find(name);
    return value ? value->texture : nullptr;
}

void PropertyBlock::SetVector(PropertyName name, Vec4 value) { FindOrAdd(name).number = value; }

void PropertyBlock::SetTexture(PropertyName name, std::shared_ptr<Texture> value) {
    FindOrAdd(name).texture = std::move(value);
}

Material::Material(std::string_view shaderName, std::string_view name)
    : name(name.empty() ? shaderName : name),
      shader(shaderName),
      properties(PropertiesOf(shaderName)) {
    // The fallback has to come before the HasProperty calls below, which follow the pointer. The
    // message goes out first, while shader still holds the name asked for.
    if (!properties) {
        Log::Error("Material " + this->name + ": no shader is called \"" + shader +
                   "\"; it draws plainly.");
        shader = "UI/Default";
        properties = PropertiesOf(shader);
    }
    // Everything is there at first; fading takes it away.
    if (HasProperty("_AlphaAmount"))
        SetFloat("_AlphaAmount", 1);
    if (HasProperty("_ZWrite")) {
        SetInt("_SrcBlend", 1);
        SetInt("_ZWrite", 1);
    }
}

std::shared_ptr<Material> Material::Clone() const {
    auto copy = std::make_shared<Material>(*this);
    copy->name += "(Clone)";
    return copy;
}

bool Material::IsCopy() const { return name.ends_with("(Clone)") || name.ends_with("(Instance)"); }

// A copy is copied again, so changing the material of one object doesn't touch the other's. Shared
// materials stay shared and null stays null. The new one keeps its name's ending and so counts as
// a copy too.
void CopyFieldValue(std::shared_ptr<Material>& to, const std::shared_ptr<Material>& from) {
    to = from && from->IsCopy() ? std::make_shared<Material>(*from) : from;
}

const std::shared_ptr<Material>& Material::Shared(std::string_view shader) {
    static std::map<std::string, std::shared_ptr<Material>, std::less<>> shared;
    // This makes an empty slot for a new name. An unknown shader is therefore logged once here,
    // and later calls reuse its fallback material.
    auto& material = shared[std::string(shader)];
    if (!material)
        material = std::make_shared<Material>(shader, shader);
    return material;
}

PropertyBlock& Material::Globals() {
    static PropertyBlock values;
    return values;
}

// Asks what the shader knows, not whether a value was set, which is what Has answers.
bool Material::HasProperty(PropertyName name) const {
    return std::find(properties->begin(), properties->end(), name) != properties->end();
}

void Material::SetOverrideTag(const std::string& tag, const std::string& value) {
    for (auto& [key, old] : tags) {
        if (key == tag) {
            old = value;
            return;
        }
    }
    tags.emplace_back(tag, value);
}

std::string Material::GetTag(const std::string& tag) const {
    for (const auto& [key, value] : tags)
        if (key == tag)
            return value;
    return {};
}

const std::shared_ptr<Material>& Material::DefaultUi() {
    // A different object from the one Shared gives for the same shader, so changes to one don't
    // show in the other.
    static const auto material = std::make_shared<Material>("UI/Default", "Default UI Material");
    return material;
}

FieldType CustomFieldType<std::shared_ptr<Material>>::Make() {
    FieldType type;
    type.name = "material";
    type.parse = [](void* value, std::string_view text) {
        *static_cast<std::shared_ptr<Material>*>(value) =
            text.empty() ? nullptr : Material::Shared(text);
    };
    // Only the shader's name is written, so a copy with changed values reads back as the shared
    // material.
    type.write = [](const void* value) {
        auto& material = *static_cast<const std::shared_ptr<Material>*>(value);
        return material ? material->Shader() : std::string();
    };
    return type;
}
