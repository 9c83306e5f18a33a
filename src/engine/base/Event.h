#pragma once

#include <cstring>
#include <functional>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

// Handlers of one event, called in the order of their adding. A raise reaches exactly those that
// were there when it began, whatever they add, remove or destroy meanwhile; subscribers that are
// gone are skipped and dropped, so nobody has to unsubscribe before dying.
//
//     life.eventDie.Add(this, &StageSystem::OnDie);
//     life.eventDie.Remove(this, &StageSystem::OnDie);    harmless when it was never added
//     life.eventDie.Add(this, [this](Life& life) { ... }); ends with `this`
template <class Result, class... Args>
class HandlerList {
public:
    HandlerList() = default;
    ~HandlerList() {
        if (list && --list->users == 0)
            delete list;
    }
    // Copies of an object start without anybody listening.
    HandlerList(const HandlerList&) {}
    HandlerList& operator=(const HandlerList&) { return *this; }

    template <class T, class C>
        requires std::is_base_of_v<SceneItem, T>
    void Add(T* subscriber, Result (C::*method)(Args...)) {
        Writable().push_back(Handler::template Of<C>(static_cast<C*>(subscriber), method));
    }
    void Add(SceneItem* owner, std::function<Result(Args...)> action) {
        Handler handler;
        handler.owner = owner;
        handler.action = std::move(action);
        Writable().push_back(std::move(handler));
    }
    // For whoever lives as long as the program.
    void Add(Result (*function)(Args...)) {
        Handler handler;
        handler.function = function;
        Writable().push_back(std::move(handler));
    }

    template <class T, class C>
        requires std::is_base_of_v<SceneItem, T>
    void Remove(T* subscriber, Result (C::*method)(Args...)) {
        RemoveEqual(Handler::template Of<C>(static_cast<C*>(subscriber), method));
    }
    void Remove(Result (*function)(Args...)) {
        Handler handler;
        handler.function = function;
        RemoveEqual(handler);
    }
    // Everything that this subscriber added.
    void RemoveAll(SceneItem* subscriber) {
        if (list)
            std::erase_if(Writable(),
                          [&](const Handler& h) { return h.owner.Get() == subscriber; });
    }
    void Clear() {
        if (list)
            Writable().clear();
    }
    template <class T, class C>
        requires std::is_base_of_v<SceneItem, T>
    bool Has(T* subscriber, Result (C::*method)(Args...)) const {
        Handler wanted = Handler::template Of<C>(static_cast<C*>(subscriber), method);
        if (list)
            for (const Handler& handler : list->handlers)
                if (handler.Same(wanted))
                    return true;
        return false;
    }
    bool Empty() const {
        if (list)
            for (const Handler& handler : list->handlers)
                if (!handler.Dead())
                    return false;
        return true;
    }

protected:
    struct Handler {
        using Call = Result (*)(SceneItem*, const void* method, Args...);
        Ref<SceneItem> owner;
        Call call = nullptr;
        alignas(void*) char method[sizeof(void*) * 2] = {};
        Result (*function)(Args...) = nullptr;
        std::function<Result(Args...)> action;

        template <class C>
        static Handler Of(C* subscriber, Result (C::*method)(Args...)) {
            static_assert(sizeof method <= sizeof Handler::method);
            Handler handler;
            handler.owner = subscriber;
            std::memcpy(handler.method, &method, sizeof method);
            handler.call = [](SceneItem* item, const void* bytes, Args... args) -> Result {
                Result (C::*m)(Args...);
                std::memcpy(&m, bytes, sizeof m);
                return (static_cast<C*>(item)->*m)(std::forward<Args>(args)...);
            };
            return handler;
        }
        bool Same(const Handler& o) const {
            return call == o.call && function == o.function && !action && !o.action &&
                   owner.Get() == o.owner.Get() && !std::memcmp(method, o.method, sizeof method);
        }
        bool Dead() const { return !function && !owner.Get(); }
    };
    struct List {
        std::vector<Handler> handlers;
        int users = 1;
    };
    List* list = nullptr;

    // The list as it may be changed now: a raise that is still running keeps the old one.
    std::vector<Handler>& Writable() {
        if (!list) {
            list = new List;
        } else if (list->users > 1) {
            --list->users;
            list = new List{list->handlers, 1};
        }
        if (list->handlers.size() >= 8 && list->handlers.size() == list->handlers.capacity())
            std::erase_if(list->handlers, [](const Handler& h) { return h.Dead(); });
        return list->handlers;
    }

    void RemoveEqual(const Handler& wanted) {
        if (!list)
            return;
        for (size_t i = 0; i < list->handlers.size(); ++i)
            if (list->handlers[i].Same(wanted)) {
                auto& handlers = Writable();
                for (size_t k = 0; k < handlers.size(); ++k)
                    if (handlers[k].Same(wanted)) {
                        handlers.erase(handlers.begin() + k);
                        return;
                    }
                return;
            }
    }

    // Keeps the list of a raise alive until it ends, also when a handler throws.
    struct Raise {
        List* list;
        explicit Raise(List* list) : list(list) { ++list->users; }
        ~Raise() {
            if (--list->users == 0)
                delete list;
        }
    };

    template <class Use>
    void ForEach(Use&& use, Args... args) const {
        if (!list || list->handlers.empty())
            return;
        Raise raise(list);
        for (size_t i = 0, count = raise.list->handlers.size(); i < count; ++i) {
            const Handler& handler = raise.list->handlers[i];
            if (handler.function)
                use([&] { return handler.function(args...); });
            else if (SceneItem* owner = handler.owner.Get()) {
                if (handler.call)
                    use([&] { return handler.call(owner, handler.method, args...); });
                else
                    use([&] { return handler.action(args...); });
            }
        }
    }
};

template <class... Args>
class Event : public HandlerList<void, Args...> {
public:
    void operator()(Args... args) const {
        this->ForEach([](auto&& call) { call(); }, args...);
    }
};

// An event whose handlers answer; the last answer counts.
template <class Result, class... Args>
class Hook : public HandlerList<Result, Args...> {
public:
    Result operator()(Result withoutHandlers, Args... args) const {
        Result result = withoutHandlers;
        this->ForEach([&](auto&& call) { result = call(); }, args...);
        return result;
    }

    // Asks only until one answer is enough; the rest hear nothing of it.
    template <class Test>
    Result AskUntil(Test&& enough, Result withoutHandlers, Args... args) const {
        Result result = withoutHandlers;
        this->ForEach(
            [&](auto&& call) {
                if (!enough(result))
                    result = call();
            },
            args...);
        return result;
    }
};
