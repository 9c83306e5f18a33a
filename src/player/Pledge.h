#pragma once

#include <memory>
#include <string>

// A part of a purse that a request on its way will take when it is granted. Until then nobody else
// can spend it. Whoever pays later takes one before asking, and its handlers keep it: when they go
// without an answer, the money is free again.
//
//     auto pledge = Pledge::Take("allDia", price);
//     if (!pledge)
//         return AlertUI::Show("보석이 부족합니다.");
//     ReqInfo(...).ThenAlways([pledge](const Json& reply) { pledge->Release(); ... pays ... });
class Pledge {
public:
    // A purse has the name of its field in the player's record; "allDia" are gems of both kinds.
    // None when there is not so much to spare.
    static std::shared_ptr<Pledge> Take(const std::string& purse, int amount);
    // What can be spent now: the balance without what is promised to requests on their way.
    static int Spare(const std::string& purse);

    Pledge(const std::string& purse, int amount);
    Pledge(const Pledge&) = delete;
    ~Pledge() { Release(); }
    void Release();  // just before it is paid

private:
    const std::string purse;
    int amount;
};
