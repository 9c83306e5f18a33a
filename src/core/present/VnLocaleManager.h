#pragma once

#include <string>
#include <string_view>

#include "core/io/Json.h"
#include "core/objects/Singletons.h"
#include "engine/ui/Label.h"

ENUM(LocaleLang, En, Ko, Jp, ZhCn, ZhTw, De, Fr, Es)

// How the labels of one language are written. Fonts are families by name; empty leaves a label's
// own.
struct VnLocaleFont {
    FIELDS(VnLocaleFont, widgetFont, font, defaultMaterial, inputMaterial, outputMaterial)
    using Materials = std::vector<std::shared_ptr<Material>>;

    std::string widgetFont, font;
    // A label with the k-th input material gets the k-th output material, any other the default.
    std::shared_ptr<Material> defaultMaterial;
    Materials inputMaterial, outputMaterial;
};

// The library's own small book of texts: one JSON object from id to language to text. The game's
// texts have a book of their own; this one serves scenes that are made with it.
class VnLocaleManager : public SceneDontDestroyedSingleton<VnLocaleManager> {
    COMPONENT(VnLocaleManager, SceneDontDestroyedSingleton<VnLocaleManager>, useDeviceLanguage,
              curLocaleLang, localeJsonAsset, fontEn, fontKo, fontJp, fontEnGlobalScale,
              fontKoGlobalScale, fontJpGlobalScale)

    static void StaticInitWithJson(std::string_view jsonStr, LocaleLang defaultLang,
                                   bool useDeviceLanguage);

    // The id itself whenever something is missing.
    std::string GetLocaleString(const std::string& idStr) const;
    void SetLangFromDeviceLang();

    // Of labels in the current language: the manager's factor, and whether it has one at all.
    bool FontScale(float& scale) const;

    const VnLocaleFont* CurrentFont() const;  // none for the languages that have only texts

    using Materials = VnLocaleFont::Materials;
    void SetFontEnDataWidget(std::string font) { fontEn.widgetFont = std::move(font); }
    void SetFontKoDataWidget(std::string font) { fontKo.widgetFont = std::move(font); }
    void SetFontJpDataWidget(std::string font) { fontJp.widgetFont = std::move(font); }
    void SetFontEnDataText(std::string fontAsset, std::shared_ptr<Material> defaultMat,
                           Materials inputMat, Materials outputMat) {
        fontEn = {fontEn.widgetFont, fontAsset, defaultMat, inputMat, outputMat};
    }
    void SetFontKoDataText(std::string fontAsset, std::shared_ptr<Material> defaultMat,
                           Materials inputMat, Materials outputMat) {
        fontKo = {fontKo.widgetFont, fontAsset, defaultMat, inputMat, outputMat};
    }
    void SetFontJpDataText(std::string fontAsset, std::shared_ptr<Material> defaultMat,
                           Materials inputMat, Materials outputMat) {
        fontJp = {fontJp.widgetFont, fontAsset, defaultMat, inputMat, outputMat};
    }

    bool useDeviceLanguage = false;
    LocaleLang curLocaleLang = LocaleLang::En;
    std::string localeJsonAsset;  // a resource with the texts
    Json localeJson;
    VnLocaleFont fontEn, fontKo, fontJp;
    float fontEnGlobalScale = 1, fontKoGlobalScale = 1, fontJpGlobalScale = 1;

    // Two letters, as the system names its language; "en" until the program says otherwise.
    inline static std::string deviceLanguage = "en";

    void OnCreated() override;

private:
    inline static bool _staticIniting = false;
};

// Gives a label its font, text and size in the current language.
class VnLocaleText : public Component {
    COMPONENT(VnLocaleText, Component, textFromCode, idStr, useEnLocale, useKoLocale, useJpLocale,
              fontEnLocalScale, fontKoLocalScale, fontJpLocalScale)

    bool textFromCode = false;  // the text is somebody else's; only the size is set
    std::string idStr;          // the label's own text when empty
    bool useEnLocale = true, useKoLocale = true, useJpLocale = true;
    float fontEnLocalScale = 1, fontKoLocalScale = 1, fontJpLocalScale = 1;

    void Init();
    virtual void SetFont();
    void SetString();
    virtual void SetTransform();  // each call enlarges again

    void OnCreated() override;

protected:
    bool LocalScale(float& scale) const;
};

// The same with whole sizes; it applies itself in the languages that it is marked for.
class VnLocaleWidgetText : public VnLocaleText {
    COMPONENT(VnLocaleWidgetText, VnLocaleText)

    void SetFont() override;
    void SetTransform() override;
    void OnCreated() override;
};

namespace vn {
std::string GetLocaleString(const std::string& idStr);
}
