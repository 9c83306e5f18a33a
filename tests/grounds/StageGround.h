#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "player/User.h"

// The game's own scene with a player's record, and handles to hurry things along.
class StageGround : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    // The record of a player just past the tutorial, before the scene has it.
    static std::shared_ptr<UserInfo> NewRecord();
    void Open(std::shared_ptr<UserInfo> record = NewRecord());  // null: nobody has logged in

    StageSystem& Stage() { return *StageSystem::instance; }
    UserInfo& Player() { return *User::instance->userInfo; }
    const ChapterCsvData& Chapter(const std::string& id) { return *ChapterCsvData::dict.at(id); }

    void Go(const std::string& chapter, int run = 1);  // there, and a moment on
    void KillMonsters(int leave = 0);
    void KillParty();
    void EndWaves();  // up to the clear

    int errorsBefore = 0;
};
