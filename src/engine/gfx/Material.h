#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"

// A shader property's name, looked up once. Texts convert on their own: SetFloat("_GrayAmount", 1).
class PropertyName {
public:
    PropertyName(std::string_view name);
    PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
    PropertyName(const std::string& name) : PropertyName(std::string_view(name)) {}

    const std::string& Text() const;
    friend bool operator==(PropertyName, PropertyName) = default;

private:
    int id;
};

// Values by property name. Materials have them, and so has each renderer for what sets it apart
// from others of the same material. What was never set reads as zero.
class PropertyBlock {
public:
    float GetFloat(PropertyName name) const;
    int GetInt(PropertyName name) const { return int(GetFloat(name)); }
    Color GetColor(PropertyName name) const;  // (0, 0, 0, 0) when never set
    Vec4 GetVector(PropertyName name) const;
    std::shared_ptr<Texture> GetTexture(PropertyName name) const;

    void SetFloat(PropertyName name, float value) { SetVector(name, {value, 0, 0, 0}); }
    void SetInt(PropertyName name, int value) { SetFloat(name, float(value)); }
    void SetColor(PropertyName name, Color v) { SetVector(name, {v.r, v.g, v.b, v.a}); }
    void SetVector(PropertyName name, Vec4 value);
    void SetTexture(PropertyName name, std::shared_ptr<Texture> value);

    bool Has(PropertyName name) const;  // was it set here?
    bool Empty() const { return values.empty(); }
    void Clear() { values.clear(); }

private:
    struct Value {
        PropertyName name;
        Vec4 number;
        std::shared_ptr<Texture> texture;
    };
    const Value* Find(PropertyName name) const;
    Value& FindOrAdd(PropertyName name);

    std::vector<Value> values;
};

// How a surface is drawn: a shader by name and values for its properties.
//
// Shaders: "Unit" for figures and sprites of the world; for the interface "UI/Default" (the plain
// one, without effects), "UI/Effect" (flash, grey, blur, multiply, alpha), "UI/ColorAdd" (the
// graphic's colour is added; black shows the plain picture), "UI/Shine" (effects and a bright band
// that crosses the sprite), "UI/Hologram", "UI/Particle" (the shapes of world effects) and "Text".
class Material : public PropertyBlock {
public:
    // An unknown shader is reported once and draws plainly.
    explicit Material(std::string_view shader, std::string_view name = {});

    // A copy of its own; its name is this one's with "(Clone)" behind it.
    std::shared_ptr<Material> Clone() const;
    // Is it somebody's own already? Its name ends in "(Clone)" or "(Instance)" then.
    bool IsCopy() const;

    std::string name;
    const std::string& Shader() const { return shader; }

    // Does the shader know this property? Effects test it before they touch a material.
    bool HasProperty(PropertyName name) const;

    void EnableKeyword(const std::string& keyword) { keywords.insert(keyword); }
    void DisableKeyword(const std::string& keyword) { keywords.erase(keyword); }
    bool IsKeywordEnabled(const std::string& keyword) const { return keywords.contains(keyword); }

    void SetOverrideTag(const std::string& tag, const std::string& value);
    std::string GetTag(const std::string& tag) const;  // empty when never set

    // The one that all share who name this shader in a file.
    static const std::shared_ptr<Material>& Shared(std::string_view shader);
    // Values that belong to no material, for whichever shader wants them: "_UNSCALED_TIME".
    static PropertyBlock& Globals();

    // What the interface draws with when a graphic names no material of its own.
    static const std::shared_ptr<Material>& DefaultUi();

private:
    std::string shader;
    const std::vector<PropertyName>* properties;
    std::set<std::string> keywords;
    std::vector<std::pair<std::string, std::string>> tags;
};

// A copy of an object shares the materials of its original, but not those that were its own.
void CopyFieldValue(std::shared_ptr<Material>& to, const std::shared_ptr<Material>& from);

// Files name a material by its shader; all that name the same one share it.
template <>
struct CustomFieldType<std::shared_ptr<Material>> {
    static FieldType Make();
};
