#pragma once

#include <array>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class AttributeContainer;

// Steers the party's leader by pad or keys, keeps the others in formation behind, and notices when
// nobody has touched the game for a while.
class InputSystem : public Component {
    COMPONENT(InputSystem, Component, touchObject, moveRotationMod, ignoreTabNeedChapterNum,
              stopMoving)

    Ref<SceneObject> touchObject;  // the marker where the player touches
    float moveRotationMod = 25;    // degrees between the keys and the tilted ground
    bool ignoreTabNeedChapterNum = false;
    static inline Ref<InputSystem> instance;
    float elaspsedTimeFromTouch = 0;
    static inline std::array<bool, 4> moveKeyDowns{};  // left, right, up, down
    bool stopMoving = false;
    Vec3 moveDirection;

    void SetPadMovement(float x, float y) { moveDirection = {x, moveDirection.y, y}; }
    void SetTouch(Vec3 position);
    void RollParty();  // everybody who can: the first one ahead, the others with the leader

    void OnCreated() override;
    void OnFrame() override;

    // The virtual pad and the screen around it, as far as they matter here.
    static inline bool hasPad = false;
    static inline bool isPadDown = false;
    static inline Event<> eventTouch;  // a drag that is going on ends
    // In every frame, once the player has been away for the minutes of the remote configuration.
    static inline Event<> eventInactive;

private:
    void CountInactivity();
    void ReadKeys();
    void UseTestKeys();
    void SteerLeader(AttributeContainer& leader);
    void FollowLeader(AttributeContainer& leader);
    void StopFollowers(AttributeContainer& leader);

    Vec3 prevMoveDirection;
    bool prevPadDown = false;
};
