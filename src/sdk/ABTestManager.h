#pragma once

#include <vector>

// A test of other player levels.
struct ABTest_LevelConfig {
    std::vector<int> levelExps; // experience of the levels after the level table
};

// Tests that give some players other settings than the rest.
class ABTestManager {
public:
    ABTestManager() = delete;

    template <class Test> static bool IsABTesting() { return false; }
    template <class Test> static int GetABTestGroup() { return 0; }
    // Null when the test is not set up.
    template <class Test> static const Test* GetConfig() { return nullptr; }
};
