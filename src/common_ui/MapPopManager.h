#pragma once

// Pop-ups that wait for a quiet moment on the home screen.
class MapPopManager {
public:
    MapPopManager() = delete;

    static void AddPopInMapState() { } // the usual ones
    static void CheckPopWindow() { } // looks which are due
    static bool NeedPopWindow() { return false; } // shows the next one, if there is one
};
