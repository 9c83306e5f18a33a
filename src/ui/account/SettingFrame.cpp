/*
 * Runs the settings screen. Creation binds every control once; each opening then fills in the
 * values that may have changed since, and a language change rewrites the texts that are put
 * together here. Device settings go from a control into Preferences and from there to the audio,
 * the frame rate or ViewSettings, and are saved when the screen closes. Handlers therefore have to
 * write the preference before they ask anything to apply it.
 */
#include "ui/account/SettingFrame.h"

#include "battle/stage/StageSystem.h"
#include "core/objects/DeviceServices.h"
#include "core/present/VnWidgetExtension.h"
#include "data/ClientVersion.h"
#include "data/VEKConst.h"
#include "data/tables/GuideCsvData.h"
#include "engine/platform/Links.h"
#include "engine/platform/SystemInfo.h"
#include "net/FirebaseManager.h"
#include "net/HttpNetworkManager.h"
#include "player/RemoteConfig.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "presentation/sound/AudioManager.h"
#include "presentation/view/VfxUtil.h"
#include "services/Platform.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/Logout.h"
#include "ui/account/PopupGDPR.h"
#include "ui/account/PopupRule.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RadioMenu.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/power/PowerSaving.h"

REGISTER_COMPONENT(SettingFrame)

namespace {
// The statics outlive the frame, so they go back to their defaults at program load, and listeners
// left on the event are dropped.
const AtProgramLoad reset(100, [] {
    SettingFrame::isHittedAuto = true;
    SettingFrame::isAutoPowerSaving = false;
    SettingFrame::eventToggleShowFx.Clear();
});

const UserInfo& Player() { return *User::instance->userInfo; }

// Power saving is held back until the guide quest index is past the last entry of the guide table.
void OnClickPowerSaving() {
    if (GuideCsvData::IsPastLast(Player().guideQuestIdx))
        PowerSaving::Instance->StartPowerSaving();
    else
        AlertUI::Show("먼저 튜토리얼을 모두 완료해야 합니다.");
}

void OnClickCopyUserId() {
    VnDeviceUtil::CopyToClipboard(Player().userId);
    AlertUI::Show("<color=#00ff00>복사 되었습니다.</color>");
}

void OnClickButtonCafe() {
    if (LocalizeManager::IsKorean())
        StageSystem::instance->OnClickNaverLounge();
    else
        HttpNetworkManager::OpenURL(VEKConst::facebookUrl);
}

// Does nothing without a rect; a negative `way` moves it down.
void MoveUp(RectTransform* rect, float way) {
    if (rect)
        rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{0, way});
}
}  // namespace

std::string SettingFrame::GetServerTimeStr() {
    return LC("서버 시간") + ": " + User::instance->modServerTime.ToString("yyyy-MM-dd HH:mm:ss") +
           " (KST,UTC+9)";
}

std::string SettingFrame::ContactLink(const std::string& userId) {
    // The lines between the underscores tell support who writes and from which device. Subject and
    // body are escaped, since spaces, line breaks or an "&" would break the mailto link.
    std::string body = LC("이곳에 내용을 작성해 주세요.") +
                       Format("\n\n\n_____User ID:\n{0}\n{1}\n{2}\n______", userId,
                              SystemInfo::DeviceModel(), SystemInfo::OperatingSystem());
    return Format("mailto:{0}?subject={1}&body={2}", VEKConst::contactUSEmail,
                  Links::Escape(LC("1:1 문의")), Links::Escape(body));
}

void SettingFrame::OnCreated() {
    Instance = this;
    BindButtons();
    BindSwitches();
    BindConsents();
    // SetMusicVolume takes no value, so the new one has to be in the preferences before the call.
    // The sound slider below works alike.
    musicSlider->eventValueChanged.Add(this, [](float value) {
        Preferences::SetFloat("__music__", value);
        AudioManager::instance->SetMusicVolume();
    });
    soundSlider->eventValueChanged.Add(this, [](float value) {
        Preferences::SetFloat("__sound__", value);
        AudioManager::instance->SetSoundVolume();
    });
    // The item's index is cast straight to FPSType, so the menu's items have to stand in the order
    // of that enum.
    fpsTypeRadioMenu->eventSelectItem.Add(this, [](int idx) {
        UiSound::Play(&AudioClips::tabButtonSound);
        VfxUtil::ChangeFPS(FPSType(idx));
    });
    textVersion->text = ClientVersion::TextWithServer();
    User::instance->EventChangeNickName.Add(
        this, [this](const std::string&) { textNickname->text = Player().userNickName; });
    LocalizeManager::eventChangeLanguage.Add(this, &SettingFrame::SetLanguage);
}

