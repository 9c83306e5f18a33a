/*
 * Finds palettes and their colours by index or exact name; both helpers throw when nothing
 * matches.
 */
#include "core/present/VnPalletteManager.h"

#include "core/Error.h"

REGISTER_COMPONENT(VnPalletteManager)

static const AtProgramLoad reset(30, VnPalletteManager::StaticInit);

template <class T>
static const T& At(const std::vector<T>& entries, int index) {
    // Tested as int, since a negative index cast to size_t would become a huge one.
    if (index < 0 || index >= int(entries.size()))
        throw Error::OutOfRange("index");
    return entries[size_t(index)];
}

// Searches from the front, so the first of several equal names wins. The reference points into the
// vector and lasts only until that changes.
template <class T>
static const T& Named(const std::vector<T>& entries, std::string_view name) {
    for (const T& entry : entries)
        if (entry.Name == name)
            return entry;
    throw Error(ErrorKind::outOfRange, "No palette entry is called " + std::string(name));
}

Color VnPallette::GetColor(int colorIdx) const { return At(Colors, colorIdx).Color; }
Color VnPallette::GetColor(std::string_view colorName) const {
    return Named(Colors, colorName).Color;
}
const VnPallette& VnPalletteManager::GetPallette(int palletteIdx) const {
    return At(pallettes, palletteIdx);
}
const VnPallette& VnPalletteManager::GetPallette(std::string_view palletteName) const {
    return Named(pallettes, palletteName);
}
