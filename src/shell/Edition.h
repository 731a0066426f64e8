#pragma once

// Some editions of the game have rules and looks of their own. Each difference is a question here, so that
// those who ask need no edition's number.
namespace Edition {
// --- Rules ---
bool HasUpgradeGift(); // for players who come from a certain version
bool InvitesToSignIn(); // at once, players who come from an old version
bool HasOneLanguage();
bool TracesLogin();
bool ReplacesRetiredItems(); // in saves, by those of other chains
bool HadSurplusChain(); // which goes from saves, and so do orders for it
bool CopiesAllButOwnChains(); // the copy camera refuses those that the player has begun, and no others
bool KeepsSavesAsFiles(); // in the cloud

// --- Looks. Places, sizes and what else a template can say are in each edition's own templates ---
bool BurstsWebs(); // with an effect, when they open
bool HidesSlotOfMissing(); // behind what an order still wants
bool MarksUnmetItems(); // in the explanation of a chain and in the collection book
bool HasLargeTipArrow();
bool HasFormerSprites(); // some things have other pictures
bool HasBrightRoomList(); // with white numbers, 4 instead of IV
bool HasOtherHome(); // a home screen with pictures, numbers and colours of its own
}