void SettingFrame::BindButtons() {
    buttonChangeNickname->eventClick.Add(this, &SettingFrame::OnClickChangeNickName);
    buttonCopyUserId->eventClick.Add(this, OnClickCopyUserId);
    buttonLogout->eventClick.Add(this, &SettingFrame::OnClickLogoutOrLinkAccountButton);
    buttonGame->eventClick.Add(this, [] { HttpNetworkManager::OpenURL(VEKConst::gameUrl); });
    buttonPrivacy->eventClick.Add(this, PopupRule::OpenPrivacyPage);
    buttonGdpr->eventClick.Add(this, [this] { popupGDPR->ShowInSetting(); });
    buttonHelp->eventClick.Add(this, [this] { popupHelp->SetOn(); });
    buttonLanguage->eventClick.Add(this, [this] { popupLanguage->SetOn(); });
    buttonPowerSaving->eventClick.Add(this, OnClickPowerSaving);
    buttonReview->eventClick.Add(this, FirebaseManager::RequestReview);
    buttonCouponCode->eventClick.Add(this, &SettingFrame::OnClickCoupon);
    buttonContactUs->eventClick.Add(
        this, [] { HttpNetworkManager::OpenURL(ContactLink(Player().userId)); });
    buttonCafe->eventClick.Add(this, OnClickButtonCafe);
    // The popup is chosen at the click, not at binding, because the consent can change while the
    // frame exists.
    buttonAccountRemoval->eventClick.Add(this, [this] {
        (Player().gdprAgree == 1 ? popupGDPRAccountRemoval : popupAccountRemoval)->SetOn();
    });
    // On Apple devices the coupon button shows only if the remote config allows it; elsewhere it
    // always does. This is decided once, at creation.
    buttonCouponCode->object->SetActive(!Platform::IsApple() ||
                                        RemoteConfig::current.showCouponButtonInIOS);
}

void SettingFrame::BindSwitches() {
    BindSwitch(*toggleDamageText, "__damageText__", true,
               LC("전투 시 피해량등의 텍스트 표시를 킵니다."),
               LC("전투 시 피해량등의 텍스트 표시를 끕니다."));
    BindSwitch(*toggleFx, "__fx__", true, LC("전투 시 이펙트/사운드를 킵니다."),
               LC("전투 시 이펙트/사운드를 끕니다."));
    if (toggleHittedAuto)
        BindHittedAuto();
    BindSwitch(*toggleAutoPowerSaving, "__autoPowerSaving__", false, LC("자동 절전 모드를 킵니다."),
               LC("자동 절전 모드를 끕니다."));
    // Passes on ViewSettings::showFx rather than the switch's own value, so it is added after
    // BindSwitch has added the handler that refreshes ViewSettings.
    toggleFx->eventValueChanged.Add(this, [](bool) { eventToggleShowFx(ViewSettings::showFx); });
    // Puts the stored values into effect without waiting for the player to touch a switch.
    ApplySwitches();
}

void SettingFrame::BindHittedAuto() {
    BindSwitch(
        *toggleHittedAuto, "__hittedAuto__", true,
        LC("[메뉴가 활성화된 상태에서 적에게 피격시\n메뉴를 닫을때까지 자동전투] 모드를 킵니다."),
        LC("[메뉴가 활성화된 상태에서 적에게 피격시\n메뉴를 닫을때까지 자동전투] 모드를 끕니다."));
}

// `usual` is the state while nothing is stored under the key. The handler keeps the `key` pointer
// itself, not a copy of the text, so pass a literal; the two messages are copied.
void SettingFrame::BindSwitch(Toggle& toggle, const char* key, bool usual, std::string onText,
                              std::string offText) {
    toggle.SetSilently(Preferences::GetInt(key, usual) > 0);
    toggle.eventValueChanged.Add(this, [=, this](bool on) {
        // Stored first, because ApplySwitches reads the preferences again.
        Preferences::SetInt(key, on);
        ApplySwitches();
        UiSound::Play(&AudioClips::toggleSound);
        AccountMessages::Notice(on ? onText : offText);
    });
}

// The hitted-auto value comes from the preferences because its switch may be missing; the default
// of 1 has to match the one in BindHittedAuto. The power saving switch is read directly.
void SettingFrame::ApplySwitches() {
    isHittedAuto = Preferences::GetInt("__hittedAuto__", 1) > 0;
    isAutoPowerSaving = toggleAutoPowerSaving->IsOn();
    ViewSettings::Refresh();
}

