#pragma once

// What several files keep under the same name, in the save, on the device or in both.
namespace AppKeys {
inline constexpr char RegDay[] = "RegDay"; // the time of the first start
inline constexpr char UserAB[] = "UserAB"; // the player's half of the A/B tests
inline constexpr char UserLanguage[] = "UserLanguage";
inline constexpr char OpenHighQuality[] = "OpenHighQuality";
inline constexpr char BundleServerType[] = "BundleServerType";
}
