/*
 * Puts labels and pictures into the current language when they are created, and for Localize and
 * LocalizeImage again on each eventChangeLanguage. Localize keeps the label's first text as its
 * key and its first measures as a base, then sets the text and applies the spacing and fitting
 * listed for the language. LocalizeImage picks sprite and scale the same way through ForLanguage.
 * VnLocaleTextVek looks its key up on creation and doesn't listen for a change.
 */
#include "ui/framework/Localize.h"

#include <algorithm>

#include "core/text/StringUtil.h"
#include "engine/base/ProgramLoad.h"
#include "engine/text/Fonts.h"

REGISTER_COMPONENT(VnLocaleTextVek)

REGISTER_COMPONENT(LocalizeImage)

REGISTER_COMPONENT(Localize)

namespace {
const AtProgramLoad fonts(20, [] {
    LocalizeManager::setMainFont = [](const std::string& family) {
        Fonts::Shared().SetMainFamily(family);
    };
});

template <class Option>
const Option* ForLanguage(const std::vector<Option>& options, LocalizeManager::Type language) {
    auto found = std::find_if(options.begin(), options.end(),
                              [&](const Option& option) { return option.language == language; });
    // Points into the caller's vector; with two entries for one language the first wins.
    return found == options.end() ? nullptr : &*found;
}
}  // namespace

void Localize::OnCreated() {
    tmpro = GetComponent<Label>();
    if (!textFromCode) {
        idKeyStr = StringUtil::Unescape(tmpro->text);
        textFromCode = idKeyStr.empty();  // what a file leaves empty, code fills
        if (!textFromCode && !LocalizeManager::IsKorean())
            SetText();
    }
    // Kept before SetOptions adds anything, so offsets don't pile up: size 30 with an offset of -2
    // gives 28 after each change, not 26 the second time.
    spacingOptionOri = {LocalizeManager::type, tmpro->size,        tmpro->characterSpacing,
                        tmpro->wordSpacing,    tmpro->lineSpacing, tmpro->paragraphSpacing};
    SetOptions();
    LocalizeManager::eventChangeLanguage.Add(this, &Localize::OnChangeLanguage);
}

std::string Localize::GetLocalizedString() const {
    return LocalizeManager::IsKorean() ? idKeyStr : LocalizeManager::GetString(idKeyStr);
}

void Localize::SetOptions() {
    if (auto* offset = ForLanguage(spacingOptionOffsets, LocalizeManager::type)) {
        tmpro->size = spacingOptionOri.fontSize + offset->fontSize;
        tmpro->characterSpacing = spacingOptionOri.characterSpacing + offset->characterSpacing;
        tmpro->wordSpacing = spacingOptionOri.wordSpacing + offset->wordSpacing;
        tmpro->lineSpacing = spacingOptionOri.lineSpacing + offset->lineSpacing;
        tmpro->paragraphSpacing = spacingOptionOri.paragraphSpacing + offset->paragraphSpacing;
    }
    if (auto* option = ForLanguage(overrideOptions, LocalizeManager::type)) {
        tmpro->autoSize = option->autoSize;
        tmpro->maxCondense = option->autoSizeWD;
        tmpro->wrapping = option->wrapping;
    }
}

void Localize::OnChangeLanguage() {
    // Text that code has written is left alone here; only its measures follow the new language.
    if (!textFromCode)
        SetText();
    SetOptions();
}

void LocalizeImage::OnCreated() {
    image = GetComponent<Image>();
    SetImage();
    LocalizeManager::eventChangeLanguage.Add(this, &LocalizeImage::SetImage);
}

void LocalizeImage::SetImage() {
    auto* shown = ForLanguage(localizedSprites, LocalizeManager::type);
    if (!shown)
        shown = ForLanguage(localizedSprites, LocalizeManager::Type::EN);
    // Without an English entry either, the picture and its scale stay as they are.
    if (!shown)
        return;
    image->sprite = shown->sprite;
    object->SetLocalScale({shown->scale, shown->scale, shown->scale});
}

void VnLocaleTextVek::OnCreated() {
    tmp = GetComponent<Label>();
    if (StringUtil::IsNullOrWhiteSpace(idStr))
        idStr = tmp->text;
    Init();
}

void VnLocaleTextVek::Init() {
    if (!textFromCode)
        SetString();
}

void VnLocaleTextVek::SetString() { tmp->text = LocalizeManager::GetString(idStr); }
