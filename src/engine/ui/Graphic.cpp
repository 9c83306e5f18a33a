#include "engine/ui/Graphic.h"

#include <map>

REGISTER_COMPONENT(Graphic)

FieldType CustomFieldType<std::shared_ptr<Material>>::Make() {
    FieldType type;
    type.name = "material";
    type.parse = [](void* value, std::string_view text) {
        static std::map<std::string, std::shared_ptr<Material>, std::less<>> shared;
        auto& target = *static_cast<std::shared_ptr<Material>*>(value);
        if (text.empty()) {
            target = nullptr;
            return;
        }
        auto& material = shared[std::string(text)];
        if (!material)
            material = std::make_shared<Material>(text, text);
        target = material;
    };
    type.write = [](const void* value) {
        auto& material = *static_cast<const std::shared_ptr<Material>*>(value);
        return material ? material->Shader() : std::string();
    };
    return type;
}

Material& Graphic::OwnMaterial() {
    if (!own || own != material) {
        own = material ? material->Clone() : Material::DefaultUi()->Clone();
        material = own;
    }
    return *own;
}
