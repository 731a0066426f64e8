#pragma once

#include <string_view>

// The names of the messages on the MessageCenter.
namespace MessageName {
inline constexpr std::string_view ON_STEPS_CHANGE = "ON_STEPS_CHANGE"; // not sent
inline constexpr std::string_view ON_HEART_CHANGE = "ON_HEART_CHANGE"; // energy
// The purse; with a number that nobody reads.
inline constexpr std::string_view ON_DIAMOND_USE = "ON_DIAMOND_USE";
inline constexpr std::string_view ON_DIAMOND_ADD = "ON_DIAMOND_ADD";
inline constexpr std::string_view ON_COIN_USE = "ON_COIN_USE";
inline constexpr std::string_view ON_COIN_ADD = "ON_COIN_ADD";
inline constexpr std::string_view ON_STAR_USE = "ON_STAR_USE";
inline constexpr std::string_view ON_STAR_ADD = "ON_STAR_ADD";
inline constexpr std::string_view ON_INSTALLDATA_GET = "ON_INSTALLDATA_GET"; // not sent
inline constexpr std::string_view ON_LANGUAGE_CHANGE = "ON_LANGUAGE_CHANGE";
inline constexpr std::string_view ON_NAME_CHANGE = "ON_NAME_CHANGE"; // not sent
inline constexpr std::string_view ON_EXP_CHANGE = "ON_EXP_CHANGE";
inline constexpr std::string_view ON_LEVEL_CHANGE = "ON_LEVEL_CHANGE"; // once for each level gained
inline constexpr std::string_view ON_INFINITEREWARD_CHANGE = "ON_INFINITEREWARD_CHANGE";
inline constexpr std::string_view ON_FINISH_TASK = "ON_FINISH_TASK"; // an order has all that it wants
// The shelf of flash sales is filled anew.
inline constexpr std::string_view ON_FLASHSALE_REFRESH = "ON_FLASHSALE_REFRESH";
inline constexpr std::string_view ON_SUBGAMEBOARD_REFRESH = "ON_SUBGAMEBOARD_REFRESH";
inline constexpr std::string_view ON_SHOP_REFRESH = "ON_SHOP_REFRESH";
inline constexpr std::string_view ON_BATTLEPASS_TIMEUP = "ON_BATTLEPASS_TIMEUP";
inline constexpr std::string_view ON_DISCOUNT_CHANGE = "ON_DISCOUNT_CHANGE"; // the discount is over
inline constexpr std::string_view ON_GAME_PAUSE = "ON_GAME_PAUSE"; // another program is in front
inline constexpr std::string_view ON_GAME_RESUME = "ON_GAME_RESUME";
}
