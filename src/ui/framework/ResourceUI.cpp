/*
 * Keeps labels for gold, gems, tickets, mileage and other values in step with the player's record.
 * The counter widgets write their labels once at the start and again when an event of User names a
 * key they know, both through the same handlers. Info() hands them a record even before sign-in,
 * so a screen can open without a User, though it then subscribes to nothing. Taps lead to
 * tooltips. TextTimeUIBinder works differently: it reads its field anew as frames pass.
 */
#include "ui/framework/ResourceUI.h"

#include <algorithm>

#include "core/log/Trace.h"
#include "core/present/Sparkle.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "data/text/TimeHelper.h"
#include "engine/text/Format.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/Tooltips.h"

REGISTER_COMPONENT(ResourceUI)
REGISTER_COMPONENT(TicketUI)
REGISTER_COMPONENT(MileageUI)
REGISTER_COMPONENT(ResourcePanel)
REGISTER_COMPONENT(ResourceTooltip)
REGISTER_COMPONENT(TextUIBinder)
REGISTER_COMPONENT(TextTimeUIBinder)

namespace {
using Type = VEKReward::Type;

// Screens also open before anybody has signed in.
UserInfo& Info() {
    // One blank record shared by all callers; being static, it stays valid behind the returned
    // reference. It is meant for reading, since a value written into it would show up in other
    // widgets.
    static UserInfo nobody;
    return User::instance && User::instance->userInfo ? *User::instance->userInfo : nobody;
}

// At once, and again when the player's record has arrived.
template <class T>
void ShowNowAndAtStart(T& widget) {
    // The widget shows something right away, from the blank record if need be, and Refresh runs
    // again once `eventStartGame` fires.
    if (User::instance)
        User::instance->eventStartGame.Add(&widget, &T::Refresh);
    widget.Refresh();
}

std::string Grouped(int64_t number) { return NumberText(number, "N0"); }

// A tap on the frame that a label lies on tells what the number is.
void ExplainOnTap(Component& owner, const Ref<Label>& label, Type type) {
    // Some labels are optional in a scene, such as `textIngot`; then there is nothing to tap.
    if (!label)
        return;
    Ref<SceneObject> frame = label->object->Parent();
    if (Button* button = frame->GetComponent<Button>())
        button->eventClick.Add(&owner,
                               [frame, type] { ResourceUI::OnClickResourceIcon(type, *frame); });
}

// Finds the field of UserInfo that bears the name of the component's object. `type` is set only
// when a field is found, so callers must test the returned pointer before they use it. The address
// points into the current record, which is why callers fetch it anew each time instead of keeping
// it.
const void* FieldOf(const Component& named, const FieldType*& type) {
    const Field* field = RecordOf<UserInfo>().Find(named.Name());
    if (!field)
        return nullptr;
    type = field->type;
    return field->address(&Info());
}
}  // namespace

void ResourceUI::OnCreated() {
    ExplainOnTap(*this, textGold, Type::gold);
    ExplainOnTap(*this, textIngot, Type::ingot);
    ExplainOnTap(*this, textExtraction, Type::extraction);
    ExplainOnTap(*this, textDia, Type::allDia);
    // Gold and ingots arrive as long values, gems and extraction as ints, hence the two
    // subscriptions.
    if (User::instance) {
        User::instance->EventUpdateUserInfoInt.Add(this, &ResourceUI::OnChangeUpdateUserInfoInt);
        User::instance->EventUpdateUserInfoLong.Add(this, &ResourceUI::OnChangeUpdateUserInfoLong);
    }
    ShowNowAndAtStart(*this);
    if (buttonDia)
        buttonDia->eventClick.Add(this, &ResourceUI::OnClickDia);
}

void ResourceUI::OnClickResourceIcon(Type resourceUIType, SceneObject& obj) {
    Tooltips::ShowFor(obj, VEKReward::GetShopRewardTextFromType(resourceUIType, -1));
}

