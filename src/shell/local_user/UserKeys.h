#pragma once

// The names of what is kept of the player, for all who write and read them. Phones out there have saves with them, so
// they never change.
namespace UserKeys {
// His record, LocalUser
inline constexpr char HeadUrl[] = "HeadUrl";
inline constexpr char HeadFrame[] = "HeadFrame";
inline constexpr char DisplayName[] = "DisplayName";
inline constexpr char MergeLevel[] = "MergeLevel";
inline constexpr char MergeExp[] = "MergeExp";
inline constexpr char UserCoin[] = "UserCoin";
inline constexpr char UserDiamond[] = "UserDiamond";
inline constexpr char UserStar[] = "UserStar";
inline constexpr char AvailableRoomIndex[] = "AvailableRoomIndex";
inline constexpr char FixedViewRoomIndex[] = "FixedViewRoomIndex";
inline constexpr char FinishAllArea[] = "FinishAllArea";
inline constexpr char FinishMainChapter[] = "FinishMainChapter";
inline constexpr char LoginReward[] = "LoginReward";
inline constexpr char TimeMergeScore[] = "TimeMergeScore";
inline constexpr char FreeCDChance[] = "FreeCDChance";
inline constexpr char UsedInfiniteHeart[] = "UsedInfiniteHeart";
inline constexpr char CurrentMapMusic[] = "CurrentMapMusic";
inline constexpr char PerDayUseDiamond[] = "PerDayUseDiamond";
inline constexpr char TempLastLogExpStep[] = "TempLastLogExpStep";

// His energy
inline constexpr char HeartCount[] = "HeartCount";

// When the save was last sent to the cloud, and by which build
inline constexpr char SyncDate[] = "SyncDate";
inline constexpr char AppVer[] = "AppVer";

// What he has bought with money. The device counts it, too
inline constexpr char PurchaseCount[] = "PurchaseCount";
inline constexpr char LastPurchaseTime[] = "LastPurchaseTime";
inline constexpr char LogedStartDiscount[] = "LogedStartDiscount";
inline constexpr char RemoveAD[] = "RemoveAD";

// How often he has done something, for analytics
inline constexpr char TotalFinishTask[] = "TotalFinishTask";
inline constexpr char TotalFlashSales[] = "TotalFlashSales";
inline constexpr char TotalOpenBubbles[] = "TotalOpenBubbles";
inline constexpr char TotalHotAirBalloon[] = "TotalHotAirBalloon";
inline constexpr char TotalRaceJoin[] = "TotalRaceJoin";
inline constexpr char TotalRaceReward[] = "TotalRaceReward";

// What he was asked
inline constexpr char RatedUser[] = "RatedUser";
inline constexpr char RateStar[] = "RateStar";
inline constexpr char AdsGdpr[] = "AdsGdpr";
}
