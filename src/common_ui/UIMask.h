#pragma once

// The dim picture behind pop-ups.
class UIMask {
public:
    UIMask() = delete;

    static inline bool m_needShow = false;

    static void Update() { } // every frame
};
