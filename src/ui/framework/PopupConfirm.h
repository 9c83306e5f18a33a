#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "ui/framework/ConfirmFrame.h"
#include "ui/framework/RewardView.h"

// Asks the player something: a title, a text, perhaps a price and what is bought. Each question
// shows the popup.
//
//     PopupConfirm::instance->SetTitleAndDesc(LC("알림"), text, false, [] { Buy(); });
class PopupConfirm : public ConfirmFrame {
    COMPONENT(PopupConfirm, ConfirmFrame, textPrice, textPriceTitle, imagePriceIcon, item)

    Ref<Label> textPrice;  // none: it never asks for a price
    Ref<Label> textPriceTitle;
    Ref<Image> imagePriceIcon;
    Ref<RewardView> item;
    static inline Ref<PopupConfirm> instance;
    bool reserveCloseByTeleport = false;

    void SetTitle(const std::string& title, bool useCloseConfirm = false, Action _confirmFunc = {},
                  Action _cancelFunc = {});
    void SetTitleAndDesc(const std::string& title, const std::string& desc,
                         bool useCloseConfirm = false, Action _confirmFunc = {},
                         Action _cancelFunc = {}, bool _reserveCloseByTeleport = false);
    void SetTitleAndDescAndPrice(const std::string& title, const std::string& desc,
                                 const std::string& price, const Sprite* spritePriceIcon,
                                 bool useCloseConfirm = false, Action _confirmFunc = {},
                                 Action _cancelFunc = {});
    void SetTitleItemAndDescAndPrice(const std::string& title, const std::string& desc,
                                     const VEKReward& reward, const std::string& price,
                                     const Sprite* spritePriceIcon, bool useCloseConfirm = false,
                                     Action _confirmFunc = {}, Action _cancelFunc = {});
    // The rest of what is bought, beside the item that the question shows.
    void ShowMoreItems(const std::vector<VEKReward>& rewards);

    void EndBan() { BaseFrame::AddBackButtonStack(); }

    void OnClickClose() override;
    void SetOff(bool _useCloseConfirm) override;
    using ConfirmFrame::SetOff;

    void OnCreated() override;

    // --- no caller in the game yet
    void SetPrice(const std::string& price, bool useCloseConfirm = false, Action _confirmFunc = {},
                  Action _cancelFunc = {});

private:
    void Ask(bool useCloseConfirm, Action confirm, Action cancel);
    void ShowPrice(bool hasPrice);
    void FitBoard();

    Action cancelFunc;
    Ref<RectTransform> board;  // the child "Board"
    float boardHeight = 0;     // with something to buy on it
};
