#pragma once

// What several files keep under the same name, in the save or on the device.
namespace AppKeys {
inline constexpr char BundleServerType[] = "BundleServerType";
inline constexpr char OpenHighQuality[] = "OpenHighQuality";
inline constexpr char UserAB[] = "UserAB";
inline constexpr char RegDay[] = "RegDay";
inline constexpr char UserLanguage[] = "UserLanguage";
}
