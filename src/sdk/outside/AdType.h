#pragma once

enum class AdType {
    Insert, // comes by itself between two things
    Banner,
    Video, // is asked for, and rewarded
    Native
};
