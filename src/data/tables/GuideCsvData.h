#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

// One step of a lesson of the tutorial guide: a text, a speech bubble, a button to press.
class GuideCsvData {
public:
    FIELDS(GuideCsvData, guideQuestIdx, openEvent, eventValue, openCondition, conditionValue, type,
           characterId, characterName, targetText, confirm, adjustToken, maskTarget, buttonTarget,
           targetPivotX, targetPivotY, targetPosX, targetPosY, preDelay, postDelay,
           checkOpenedObject, checkButtonImageSprite, maskPadding, inputField, openObject, buttonId,
           scrollCheck)
    ENUM_MEMBER(OpenEvent, startChapter, clearChapter, levelUpRandomSkill, next, startChapterOrNext)
    ENUM_MEMBER(OpenCondition, none, clearArcade, gold, ingot, priceSummonEquipment11)

    // Left, right, top, bottom in pixels.
    using Padding = std::array<int, 4>;

    std::string guideQuestIdx;  // the lesson's number
    // When the lesson opens; only its first step says so.
    OpenEvent openEvent = OpenEvent::startChapter;
    int eventValue = 0;
    OpenCondition openCondition = OpenCondition::none;
    int conditionValue = 0;
    std::string type;  // "Rect", "Circle", "Right" or "Left"
    std::string characterId, characterName;
    std::string targetText;
    int confirm = 0;
    std::string adjustToken;
    std::string maskTarget, buttonTarget;
    float targetPivotX = 0, targetPivotY = 0, targetPosX = 0, targetPosY = 0;
    float preDelay = 0, postDelay = 0;  // seconds of the real clock
    std::string checkOpenedObject, checkButtonImageSprite;
    std::string maskPadding;
    std::string inputField, openObject, buttonId;
    int scrollCheck = 0;
    int guideIdx = 0;
    Padding maskPaddingRect{};

    static inline OrderedMap<std::string, std::vector<GuideCsvData*>> dictList;
    static inline int lastGuideIdx = 0;

    // Whether a player whose next lesson has this number is through with the guide.
    static bool IsPastLast(int guideQuestIdx) { return guideQuestIdx > lastGuideIdx; }
    static int GetInt(std::string_view text);
    static void StaticInit();
    static bool Load();
};
