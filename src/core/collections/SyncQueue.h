/*
 * Wraps a std::deque with a mutex so that threads can pass items along: Enqueue appends, and the
 * dequeue methods take from the front under the lock. Contains, Peek, ToArray, CopyTo and the
 * iterators take no lock themselves and count on the caller to hold SyncRoot. That mutex is
 * recursive, so its holder can still call the locking methods.
 */
#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "core/Error.h"

// First in, first out, shared between threads. Reading more than one item at a time is only safe
// while the caller holds SyncRoot.
template <class T>
class SyncQueue {
public:
    void Enqueue(T item) {
        std::lock_guard lock(lockObject);
        _queue.push_back(std::move(item));
    }
    // The check and the removal share one lock, so no other thread can take the last item in
    // between.
    T Dequeue() {
        std::lock_guard lock(lockObject);
        RequireItem();
        return Take();
    }
    // The type's default value when there is no item.
    T DequeueOrDefault() {
        std::lock_guard lock(lockObject);
        return _queue.empty() ? T() : Take();
    }
    bool Available() const { return Count() > 0; }
    int Count() const {
        std::lock_guard lock(lockObject);
        return int(_queue.size());
    }

    // Keeps the items that the predicate accepts.
    void Clear(const std::function<bool(const T&)>& exceptItemsPreficate = nullptr) {
        std::lock_guard lock(lockObject);
        // Collecting the kept items aside leaves the queue as it was if the predicate throws.
        // Without a predicate this stays empty, and the swap removes everything.
        std::deque<T> kept;
        if (exceptItemsPreficate)
            std::copy_if(_queue.begin(), _queue.end(), std::back_inserter(kept),
                         exceptItemsPreficate);
        _queue.swap(kept);
    }

    bool Contains(const T& item) const {
        return std::find(_queue.begin(), _queue.end(), item) != _queue.end();
    }
    const T& Peek() const {
        RequireItem();
        return _queue.front();
    }
    std::vector<T> ToArray() const { return {_queue.begin(), _queue.end()}; }
    void CopyTo(std::span<T> array, int index) const {
        // The negative case is tested first because the cast would turn it into a huge number.
        if (index < 0 || array.size() < size_t(index) + _queue.size())
            throw Error(ErrorKind::argument, "The array has no room for all items.");
        std::copy(_queue.begin(), _queue.end(), array.begin() + index);
    }
    void TrimExcess() { _queue.shrink_to_fit(); }
    bool IsSynchronized() const { return true; }
    std::recursive_mutex& SyncRoot() const { return lockObject; }
    auto begin() const { return _queue.begin(); }
    auto end() const { return _queue.end(); }

private:
    void RequireItem() const {
        if (_queue.empty())
            throw Error(ErrorKind::invalidOperation, "Queue empty.");
    }
    T Take() {
        T item = std::move(_queue.front());
        _queue.pop_front();
        return item;
    }

    mutable std::recursive_mutex lockObject;
    std::deque<T> _queue;
};
