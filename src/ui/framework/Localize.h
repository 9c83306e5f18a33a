#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/text/LocalizeManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// What a language adds to a label's own measures.
struct LocalizeSpacingOption {
    FIELDS(LocalizeSpacingOption, language, fontSize, characterSpacing, wordSpacing, lineSpacing,
           paragraphSpacing)
    LocalizeManager::Type language = LocalizeManager::Type::KO;
    float fontSize = 0, characterSpacing = 0, wordSpacing = 0, lineSpacing = 0,
          paragraphSpacing = 0;
};

// How a label fits its text in one language.
struct LocalizeOverrideOption {
    FIELDS(LocalizeOverrideOption, language, autoSize, autoSizeWD, wrapping)
    LocalizeManager::Type language = LocalizeManager::Type::KO;
    bool autoSize = false;
    float autoSizeWD = 0;  // how many per cent narrower letters may get
    bool wrapping = true;
};

// Translates the label it stands on: the text that the file has, in Korean, is the key.
class Localize : public Component {
    COMPONENT(Localize, Component, textFromCode, spacingOptionOffsets, overrideOptions)

    bool textFromCode = false;  // code writes the text; only the measures follow the language
    std::vector<LocalizeSpacingOption> spacingOptionOffsets;
    std::vector<LocalizeOverrideOption> overrideOptions;
    Ref<Label> tmpro;
    std::string idKeyStr;
    LocalizeSpacingOption spacingOptionOri;

    std::string GetLocalizedString() const;
    void SetText() { tmpro->text = GetLocalizedString(); }
    void SetOptions();
    void OnChangeLanguage();

    void OnCreated() override;
};

struct SpriteWithScale {
    FIELDS(SpriteWithScale, language, sprite, scale)
    LocalizeManager::Type language = LocalizeManager::Type::EN;
    const Sprite* sprite = nullptr;
    float scale = 1;
};

// A picture that differs by language; the English one stands in for those that have none.
class LocalizeImage : public Component {
    COMPONENT(LocalizeImage, Component, localizedSprites)
    REQUIRED(localizedSprites)

    std::vector<SpriteWithScale> localizedSprites;
    Ref<Image> image;

    void SetImage();

    void OnCreated() override;
};

// Translates a label once, in Korean too, so that short keys show their long texts.
class VnLocaleTextVek : public Component {
    COMPONENT(VnLocaleTextVek, Component, textFromCode, idStr)

    bool textFromCode = false;
    std::string idStr;  // blank: the label's own text
    Ref<Label> tmp;

    void Init();
    void SetString();

    void OnCreated() override;
};
