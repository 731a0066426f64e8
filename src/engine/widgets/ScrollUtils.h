#pragma once

class ScrollView;

class ScrollUtils {
public:
    ScrollUtils() = delete;

    // Where a view must stand, from 0 to 1, for an item of its row or column to come to the beginning of the
    // window, or `pixelOffset` further; as near as the ends allow. All items are as large as the first.
    // `inverse` counts from the far end, as columns do, whose first item is at 1.
    static float GetScrollViewNormalizedPosition(
        const ScrollView& view, int currentIndex, bool inverse, float pixelOffset = 0);
};
