/*
 * Fills a confirm popup with a title, a text and, if wanted, a price and reward items, then opens
 * it. The setters put in their texts first and end up in Ask, which fits the board to the text and
 * passes the confirm action on to Open. The cancel action is kept here and runs from OnClickClose.
 * SetOff drops it however the popup closes, so it isn't carried over to the next question.
 */
#include "ui/framework/PopupConfirm.h"

#include <algorithm>
#include <utility>

#include "ui/framework/ListEntries.h"

REGISTER_COMPONENT(PopupConfirm)

void PopupConfirm::OnCreated() {
    if (isSingleton)
        instance = this;
    if (SceneObject* found = object->Find("Board")) {
        board = found->rect;
        // The full height has to be measured before FitBoard first shrinks the board; from then on
        // it is the upper limit.
        boardHeight = board->Size().y;
    }
    RefreshSetup();
}

// A short question needs no large board.
void PopupConfirm::FitBoard() {
    if (!board || !textDesc)
        return;
    const float around = 250;  // the name, the buttons and some air
    // The text wraps at the board's width less 60. With a boardHeight of 600, text 100 high gives
    // a board of 350, while text 500 high would need 750 and is held at 600.
    float text = textDesc->PreferredSize(board->Size().x - 60).y;
    bool showsItem = item && item->object->ActiveSelf();
    board->SetSize(
        {board->Size().x, showsItem ? boardHeight : std::min(around + text, boardHeight)});
}

void PopupConfirm::Ask(bool useCloseConfirm, Action confirm, Action cancel) {
    cancelFunc = std::move(cancel);
    FitBoard();
    Open(useCloseConfirm, std::move(confirm));
}

void PopupConfirm::SetTitle(const std::string& title, bool useCloseConfirm, Action _confirmFunc,
                            Action _cancelFunc) {
    textTitle->text = title;
    // Items of an earlier question are hidden first, so that Ask fits the board to the text alone.
    if (item)
        for (RewardView* shown : ListEntries::Of<RewardView>(*item->object->Parent()))
            shown->object->SetActive(false);
    Ask(useCloseConfirm, std::move(_confirmFunc), std::move(_cancelFunc));
}

void PopupConfirm::SetTitleAndDesc(const std::string& title, const std::string& desc,
                                   bool useCloseConfirm, Action _confirmFunc, Action _cancelFunc,
                                   bool _reserveCloseByTeleport) {
    textDesc->text = desc;
    reserveCloseByTeleport = _reserveCloseByTeleport;
    SetTitle(title, useCloseConfirm, std::move(_confirmFunc), std::move(_cancelFunc));
    ShowPrice(false);
}

void PopupConfirm::SetTitleAndDescAndPrice(const std::string& title, const std::string& desc,
                                           const std::string& price, const Sprite* spritePriceIcon,
                                           bool useCloseConfirm, Action _confirmFunc,
                                           Action _cancelFunc) {
    textDesc->text = desc;
    textPrice->text = price;
    imagePriceIcon->sprite = spritePriceIcon;
    SetTitle(title, useCloseConfirm, std::move(_confirmFunc), std::move(_cancelFunc));
    ShowPrice(true);
}

void PopupConfirm::SetTitleItemAndDescAndPrice(const std::string& title, const std::string& desc,
                                               const VEKReward& reward, const std::string& price,
                                               const Sprite* spritePriceIcon, bool useCloseConfirm,
                                               Action _confirmFunc, Action _cancelFunc) {
    SetTitleAndDescAndPrice(title, desc, price, spritePriceIcon, useCloseConfirm,
                            std::move(_confirmFunc), std::move(_cancelFunc));
    // The call above has hidden the items and fitted the board without them, so showing the reward
    // needs a second fit, back to the full height.
    if (item) {
        item->SetReward(reward, "");
        item->object->SetActive(true);
        FitBoard();
    }
}

void PopupConfirm::ShowMoreItems(const std::vector<VEKReward>& rewards) {
    for (int i = 0; item && i < int(rewards.size()); ++i) {
        // Place 0 is passed over, so rewards[0] goes to child 1. This has to come after the title
        // is set, since SetTitle hides these entries again.
        RewardView& more = ListEntries::At<RewardView>(*item->object->Parent(), i + 1);
        more.SetReward(rewards[size_t(i)], "");
        more.object->SetActive(true);
    }
}

void PopupConfirm::SetPrice(const std::string& price, bool useCloseConfirm, Action _confirmFunc,
                            Action _cancelFunc) {
    textPrice->text = price;
    Ask(useCloseConfirm, std::move(_confirmFunc), std::move(_cancelFunc));
}

void PopupConfirm::ShowPrice(bool hasPrice) {
    if (!textPrice)
        return;
    for (Button* button : {buttonCancel.Get(), buttonConfirm.Get()})
        if (button)
            button->object->rect->SetSize({button->object->rect->Size().x, hasPrice ? 88.f : 80.f});
    // Icon and number stand in the middle together, in a row of their own.
    RectTransform& row = *textPrice->object->Parent()->rect;
    row.object->SetActive(hasPrice);
    row.SetAnchoredPosition({0, -18});
    if (textPriceTitle)
        textPriceTitle->object->rect->SetAnchoredPosition({0, hasPrice ? 18.f : 0.f});
}

void PopupConfirm::OnClickClose() {
    // Taken out first, so it runs at most once. Closing with false keeps a cancel from raising
    // eventOnConfirm, even when the popup was opened with useCloseConfirm.
    if (Action action = std::exchange(cancelFunc, {}))
        action();
    SetOff(false);
}

void PopupConfirm::SetOff(bool _useCloseConfirm) {
    ConfirmFrame::SetOff(_useCloseConfirm);
    cancelFunc = {};
    reserveCloseByTeleport = false;
}
