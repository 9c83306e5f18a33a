#pragma once

#include <cstddef>
#include <vector>

constexpr int SampleRate = 44100;

// What is being made: two channels of samples, as long as they need to be.
struct Sound {
    std::vector<float> left, right;

    size_t Size() const { return left.size(); }
    double Seconds() const { return double(Size()) / SampleRate; }
    void Grow(size_t size) {
        if (size > Size()) {
            left.resize(size);
            right.resize(size);
        }
    }
    void Add(const Sound& other, float volume = 1) {
        Grow(other.Size());
        for (size_t i = 0; i < other.Size(); i++) {
            left[i] += other.left[i] * volume;
            right[i] += other.right[i] * volume;
        }
    }
    void Scale(float volume) {
        for (std::vector<float>* side : {&left, &right})
            for (float& sample : *side)
                sample *= volume;
    }
    // What rings on behind this length is heard at the beginning of the next round.
    void Fold(size_t size) {
        for (std::vector<float>* side : {&left, &right}) {
            for (size_t i = size; i < side->size(); i++)
                (*side)[i % size] += (*side)[i];
            side->resize(size);
        }
    }
};
