/*
 * Sets up a banner's button from a record: the days left decide whether a copy is kept in
 * pickUpInfo, and that copy decides what is seen.
 */
#include "ui/summon/SummonTabButton.h"

#include "battle/units/CharacterIconSystem.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/summon/SummonRules.h"

REGISTER_COMPONENT(SummonTabButton)

void SummonTabButton::SetPickupInfo(const PickUpInfo* record, bool isNullVisible) {
    int days = record ? PickUpDaysLeft(*record, User::ServerNow()) : 0;
    pickUpInfo = days >= 1 ? std::optional(*record) : std::nullopt;
    object->SetActive(pickUpInfo || isNullVisible);
    textRemainTime->object->SetActive(pickUpInfo.has_value());
    textRemainTime->text =
        Format(LC("{0}일 남음"), "<color=#00ff00>" + ToStringLC(days, "N0") + "</color>");

    // Without a banner the ids come from a default PickUpInfo. An empty first id hides its
    // picture, an empty second one shows "Mystery".
    PickUpInfo heroes = pickUpInfo.value_or(PickUpInfo());
    imageIllust1->object->SetActive(!heroes.uniqueId1.empty());
    if (!heroes.uniqueId1.empty())
        imageIllust1->sprite = CharacterIconSystem::GetIllust(heroes.uniqueId1);
    imageIllust2->sprite =
        CharacterIconSystem::GetIllust(heroes.uniqueId2.empty() ? "Mystery" : heroes.uniqueId2);
}
