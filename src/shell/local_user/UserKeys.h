#pragma once

// The names of what the save keeps of the player: who writes and who reads use the same ones. Phones out there have
// saves with them, so they never change.
namespace UserKeys {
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
}