void ResourceUI::Refresh() {
    OnChangeUpdateUserInfoLong("gold", Info().gold);
    OnChangeUpdateUserInfoLong("ingot", Info().ingot);
    // The 0 is never shown: for these two keys the int handler ignores its argument and reads the
    // record. "cashDia" alone is enough, as it writes the sum of both kinds of gems.
    OnChangeUpdateUserInfoInt("extraction", 0);
    OnChangeUpdateUserInfoInt("cashDia", 0);
}

void ResourceUI::OnDestroyed() {
    if (buttonDia)
        buttonDia->eventClick.Clear();
}

void ResourceUI::OnChangeUpdateUserInfoLong(const std::string& key, int64_t value) {
    // `textGold` is on the REQUIRED list and is written unchecked; `textIngot` is not, so it is
    // tested first.
    if (key == "gold")
        textGold->text = Grouped(value);
    else if (key == "ingot" && textIngot)
        textIngot->text = Grouped(value);
}

void ResourceUI::OnChangeUpdateUserInfoInt(const std::string& key, int) {
    // Free and bought gems count together.
    if (key == "dia" || key == "cashDia")
        textDia->text = Grouped(Info().AllDia());
    else if (key == "extraction")
        textExtraction->text = Grouped(Info().extraction);
}

void ResourceUI::SetButtonInteractable(bool value) {
    if (buttonDia)
        VnWidgetExtension::SetInteractableExt(buttonDia, value);
}

void ResourceUI::ReqCheatResources(const std::string& type) {
    ServerRequest{.action = "/cheatResources",
                  .body = Json::Object({{"type", type}}),
                  .allow = [this](bool value) { SetButtonInteractable(value); },
                  .failed =
                      [](const std::string& error) {
                          std::string text = "qd unknown error: " + error;
                          vn::traceError(text);
                          AlertUI::instance->ShowAlert(text);
                      }}
        .Send(this);
}

// Takes the short names that ShowResourceGetAni is called with. "cashDia" is not among them: it
// yields null, and then there is no icon and no sparkle either.
Label* ResourceUI::CounterOf(const std::string& key) const {
    return key == "gold"         ? textGold.Get()
           : key == "ingot"      ? textIngot.Get()
           : key == "dia"        ? textDia.Get()
           : key == "extraction" ? textExtraction.Get()
                                 : nullptr;
}

SceneObject* ResourceUI::IconOf(const std::string& key) const {
    Label* counter = CounterOf(key);
    // The icon is a sibling of the label: up to the frame, then down to "ImageIcon". The result is
    // null for an unknown key.
    return counter ? counter->object->Parent()->Find("ImageIcon") : nullptr;
}

void ResourceUI::ShowResourceGetAni(const std::string& key) {
    Label* counter = CounterOf(key);
    if (!counter)
        return;
    // Number and icon sparkle together; a frame without an icon still lets its number sparkle.
    for (SceneObject* part : {counter->object, IconOf(key)})
        if (part)
            TweenVnExtension::DOSparkleColorAdd(part, {.duration = .15f,
                                                       .scale = 1.07f,
                                                       .targetFlashAmount = .7f,
                                                       .ignoreTimeScale = true,
                                                       .maxScale = 1.2f});
}

void TicketUI::OnCreated() {
    ExplainOnTap(*this, textArcade, Type::arcadeTicket);
    ExplainOnTap(*this, textVr, Type::vrTicket);
    ExplainOnTap(*this, textDungeon, Type::dungeonTicket);
    ExplainOnTap(*this, textDefense, Type::defenseTicket);
    ExplainOnTap(*this, textBoss, Type::bossTicket);
    if (User::instance)
        User::instance->EventUpdateUserInfoInt.Add(this, &TicketUI::OnChangeUpdateUserInfoInt);
    ShowNowAndAtStart(*this);
}

void TicketUI::Refresh() {
    // These names serve twice, as keys of GetIntValue and as keys of the handler below, so a new
    // ticket has to be added in both places.
    for (const char* key :
         {"arcadeTicket", "vrTicket", "dungeonTicket", "defenseTicket", "bossTicket"})
        OnChangeUpdateUserInfoInt(key, Info().GetIntValue(key));
}

