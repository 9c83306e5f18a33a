/*
 * Swaps a drawable's shared material for a clone, kept per original in a common map, and swaps it
 * back on disabling.
 */
#include "core/present/VnSharedMaterialReinstantiater.h"

#include <map>

#include "engine/base/ProgramLoad.h"

REGISTER_COMPONENT(VnSharedMaterialReinstantiater)

static std::map<std::shared_ptr<Material>, std::shared_ptr<Material>> cachedMaterials;
static const AtProgramLoad reset(30, [] { cachedMaterials.clear(); });

void VnSharedMaterialReinstantiater::Reinstantiate() {
    // Creation and enabling both come here; a second pass would take the copy for the original and
    // clone it again.
    if (reinstantiated)
        return;
    _target = GetComponent<Drawable>();
    if (!_target)
        return;
    original = _target->SharedMaterial();
    std::shared_ptr<Material>& copy = cachedMaterials[original];
    if (!copy)
        copy = original->Clone();
    _target->SetSharedMaterial(copy);
    reinstantiated = true;
}

void VnSharedMaterialReinstantiater::OnDisabled() {
    // A material that something else has set meanwhile is left alone.
    if (_target && original && _target->SharedMaterial() == cachedMaterials[original])
        _target->SetSharedMaterial(original);
}
