#pragma once

#include "grounds/InterfaceGround.h"

class StageSystem;
class User;

// The whole game scene, played on from a player's record. Paths count from MasterCanvas.
class GameGround : public InterfaceGround {
protected:
    GameGround();
    ~GameGround() override;

    void Open(const char* record = "tutorial-done");
    bool IsOpen(const std::string& path) { return At(path).ActiveInHierarchy(); }
    std::string TextAt(const std::string& path);
    // What the toast says; empty while there is none.
    static std::string Toast();
    static StageSystem& Stage();
    static User& Player();
};
