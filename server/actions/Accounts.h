#pragma once

#include "server/actions/Call.h"

// The life of an account, from its making to its removal.
namespace server::accounts {

// Saved, with its first hero and the welcome mail.
Player Create(Context& context);
void Remove(Context& context, int userIdx);
// When an account goes whose player has asked for that, and how many days later at most.
Time EndOfGrace(const Player& player, Time asked);
int DaysOfGrace(const Player& player);

// The record as the game reads it, without the token.
Json UserInfo(const Context& context, const Player& player);

// The player has been heard from; a gap since the last time counts as rest. Answers whether the
// clock has been put back, which moves the times of what runs.
bool NoteRequest(Player& player, Time now);
// Whatever still lies ahead has been stamped by a clock that was wrong.
void PullBackStamps(Player& player, Time now);

void TakeLanguage(Player& player, const Json& body);
void TakeConsents(Player& player, const Json& body);

// Mails the operator's gifts that the player has not had.
void DeliverGifts(Context& context, Player& player);
// Warns of a gift that has been changed: who has had it gets no other under its id.
void WatchGifts(const Context& context);
// Lets the first-purchase bonus of the gem packs start anew if the operator has said so since.
bool RenewGemBonus(Context& context, Player& player);

}  // namespace server::accounts
