/*
 * Free functions that change a caller's vector in place, or hand back what they took out of it.
 * Adding, popping, shifting and resizing go straight to ListExtensions, while removal by index or
 * range does its own work on the vector here.
 */
#pragma once

#include "core/collections/ListExtensions.h"

// The library's operations on an array in a caller's variable.
namespace vn {

template <class T>
void arrayPush(std::vector<T>& arr, std::type_identity_t<T> value) {
    ListExtensions::Push(arr, std::move(value));
}
template <class T>
T arrayPop(std::vector<T>& arr) {
    return ListExtensions::Pop(arr);
}
template <class T>
void arrayPrepend(std::vector<T>& arr, std::type_identity_t<T> value) {
    ListExtensions::Unshift(arr, std::move(value));
}
template <class T>
void arrayUnshift(std::vector<T>& arr, std::type_identity_t<T> value) {
    ListExtensions::Unshift(arr, std::move(value));
}
template <class T>
T arrayShift(std::vector<T>& arr) {
    return ListExtensions::Shift(arr);
}

template <class T>
void arrayRemoveAt(std::vector<T>& arr, int index) {
    // A negative index is refused here, not counted from the end.
    if (index < 0 || index >= int(arr.size()))
        throw Error::OutOfRange("index");
    arr.erase(arr.begin() + index);
}

// Removes up to `count` items from the start on; fewer when the array ends before.
template <class T>
void arrayRemoveRange(std::vector<T>& arr, int startIndex, int count = INT_MAX) {
    ListExtensions::RequireCount(count);
    if (arr.empty())
        throw Error::OutOfRange("startIndex");
    // With five items a start of -2 becomes 3, so at most two items go.
    int start = ListExtensions::GetCanonicalIndex(int(arr.size()), startIndex);
    int removed = std::min(count, int(arr.size()) - start);
    arr.erase(arr.begin() + start, arr.begin() + start + removed);
}

template <class T>
std::vector<T> arraySplice(std::vector<T>& arr, int index, int count) {
    // Copied before the removal; both calls resolve the index alike, so the items returned are the
    // ones that go. A count past the end takes what is there, and an empty array fails in the
    // removal.
    std::vector<T> removed = ListExtensions::SubRange(arr, index, count);
    arrayRemoveRange(arr, index, count);
    return removed;
}

template <class T>
void arrayResize(std::vector<T>& array, int newSize, std::type_identity_t<T> defaultElement = {}) {
    ListExtensions::Resize(array, newSize, std::move(defaultElement));
}

template <class T>
void swap(T& lhs, T& rhs) {
    std::swap(lhs, rhs);
}

template <class T>
T shallowCopy(const T& obj) {
    return obj;
}

}  // namespace vn