void TicketUI::OnChangeUpdateUserInfoInt(const std::string& key, int value) {
    // The event also carries counters that are no tickets; they end up as null here and are passed
    // over. A pointer to the member avoids copying the Ref.
    const Ref<Label>* label = key == "arcadeTicket"    ? &textArcade
                              : key == "vrTicket"      ? &textVr
                              : key == "dungeonTicket" ? &textDungeon
                              : key == "defenseTicket" ? &textDefense
                              : key == "bossTicket"    ? &textBoss
                                                       : nullptr;
    if (label)
        (*label)->text = Grouped(value);
}

void MileageUI::OnCreated() {
    if (User::instance)
        User::instance->EventUpdateUserInfoInt.Add(this, &MileageUI::OnChangeUpdateUserInfoInt);
    ShowNowAndAtStart(*this);
    // The button is optional; without one the mileage is shown but can't be tapped.
    if (Button* btn = GetComponent<Button>())
        btn->eventClick.Add(this, &MileageUI::OnClickMileage);
}

void MileageUI::Refresh() { OnChangeUpdateUserInfoInt("mileage", Info().mileage); }

void MileageUI::OnChangeUpdateUserInfoInt(const std::string& key, int value) {
    if (key == "mileage")
        textMileage->text = Grouped(value);
}

void ResourcePanel::OnCreated() {
    // Values with fractions have no list of names: what is neither counter nor item is one.
    for (const Ref<SceneObject>& container : textParents)
        for (Label* label : container->GetComponentsInChildren<Label>(true)) {
            // The object's name decides which dictionary a label goes into, and so which event
            // fills it. Counters are tested before items, so a name found in both lists counts as
            // a counter. Names should be unique across the containers, because a later label takes
            // over the entry of an earlier one with the same name.
            const std::string& name = label->Name();
            const auto& counters = UserInfo::intKeys;
            if (std::find(counters.begin(), counters.end(), name) != counters.end())
                textIntDict[name] = label;
            else if (EquipmentCsvData::dict.contains(name))
                textEquipmentDict[name] = label;
            else
                textDoubleDict[name] = label;
        }
    if (!User::instance)
        return;
    User::instance->EventUpdateUserInfoInt.Add(this, &ResourcePanel::OnUpdateUserInfoInt);
    User::instance->EventUpdateUserInfoDouble.Add(this, &ResourcePanel::OnUpdateUserInfoDouble);
    User::instance->eventChangeEquipment.Add(this, &ResourcePanel::OnChangeEquipment);
}

// Refresh walks the dictionaries that OnCreated fills, so it has to come after it.
void ResourcePanel::OnFirstRun() { ShowNowAndAtStart(*this); }

void ResourcePanel::Refresh() {
    for (const auto& [name, label] : textIntDict)
        OnUpdateUserInfoInt(name, Info().GetIntValue(name));
    // Writes 0 for now; the actual numbers come in through EventUpdateUserInfoDouble.
    for (const auto& [name, label] : textDoubleDict)
        OnUpdateUserInfoDouble(name, 0);
    for (const auto& [name, label] : textEquipmentDict)
        ShowEquipment(name);
}

void ResourcePanel::OnUpdateUserInfoInt(const std::string& key, int value) {
    // Two things can be missing: the entry, when no label has this name, and the label behind the
    // entry.
    if (Ref<Label>* label = textIntDict.Find(key); label && *label)
        (*label)->text = Grouped(value);
    // A change to either kind of gems also changes their sum, which has a label of its own under
    // "allDia".
    if (key == "dia" || key == "cashDia")
        if (Ref<Label>* label = textIntDict.Find("allDia"); label && *label)
            (*label)->text = Grouped(Info().AllDia());
}

void ResourcePanel::OnUpdateUserInfoDouble(const std::string& key, double value) {
    if (Ref<Label>* label = textDoubleDict.Find(key); label && *label)
        (*label)->text = NumberHelper::GetNumString(value, 0);
}

