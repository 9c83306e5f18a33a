/*
 * Stores items in a vector used as a ring, with head at the oldest item, tail at the next slot to
 * write and size telling how many slots count. Put writes at the tail; Get copies from the head
 * and then drops what it copied, under one lock. Peeks, iterators and copies turn a position
 * counted from the oldest item into a slot through At. The mutex is recursive because locked
 * methods call one another.
 */
#pragma once

#include <algorithm>
#include <mutex>
#include <span>
#include <vector>

#include "core/Error.h"

// A circular buffer of fixed capacity, shared between threads: items go in at the tail and come
// out at the head. Reading more than one call's worth is only safe while holding SyncRoot.
template <class T>
class SyncRingBuffer {
public:
    explicit SyncRingBuffer(int capacity, bool allowOverflow = true)
        : AllowOverflow(allowOverflow), capacity(capacity) {
        // Checked before the resize, where a negative number would turn into a huge size.
        if (capacity < 0)
            throw Error(ErrorKind::argument, "capacity error");
        buffer.resize(size_t(capacity));
    }

    // A full buffer drops its oldest items for new ones instead of refusing them.
    bool AllowOverflow;

    int Capacity() const {
        std::lock_guard lock(lockObject);
        return capacity;
    }
    void SetCapacity(int value) {
        std::lock_guard lock(lockObject);
        if (value == capacity)
            return;
        // Also turns away negative values, as size is at least 0.
        if (value < size)
            throw Error(ErrorKind::outOfRange, "capacity too small");
        // Unrolls the ring so that the oldest item lands in slot 0. With capacity 4, head 3 and
        // size 2, the items in slots 3 and 0 move to 0 and 1, and tail becomes 2. If the new
        // capacity is exactly filled, tail wraps to 0.
        std::vector<T> items = ToArray();
        items.resize(size_t(value));
        buffer = std::move(items);
        capacity = value;
        head = 0;
        tail = size == value ? 0 : size;
    }
    int Size() const {
        std::lock_guard lock(lockObject);
        return size;
    }
    int Count() const { return Size(); }
    bool IsReadOnly() const { return false; }

    // The slots keep their old contents until they are overwritten.
    void Clear() {
        std::lock_guard lock(lockObject);
        size = head = tail = 0;
    }

    void Put(T item) { Put(std::span<const T>(&item, 1)); }
    void Add(T item) { Put(std::move(item)); }
    // Returns the number of items given, even when some were overwritten. Of more items than the
    // capacity, only the last ones stay.
    int Put(std::span<const T> src) {
        std::lock_guard lock(lockObject);
        int count = int(src.size());
        // Refuses the whole batch before the first write, so the buffer stays unchanged.
        if (count > capacity - size && !AllowOverflow)
            throw Error(ErrorKind::invalidOperation, "buffer overflow");
        if (count > 0 && capacity == 0)
            throw Error::OutOfRange("index");
        for (const T& item : src) {
            buffer[size_t(tail)] = item;
            tail = After(tail);
        }
        size += count;
        // The tail has run over the oldest items, so the oldest one left sits where the tail
        // stopped. With capacity 4, head 0 and size 3, two new items fill slots 3 and 0; size 5 is
        // cut to 4 and head moves to 1.
        if (size > capacity) {
            size = capacity;
            head = tail;
        }
        return count;
    }
    int Put(const std::vector<T>& src, int offset, int count) {
        return Put(std::span(src).subspan(size_t(offset), size_t(count)));
    }

    void Skip(int count) {
        std::lock_guard lock(lockObject);
        for (int i = std::min(count, size); i > 0; i--)
            Drop();
    }

    T Get() {
        std::lock_guard lock(lockObject);
        // Throws on an empty buffer, so Drop is not reached then.
        T item = PeekHead();
        Drop();
        return item;
    }
    // Always as long as asked for; missing items keep the default value.
    std::vector<T> Get(int count) {
        std::vector<T> items(static_cast<size_t>(count));
        Get(std::span(items));
        return items;
    }
    int Get(std::span<T> dst) {
        std::lock_guard lock(lockObject);
        int taken = PeekHead(dst);
        Skip(taken);
        return taken;
    }
    int Get(std::vector<T>& dst, int offset, int count) { return Get(Window(dst, offset, count)); }

    T PeekHead() const {
        std::lock_guard lock(lockObject);
        RequireItem();
        return buffer[size_t(head)];
    }
    std::vector<T> PeekHead(int count) const {
        std::vector<T> items(static_cast<size_t>(count));
        PeekHead(std::span(items));
        return items;
    }
    int PeekHead(std::span<T> dst) const {
        std::lock_guard lock(lockObject);
        int count = std::min(int(dst.size()), size);
        for (int i = 0; i < count; i++)
            dst[size_t(i)] = At(i);
        return count;
    }
    int PeekHead(std::vector<T>& dst, int offset, int count) const {
        return PeekHead(Window(dst, offset, count));
    }