void SettingFrame::OnFirstRun() {
    BaseFrame::OnFirstRun();
    VfxUtil::eventResizeScreenNextFrame.Add(this, &SettingFrame::OnResizeScreen);
    OnResizeScreen();
}

// The sliders are set silently, so that opening the frame doesn't write the volumes back.
void SettingFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    textNickname->text = Player().userNickName;
    textUserId->text = Player().userId;
    musicSlider->SetSilently(Preferences::GetFloat("__music__", 1));
    soundSlider->SetSilently(Preferences::GetFloat("__sound__", 1));
    loadGameFrame->SetActive(Player().devGrade > 0);
    // Makes the next OnFrame write the server time at once instead of up to a second later.
    remainUpdateTime = 0;
    SetLanguage();
}

void SettingFrame::OnDisabled() {
    BaseFrame::OnDisabled();
    // The handlers only set values; they are saved together here, not at every step of a slider.
    Preferences::Save();
}

// Counts real time down and rewrites the clock's text about once a second, not every frame.
void SettingFrame::OnFrame() {
    remainUpdateTime -= Clock::RealDelta();
    if (remainUpdateTime > 0)
        return;
    remainUpdateTime = 1;
    serverTimeText->text = GetServerTimeStr();
}

// Also called by OnEnabled, so the remote minutes and the account's state are fresh at each
// opening, not only after a change of language.
void SettingFrame::SetLanguage() {
    buttonCafe->object->SetActive(LocalizeManager::IsKorean());
    textLanguage->text = LocalizeManager::GetLangStr(LocalizeManager::type);
    textAutoPowerSaving->text =
        Format(LC("자동 절전 모드 ({0}분)"), RemoteConfig::current.autoPowerSaving);
    RefreshButtons();
}

void SettingFrame::RefreshButtons() {
    const LoginAccountType type = FirebaseManager::instance->GetLoginAccountType();
    const bool guest = type == LoginAccountType::GuestId;
    buttonLogoutText->text = guest ? LC("계정 연동") : LC("로그아웃");
    loginAccountTypeImage->object->SetActive(!guest);
    // Any type but Apple gets the Google logo; for a guest that doesn't matter, as the image is
    // hidden above.
    loginAccountTypeImage->sprite = type == LoginAccountType::AppleId ? logoAppleId : logoGoogleId;
    loginAccountTypeText->text =
        guest ? LC("게스트 계정") : FirebaseManager::AccountName(type) + " " + LC("연동됨");
    buttonGame->object->Parent()->SetActive(LocalizeManager::IsKorean());  // with the privacy page
    buttonGdpr->object->SetActive(Player().gdprAgree == 1);
    int fpsType = Preferences::GetInt("__fpsType__", int(FPSType::Medium));
    // A stored number outside the enum is pulled to its nearest end, so a negative one selects
    // item 0.
    fpsTypeRadioMenu->SetSelectItemByIdx(std::clamp(fpsType, 0, int(FPSType::High)));
}

void SettingFrame::OnResizeScreen() {
    // Without a safe area panel the offset is 0 and nothing moves.
    float offsetBottom = SafeAreaPanel::Instance ? SafeAreaPanel::Instance->offsetBottom : 0;
    MoveUp(deco, offsetBottom * .125f);
    MoveUp(contents, -offsetBottom * .25f);
}

void SettingFrame::OnClickCoupon() {
    const RemoteConfig& remote = RemoteConfig::current;
    // With the link switched on but empty, an Apple device gets the alert, not the popup.
    // Elsewhere the popup opens, or the alert comes if there is none.
    bool byLink = Platform::IsApple() && remote.useCouponUrlForIOS;
    if (byLink && !remote.couponUrlForIOS.empty())
        HttpNetworkManager::OpenURL(remote.couponUrlForIOS);
    else if (!byLink && popupCouponCode)
        popupCouponCode->SetOn();
    else
        AlertUI::Show("쿠폰 코드를 사용할 수 없습니다.");
}

void SettingFrame::OnClickChangeNickName() {
    // A count of 0 means that the name can't be changed yet.
    if (Player().nickChangeCount != 0 && changeNicknameFrame)
        changeNicknameFrame->SetOn();
    else
        AlertUI::Show("아직 사용할 수 없습니다.");
}

// One button for two jobs, as RefreshButtons labels it: a guest links an account, everyone else
// logs out.
void SettingFrame::OnClickLogoutOrLinkAccountButton() {
    if (FirebaseManager::instance->GetLoginAccountType() == LoginAccountType::GuestId)
        popupIngameLoginMenu->SetOn();
    else
        Logout::LogoutGuestOrAccount(true);
}
