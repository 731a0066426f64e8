#pragma once

// A share of loudness that moves to another one in real time.
class Fader {
public:
    explicit Fader(float value)
        : value(value)
        , goal(value)
    {
    }

    void Set(float newValue) { value = goal = newValue; }
    void MoveTo(float newGoal, float secondsFromNothingToAll);
    bool Update(); // once a frame; whether it moved
    float Value() const { return value; }
    bool IsMoving() const { return value != goal; }

private:
    float value, goal;
    float seconds = 0;
    double lastUpdate = 0;
};
