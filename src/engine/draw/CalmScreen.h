#pragma once

struct Touch;

// Spares the phone's battery: while only decoration moves and nobody has touched the screen for some time, every
// second picture is enough. The game itself goes on at its full rate.
class CalmScreen {
public:
    CalmScreen();
    ~CalmScreen();
    CalmScreen(const CalmScreen&) = delete;

    // The game's say, asked when it matters. Without it, there are always all pictures.
    static inline bool (*OnlyDecorationMoves)() = nullptr;

    // Asked once a frame.
    bool LeavesOutPicture();

private:
    void OnTouchStart(const Touch& touch);
    void OnTouchUp(const Touch& touch);

    int fingers = 0; // on the screen
    double lastTouch;
    bool hasLeftOut = false; // the last one
};
