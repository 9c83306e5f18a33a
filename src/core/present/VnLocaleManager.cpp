/*
 * Picks a language, looks texts up in a JSON book and applies font, text and size to labels. The
 * manager holds the language, the book and the fonts; the label components read them through
 * VnLocaleManager::Instance, which must exist before Init is called on them. VnLocaleText only
 * settles its id on creation and leaves Init to others, while the widget form calls Init itself.
 * En, Ko and Jp have fonts and scales; the other languages get texts alone.
 */
#include "core/present/VnLocaleManager.h"

#include <algorithm>

#include "core/text/StringUtil.h"
#include "engine/res/Resources.h"

REGISTER_COMPONENT(VnLocaleWidgetText)

REGISTER_COMPONENT(VnLocaleText)

REGISTER_COMPONENT(VnLocaleManager)

static const AtProgramLoad reset(30, VnLocaleManager::StaticInit);

void VnLocaleManager::OnCreated() {
    SceneDontDestroyedSingleton::OnCreated();
    if (Instance != this || _staticIniting)
        return;
    SetLangFromDeviceLang();
    // Texts that are already there win over the asset.
    if (!localeJson.IsNull() || localeJsonAsset.empty())
        return;
    if (auto text = Resources::Text(localeJsonAsset))
        localeJson = Json::Parse(*text);
}

void VnLocaleManager::StaticInitWithJson(std::string_view jsonStr, LocaleLang defaultLang,
                                         bool useDeviceLanguage) {
    Json texts = Json::Parse(jsonStr);
    // Raised only around the creation, so that an OnCreated run inside AddComponent doesn't choose
    // a language or load the asset before the fields below are set.
    _staticIniting = true;
    VnLocaleManager& manager =
        SceneObject::Create("VnLocaleManager").AddComponent<VnLocaleManager>();
    _staticIniting = false;
    manager.localeJson = std::move(texts);
    manager.curLocaleLang = defaultLang;
    manager.useDeviceLanguage = useDeviceLanguage;
    manager.SetLangFromDeviceLang();
}

// A device language other than "ja" and "ko" ends as En, so "de" doesn't select De; that takes a
// direct write to curLocaleLang.
void VnLocaleManager::SetLangFromDeviceLang() {
    if (useDeviceLanguage)
        curLocaleLang = deviceLanguage == "ja"   ? LocaleLang::Jp
                        : deviceLanguage == "ko" ? LocaleLang::Ko
                                                 : LocaleLang::En;
}

// The book is keyed by the escaped id, then by the enum's name for the language, such as "Ko".
std::string VnLocaleManager::GetLocaleString(const std::string& idStr) const {
    const Json& text = localeJson[StringUtil::Escape(idStr)][EnumName(curLocaleLang)];
    return text.IsText() ? text.AsText() : idStr;
}

// For the other languages scale stays unwritten, so check the result before reading it.
bool VnLocaleManager::FontScale(float& scale) const {
    switch (curLocaleLang) {
        case LocaleLang::En:
            scale = fontEnGlobalScale;
            return true;
        case LocaleLang::Ko:
            scale = fontKoGlobalScale;
            return true;
        case LocaleLang::Jp:
            scale = fontJpGlobalScale;
            return true;
        default:
            return false;
    }
}

const VnLocaleFont* VnLocaleManager::CurrentFont() const {
    return curLocaleLang == LocaleLang::En   ? &fontEn
           : curLocaleLang == LocaleLang::Ko ? &fontKo
           : curLocaleLang == LocaleLang::Jp ? &fontJp
                                             : nullptr;
}

std::string vn::GetLocaleString(const std::string& idStr) {
    const VnLocaleManager* manager = VnLocaleManager::Instance;
    return manager ? manager->GetLocaleString(idStr) : idStr;
}

// Has to come before SetString, which overwrites the label text that serves as the id here.
void VnLocaleText::OnCreated() {
    if (StringUtil::IsNullOrWhiteSpace(idStr))
        idStr = GetComponent<Label>()->text;
}

void VnLocaleText::Init() {
    SetFont();
    if (!textFromCode)
        SetString();
    SetTransform();
}

void VnLocaleText::SetFont() {
    const VnLocaleFont* data = VnLocaleManager::Instance->CurrentFont();
    if (!data || data->font.empty())
        return;
    Label& label = *GetComponent<Label>();
    label.font = data->font;
    // The place in inputMaterial is used in outputMaterial, so a shorter output list makes at()
    // throw.
    auto input = std::ranges::find(data->inputMaterial, label.material);
    label.material = input == data->inputMaterial.end()
                         ? data->defaultMaterial
                         : data->outputMaterial.at(size_t(input - data->inputMaterial.begin()));
}

void VnLocaleText::SetString() { GetComponent<Label>()->text = vn::GetLocaleString(idStr); }

// In En, Ko and Jp the factor is written even if the label isn't marked for the language and the
// result is false. SetTransform relies on that and ignores the result.
bool VnLocaleText::LocalScale(float& scale) const {
    switch (VnLocaleManager::Instance->curLocaleLang) {
        case LocaleLang::En:
            scale = fontEnLocalScale;
            return useEnLocale;
        case LocaleLang::Ko:
            scale = fontKoLocalScale;
            return useKoLocale;
        case LocaleLang::Jp:
            scale = fontJpLocalScale;
            return useJpLocale;
        default:
            return false;
    }
}

void VnLocaleText::SetTransform() {
    float global, local = 1;
    if (!VnLocaleManager::Instance->FontScale(global))
        return;
    LocalScale(local);
    GetComponent<Label>()->size *= global * local;
}

void VnLocaleWidgetText::OnCreated() {
    VnLocaleText::OnCreated();
    float scale;
    if (LocalScale(scale))
        Init();
}

void VnLocaleWidgetText::SetFont() {
    const VnLocaleFont* data = VnLocaleManager::Instance->CurrentFont();
    if (data && !data->widgetFont.empty())
        GetComponent<Label>()->font = data->widgetFont;
}

void VnLocaleWidgetText::SetTransform() {
    float global, local = 1;
    if (!VnLocaleManager::Instance->FontScale(global))
        return;
    LocalScale(local);
    float& size = GetComponent<Label>()->size;
    // Cut to a whole number after each factor: size 15 with factors 1.5 and 2 becomes 22, then 44,
    // not 45.
    size = std::trunc(std::trunc(size * global) * local);
}
