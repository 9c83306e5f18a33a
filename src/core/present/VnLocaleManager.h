#pragma once

#include <string>
#include <string_view>

#include "core/io/Json.h"
#include "core/objects/Singletons.h"
#include "engine/ui/Label.h"

ENUM(LocaleLang, En, Ko, Jp, ZhCn, ZhTw, De, Fr, Es)

// The library's own small book of texts: one JSON object from id to language to text. The game's
// texts have a book of their own; this one serves scenes that are made with it.
class VnLocaleManager : public SceneDontDestroyedSingleton<VnLocaleManager> {
    COMPONENT(VnLocaleManager, SceneDontDestroyedSingleton<VnLocaleManager>, useDeviceLanguage,
              curLocaleLang, localeJsonAsset, fontEnGlobalScale, fontKoGlobalScale,
              fontJpGlobalScale)

    static void StaticInitWithJson(std::string_view jsonStr, LocaleLang defaultLang,
                                   bool useDeviceLanguage);

    // The id itself whenever something is missing.
    std::string GetLocaleString(const std::string& idStr) const;
    void SetLangFromDeviceLang();

    // Of labels in the current language: the manager's factor, and whether it has one at all.
    bool FontScale(float& scale) const;

    bool useDeviceLanguage = false;
    LocaleLang curLocaleLang = LocaleLang::En;
    std::string localeJsonAsset;  // a resource with the texts
    Json localeJson;
    float fontEnGlobalScale = 1, fontKoGlobalScale = 1, fontJpGlobalScale = 1;

    // Two letters, as the system names its language; "en" until the program says otherwise.
    inline static std::string deviceLanguage = "en";

    void OnCreated() override;

private:
    inline static bool _staticIniting = false;
};

// Gives a label its text and size in the current language.
class VnLocaleText : public Component {
    COMPONENT(VnLocaleText, Component, textFromCode, idStr, useEnLocale, useKoLocale, useJpLocale,
              fontEnLocalScale, fontKoLocalScale, fontJpLocalScale)

    bool textFromCode = false;  // the text is somebody else's; only the size is set
    std::string idStr;          // the label's own text when empty
    bool useEnLocale = true, useKoLocale = true, useJpLocale = true;
    float fontEnLocalScale = 1, fontKoLocalScale = 1, fontJpLocalScale = 1;

    void Init();
    void SetString();
    virtual void SetTransform();  // each call enlarges again

    void OnCreated() override;

protected:
    bool LocalScale(float& scale) const;
};

// The same with whole sizes; it applies itself in the languages that it is marked for.
class VnLocaleWidgetText : public VnLocaleText {
    COMPONENT(VnLocaleWidgetText, VnLocaleText)

    void SetTransform() override;
    void OnCreated() override;
};

namespace vn {
std::string GetLocaleString(const std::string& idStr);
}
