#pragma once

// Begins or ends to listen, for effects that do so while they last:
//     const Listening listen{this, on};
//     listen(life.eventKill, &Self::OnKill);
template <class Listener>
struct Listening {
    Listener* listener;
    bool on;

    void operator()(auto& event, auto handler) const {
        if (on)
            event.Add(listener, handler);
        else
            event.Remove(listener, handler);
    }
};
