#pragma once

#include <map>
#include <set>

#include "engine/ui/ScrollRect.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/Glance.h"
#include "ui/items/EquipmentGrid.h"

class PopupAlchemize;

// Melts equipment that nobody wears into ingots and breakthrough stones. Pieces are marked one by
// one or by their ranks; hiding the panel forgets the marks.
class AlchemistInfoPanel : public Component {
    COMPONENT(AlchemistInfoPanel, Component, textGold, textExtraction, buttonStart, buttonSelectFD,
              buttonSelectCB, buttonSelectA, buttonBack, buttonAutoSellOption, baseItem,
              popupAlchemize, animator, scrollRect, PopupAutoSell, objectHint, objectEmpty)
    REQUIRED(textGold, textExtraction, buttonStart, baseItem, scrollRect)
    static constexpr size_t minItemChunk = 33, itemChunk = 11;

    Ref<Label> textGold, textExtraction;  // each has its icon as a child
    Ref<SceneObject> objectHint;          // in their place while nothing is marked
    Ref<SceneObject> objectEmpty;         // over the grid while there is nothing to mark
    Ref<Button> buttonStart, buttonSelectFD, buttonSelectCB, buttonSelectA, buttonBack,
        buttonAutoSellOption;
    Ref<Item> baseItem;
    Ref<PopupAlchemize> popupAlchemize;
    Ref<Animator> animator;
    Ref<ScrollRect> scrollRect;
    Ref<BaseFrame> PopupAutoSell;

    Event<> eventCompleteAlchemize;
    EquipmentGrid grid;
    std::set<int> selectedMyIdxs;  // places in the bag
    int64_t totalGold = 0;         // ingots
    int totalExtraction = 0;

    void Open();  // the frame that it lies in
    void RefreshInfo();
    void OnSelectItem(Item& item);
    void OnClickSelectFD() { SelectRanks(0, 1); }
    void OnClickSelectCB() { SelectRanks(2, 3); }
    void OnClickSelectA() { SelectRanks(4, 7); }
    void OnClickStart();
    void SetButtonInteractable(bool value);

    // --- Choosing from another list, while the flag "On" of its animator is set. The game has no
    // such layout, and what is chosen so is only listed, never melted.
    std::vector<Ref<Item>> targetItems;
    Ref<Item> currentPopupItem;  // the stack whose number is being asked for
    bool IsSelecting() const;
    void OnCompleteAlchemize(int count);
    void ResetTargetItems() { targetItems.clear(); }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { ResetTargetItems(); }
    void OnLateFrame() override;

    // --- no caller in the game yet
    void OnSelectItemForAlchemist(Item& item);
    static void AddRewardCraft(std::map<std::string, int>& rewards, const std::string& id,
                               int count) {
        rewards[id] += count;
    }

private:
    // Marks all pieces of these ranks, or unmarks them when all are marked.
    void SelectRanks(int lowest, int highest);
    std::vector<Item*> MarkedCells() const;
    Item* Fill();  // answers the piece to scroll to, if there is one
    void FillAnew();
    void ShowTotals();
    void Melt(Item& cell);
    void AfterMelting();

    std::set<int> newSelectedMyIdxs;  // just marked by a button: the list scrolls to the first
    bool melting = false;
    bool bagChanged = false;  // the fight goes on meanwhile
    Tween scrolling;          // to the first mark
    float listPlace = 0;
    Glance moved;  // the list ran to the first mark, or its pieces changed their cells
};