void ResourcePanel::ShowEquipment(const std::string& uniqueId) {
    if (Ref<Label>* label = textEquipmentDict.Find(uniqueId); label && *label)
        (*label)->text =
            Grouped(User::instance ? User::instance->GetNonEquipableEquipmentCount(uniqueId) : 0);
}

void ResourcePanel::OnChangeEquipment(EquipmentInfo& equipmentInfo) {
    // Writes all item labels anew and doesn't look at which item has changed.
    for (const auto& [name, label] : textEquipmentDict)
        ShowEquipment(name);
}

void ResourceTooltip::OnCreated() {
    buttonForTooltip = GetComponent<Button>();
    if (buttonForTooltip)
        buttonForTooltip->eventClick.Add(this, &ResourceTooltip::OnClickTooltip);
    // Without an event type the icon stays as visible as the scene made it, and only the tap is
    // handled.
    if (eventType == ServerEventType::none)
        return;
    if (User::instance)
        User::instance->eventServerEvents.Add(this, &ResourceTooltip::OnServerEvents);
    // Sets the visibility at once, since the event only reports later changes.
    OnServerEvents();
}

void ResourceTooltip::OnServerEvents() {
    object->SetActive(Info().serverEventDict.contains(eventType));
}

void ResourceTooltip::OnClickTooltip() {
    // Equipment is explained by its own row in the table, and `at` throws if `uniqueId` isn't
    // there. Other types have a text for the type as a whole.
    std::string text = type == Type::equipment
                           ? EquipmentCsvData::dict.at(uniqueId)->GetTooltipString()
                           : VEKReward::GetShopRewardTextFromType(type, -1);
    // A type without an explanation at least shows its name. The note is added afterwards, so it
    // also follows a bare name.
    if (text.empty())
        text = VEKReward::GetShopRewardName(type);
    if (!note.empty())
        text += "\n" + LC(note);
    Tooltips::ShowFor(*object, text);
}

void ResourceTooltip::OnDestroyed() {
    if (buttonForTooltip)
        buttonForTooltip->eventClick.Clear();
}

void TextUIBinder::OnCreated() {
    // Only subscribes: the label keeps the scene's text until an event brings its name or "_".
    if (User::instance)
        User::instance->EventUpdateUserInfoInt.Add(this, &TextUIBinder::OnUpdateUserInfoInt);
}

void TextUIBinder::OnUpdateUserInfoInt(const std::string& memberName, int) {
    const FieldType* type = nullptr;
    // The key "_" makes a binder update whatever its name is. The value is read from the record
    // and not from the int argument, so a field of another type can be shown too, provided its
    // type has a `write`. The test of `value` must come before `type->write`, as `type` is null
    // when no field was found.
    if (memberName == Name() || memberName == "_")
        if (const void* value = FieldOf(*this, type); value && type->write)
            text->text = type->write(value);
}

void TextTimeUIBinder::OnLateFrame() {
    const FieldType* type = nullptr;
    const void* value = FieldOf(*this, type);
    // The type has to match before the cast below, because the object's name could just as well
    // pick a field that is no date.
    if (!value || type != &FieldTypeOf<DateTimeOffset>() || !User::instance)
        return;
    auto& since = *static_cast<const DateTimeOffset*>(value);
    // With `seconds` 3600 and a moment 600 seconds ago, 3000 remain. The clamp works on the
    // double, before the conversion to int, which is undefined for values that don't fit; 1e9 does
    // fit. Fractions are cut off, so with .9 seconds left the result is already 0 and the text is
    // emptied.
    double elapsed = (User::instance->modServerTime - since).TotalSeconds();
    // A date that was never set lies two thousand years back.
    int remain = int(std::clamp(double(seconds) - elapsed, 0.0, 1e9));
    // Formats and writes the text only when the whole second has changed. The start value -1 can't
    // come out of the clamp, so the first pass always writes, even for 0.
    if (remain == prevRemainTime)
        return;
    prevRemainTime = remain;
    text->text = remain > 0 ? TimeHelper::GetTimeString(remain) : "";
}