    T PeekTail() const {
        std::lock_guard lock(lockObject);
        RequireItem();
        return At(size - 1);
    }
    std::vector<T> PeekTail(int count) const {
        std::vector<T> items(static_cast<size_t>(count));
        PeekTail(std::span(items));
        return items;
    }
    // The newest item goes to the last place, so a short buffer leaves the first places alone.
    int PeekTail(std::span<T> dst) const {
        std::lock_guard lock(lockObject);
        // With 5 places and 3 items, places 4, 3 and 2 are filled from the newest item back, while
        // 0 and 1 stay as they were.
        int count = std::min(int(dst.size()), size);
        for (int i = 1; i <= count; i++)
            dst[dst.size() - size_t(i)] = At(size - i);
        return count;
    }
    int PeekTail(std::vector<T>& dst, int offset, int count) const {
        return PeekTail(Window(dst, offset, count));
    }

    bool StartWith(const std::vector<T>& starts) const {
        std::vector<T> items(starts.size());
        // A buffer with fewer items than asked for gives a lower count and so false; an empty list
        // matches any buffer.
        return PeekHead(std::span(items)) == int(starts.size()) && items == starts;
    }
    bool EndsWith(const std::vector<T>& ends) const {
        std::vector<T> items(ends.size());
        return PeekTail(std::span(items)) == int(ends.size()) && items == ends;
    }

    // Drops the oldest item, whatever is asked.
    bool Remove(const T& item) {
        std::lock_guard lock(lockObject);
        if (size == 0)
            return false;
        Drop();
        return true;
    }

    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    void CopyTo(std::vector<T>& array, int arrayIndex = 0) const {
        CopyTo(0, array, arrayIndex, size);
    }
    void CopyTo(int index, std::vector<T>& array, int arrayIndex, int count) const {
        if (count > size)
            throw Error(ErrorKind::outOfRange, "count too large");
        for (int i = 0; i < count; i++)
            array.at(size_t(arrayIndex + i)) = At(i);
    }
    std::vector<T> ToArray() const { return {begin(), end()}; }
    // The raw slots in storage order, not from oldest to newest.
    const std::vector<T>& GetBuffer() const { return buffer; }
    bool IsSynchronized() const { return true; }
    std::recursive_mutex& SyncRoot() const { return lockObject; }

    // Holds a position counted from the oldest item, not a slot, and looks the item up at each
    // dereference. Dropping the head therefore shifts it to a newer item, and an end taken earlier
    // no longer fits the size.
    class iterator {
    public:
        using value_type = T;
        using difference_type = ptrdiff_t;
        using pointer = const T*;
        using reference = const T&;
        using iterator_category = std::forward_iterator_tag;

        iterator() = default;
        iterator(const SyncRingBuffer* owner, int index) : owner(owner), index(index) {}
        const T& operator*() const { return owner->At(index); }
        iterator& operator++() {
            index++;
            return *this;
        }
        iterator operator++(int) { return {owner, index++}; }
        bool operator==(const iterator&) const = default;

    private:
        const SyncRingBuffer* owner = nullptr;
        int index = 0;
    };
    iterator begin() const { return {this, 0}; }
    iterator end() const { return {this, size}; }

private:
    int After(int slot) const { return slot + 1 == capacity ? 0 : slot + 1; }
    // Needs an index below size, which also rules out a modulo by 0. With capacity 4 and head 3,
    // index 2 is slot 1.
    const T& At(int index) const { return buffer[(size_t(head) + size_t(index)) % buffer.size()]; }
    // The caller makes sure that there is an item to drop.
    void Drop() {
        head = After(head);
        size--;
    }
    void RequireItem() const {
        if (size == 0)
            throw Error(ErrorKind::invalidOperation, "buffer empty");
    }
    // The range must lie inside the vector; subspan has that as its precondition.
    static std::span<T> Window(std::vector<T>& dst, int offset, int count) {
        return std::span(dst).subspan(size_t(offset), size_t(count));
    }

    mutable std::recursive_mutex lockObject;
    int capacity;
    // From 0 to capacity. Head equals tail both when the buffer is empty and when it is full, and
    // only this number tells the two apart.
    int size = 0;
    int head = 0;  // the oldest item
    int tail = 0;  // the slot of the next put
    std::vector<T> buffer;
};
