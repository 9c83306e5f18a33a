#pragma once

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/ServerEventType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct EquipmentInfo;

// The player's gold, ingots, stones and gems. A tap on one explains it.
class ResourceUI : public Component {
    COMPONENT(ResourceUI, Component, textGold, textIngot, textExtraction, textDia, buttonDia)
    REQUIRED(textGold, textExtraction, textDia)

    // Each lies on its frame, which is a button and has the child "ImageIcon".
    Ref<Label> textGold, textIngot, textExtraction, textDia;
    Ref<Button> buttonDia;

    void Refresh();
    void OnChangeUpdateUserInfoLong(const std::string& key, int64_t value);
    void OnChangeUpdateUserInfoInt(const std::string& key, int value);
    static void OnClickResourceIcon(VEKReward::Type resourceUIType,
                                    SceneObject& obj);  // explains it
    void OnClickDia() {}
    void SetButtonInteractable(bool value);
    SceneObject* IconOf(const std::string& key) const;  // the sign beside that counter

    void OnCreated() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    // For developers: asks a test server for resources of a kind.
    void ReqCheatResources(const std::string& type);
    // A sparkle for what has just been gained: "gold", "ingot", "dia", "extraction".
    void ShowResourceGetAni(const std::string& key);

private:
    Label* CounterOf(const std::string& key) const;
};

// The tickets of the five kinds of dungeon.
class TicketUI : public Component {
    COMPONENT(TicketUI, Component, textArcade, textVr, textDungeon, textDefense, textBoss)
    REQUIRED(textArcade, textVr, textDungeon, textDefense, textBoss)

    Ref<Label> textArcade, textVr, textDungeon, textDefense, textBoss;

    void Refresh();
    void OnChangeUpdateUserInfoInt(const std::string& key, int value);

    void OnCreated() override;
};

class MileageUI : public Component {
    COMPONENT(MileageUI, Component, textMileage)
    REQUIRED(textMileage)

    Ref<Label> textMileage;

    void OnClickMileage() { ResourceUI::OnClickResourceIcon(VEKReward::Type::mileage, *object); }
    void Refresh();
    void OnChangeUpdateUserInfoInt(const std::string& key, int value);

    void OnCreated() override;
};

// Fills every label below its containers that is named after a counter, a value or an item.
class ResourcePanel : public Component {
    COMPONENT(ResourcePanel, Component, textParents)

    std::vector<Ref<SceneObject>> textParents;
    OrderedMap<std::string, Ref<Label>> textIntDict, textDoubleDict, textEquipmentDict;

    void Refresh();
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void OnUpdateUserInfoDouble(const std::string& key, double value);
    void OnChangeEquipment(EquipmentInfo& equipmentInfo);

    void OnCreated() override;
    void OnFirstRun() override;

    // --- no caller in the game yet
    void OnClickResource(SceneObject& btnObject) {
        ResourceUI::OnClickResourceIcon(VEKReward::Type::mileage, btnObject);
    }

private:
    void ShowEquipment(const std::string& uniqueId);
};

// An icon that says what it stands for when it is tapped; perhaps only while an event runs.
class ResourceTooltip : public Component {
    COMPONENT(ResourceTooltip, Component, type, uniqueId, note, eventType)

    VEKReward::Type type = VEKReward::Type::none;
    std::string uniqueId;  // of the item, where the type is equipment
    std::string note;      // one more line, in Korean; may be missing
    ServerEventType eventType = ServerEventType::none;
    Ref<Button> buttonForTooltip;

    void OnServerEvents();
    void OnClickTooltip();

    void OnCreated() override;
    void OnDestroyed() override;
};

// Shows the player's value that its object is named after, whenever it changes.
class TextUIBinder : public Component {
    COMPONENT(TextUIBinder, Component, text)
    REQUIRED(text)

    Ref<Label> text;

    void OnUpdateUserInfoInt(const std::string& memberName, int value);

    void OnCreated() override;
};

// Counts down from a moment in the player's record that its object is named after.
class TextTimeUIBinder : public Component {
    COMPONENT(TextTimeUIBinder, Component, text, seconds)
    REQUIRED(text)

    Ref<Label> text;
    float seconds = 0;

    void OnLateFrame() override;

private:
    int prevRemainTime = -1;
};
