#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/widgets/SlicedProgressBar.h"

class ChapterCsvData;

// One hero in the damage meter.
class DPSItem : public Component {
    COMPONENT(DPSItem, Component, imageCharacter, imageGauge, textDPS)
    REQUIRED(imageCharacter, imageGauge, textDPS)

    Ref<Image> imageCharacter;
    Ref<SlicedProgressBar> imageGauge;
    Ref<Label> textDPS;
    std::string uniqueId;  // of the hero; empty: nobody

    void SetCharacter(const std::string& heroId);
    void SetNull();
    void SetGauge(float fillAmount, const std::string& text);
};

// The damage meter: what each hero of the party has dealt in this stage, and its share of all.
class DPSFrame : public Component {
    COMPONENT(DPSFrame, Component)

    std::vector<Ref<DPSItem>> dPSItems;
    float remainRefreshTime = 1;  // once a second of real time

    struct Row {
        float share = 0;
        std::string text;
        bool operator==(const Row&) const = default;
    };
    static std::vector<Row> GetRows(const std::array<double, 5>& damages, size_t partySize);

    void RefreshCharacters();
    void RefreshDPS();

    void OnCreated() override;
    void OnEnabled() override { RefreshDPS(); }
    void OnLateFrame() override;

private:
    void OnStartStage(const ChapterCsvData&) {
        RefreshCharacters();
        RefreshDPS();
    }
};
