// What a saved game holds. Each record comes as a pair: copy 0 is the live state, copy 1 the state at the
// last save.
#pragma once

#include "vantic/types.h"

// Eight single bytes, so the key has no padding and no alignment of its own.
struct GameLocationKey {
    u8 view, roomState, area, stage, warp, variant;
    u8 reserved[2];
};
static_assert(sizeof(GameLocationKey) == 8);

// Four bytes and four s16 make 12, without padding. McSaveState holds 32 of them, 384 bytes.
struct AreaSavedEnemyPose {
    u8 pitch, yaw, roll;
    s8 resumeState;
    s16 x, y, z;
    u16 placeKey;
};
static_assert(sizeof(AreaSavedEnemyPose) == 12);

struct InventoryItemRow {
    u8 itemId;
    s8 attachSlot;
    u16 qty;
};

struct InventoryItemRange {
    u8 firstRow, rowCount, tableId, field_3;
};

struct EquipmentWeaponLoad {
    u8 primaryItemId, primaryQty, secondaryItemId, secondaryQty;
    s32 field_4;
};

// The layout is fixed: the checks below hold its size and three offsets, so a field can't be
// added, removed or resized without moving what follows. The fields up to headerChecksumComplement
// are repeated in McSavePreview and must change together with it.
struct McSaveState {
    s16 saveChecksum;
    s16 saveChecksumComplement;
    GameLocationKey location; // where she shall be; what is loaded: GameSession::location
    u16 playTime; // minutes
    s8 clearCount;
    s8 gameMode;
    u8 visitFlags;
    s8 saveNumber;
    u8 savePoint;
    s8 companionType;
    s32 playerExp;
    s32 playerBp;
    // This pair ends the first 32 bytes, the part that McSavePreview names field by field.
    u16 headerChecksum;
    u16 headerChecksumComplement;
    u8 reserved_32;
    s8 vibration; // non-zero switches vibration off
    s8 characterId;
    s8 demoScene;
    u8 reserved_36;
    u8 moveMode; // 0 walk, 1 run
    u8 hpBonus;
    u8 mpBonus;
    // Starts at byte 40 and takes 384, which puts buttonLayout at 424, as checked below.
    AreaSavedEnemyPose enemyPoses[32];
    s8 buttonLayout; // 0 A, 1 B, 2 C
    s8 soundMode;    // 1 mono
    s8 musicVolume;
    s8 cursorMode;
    // 256 rows of 4 bytes. With the 28 bytes that follow them they lead from byte 428 to
    // weaponItems at 1480.
    InventoryItemRow itemRows[256];
    s32 collectedBits[4];
    InventoryItemRange carriedItems;
    u8 actorTurnsFrozen; // nothing sets these two here, nor cheatMode
    u8 actorsFrozen;
    s8 cheatMode;
    s8 interlace;
    u8 reserved_1476;
    s8 sceneEvent;
    u8 reserved_1478;
    s8 companionVariant;
    EquipmentWeaponLoad weaponItems[32];
    s16 companionHp;
    s16 companionHpMax;
    u16 battlesWon;
    u16 battlesEscaped;
    // 96 words of 32 bits give room for 3072 bits; collectedBits has room for 128.
    s32 itemSeenBits[96];
    u8 attachLevels[18];
    // 18 bytes and 19 s16 make 56 together, so the s32 fields after them stay aligned without
    // padding.
    s16 attachUseCounts[19];
    s32 weaponUseCounts[32];
    s8 itemLevelBonus[32];
    u8 reserved_2344;
    s8 field_929;
    s8 replayRank;
    u8 saveCount;
    s32 maxExp;
    s32 maxBp;
    s32 shopTiers;
    u32 shopStock;
    u16 titleChecksum;
    u16 titleChecksumComplement;
    u16 bufferChecksum;
    u16 bufferChecksumComplement;
};
// Not a multiple of 128: 18 sectors are 2304 bytes and 19 are 2432. A card transfer of exactly
// this size would be refused, so it has to be rounded up.
static_assert(sizeof(McSaveState) == 2372);
static_assert(__builtin_offsetof(McSaveState, buttonLayout) == 424);
static_assert(__builtin_offsetof(McSaveState, weaponItems) == 1480);
static_assert(__builtin_offsetof(McSaveState, shopTiers) == 2356);

/// What the dialogs read of a save to list it: the first 128 bytes.
struct McSavePreview {
    s16 saveChecksum;
    s16 saveChecksumComplement;
    GameLocationKey location;
    u16 playTime;
    s8 clearCount;
    s8 gameMode;
    u8 visitFlags;
    s8 saveNumber;
    u8 savePoint;
    s8 companionType;
    s32 playerExp;
    s32 playerBp;
    u16 headerChecksum;
    u16 headerChecksumComplement;
    // The bytes of McSaveState from 32 to 127, which fill the preview up to a whole sector.
    u8 remainingBytes[96];
};
// Equal to the smallest transfer that MemCardReadData() accepts, so one sector gives one preview.
static_assert(sizeof(McSavePreview) == 128);

// Both views start at byte 0, so the preview's named fields lie on the same fields of the state.
// The union is as large as the state.
union McSaveData {
    McSaveState state;
    McSavePreview preview;
};

struct PlayerPosition {
    s16 x, y, z, yaw;
};

// The live fields and the reserved bytes fill the first 64 bytes, and saveBackup is the other 64.
struct PlayerStatus {
    u16 checksum;
    u16 checksumComplement;
    u32 coordMtxRef;
    s32 exp;
    s32 bp;
    PlayerPosition pos;
    s16 hp, hpMax, mp, mpMax;
    u8 field_20;
    u8 weapon;
    u8 weaponSlotItem;
    u8 armor;
    u8 interactionPressed;
    u8 statusFlags;
    u8 resourceVariant;
    u8 reserved[25];
    u8 saveBackup[64];
};
static_assert(sizeof(PlayerStatus) == 128);

// The stage banks below begin with these 32 bytes, so their areas start at the same offset.
struct GameFlagStageHeader {
    u16 checksum;
    u16 checksumComplement;
    s32 visitedAreas[2];
    u32 objectStates[4];
    u8 reserved[4];
};
static_assert(sizeof(GameFlagStageHeader) == 32);

struct AreaSavedState {
    s8 variant;
    u8 spawnFlags;
};

// Two bytes of state and two reserved ones: each area takes 4 bytes of its bank.
struct GameFlagAreaSlot {
    AreaSavedState state;
    u8 reserved[2];
};

// clang-format off
struct GameFlagMeridaneBank       { GameFlagStageHeader header; GameFlagAreaSlot areas[18], tail; };
struct GameFlagSaltreachBank      { GameFlagStageHeader header; GameFlagAreaSlot areas[36]; };
struct GameFlagSaltreachNightBank { GameFlagStageHeader header; GameFlagAreaSlot tail; };
// 32 bytes of header, 48 areas and the tail, at 4 bytes each, make 32 + 49 * 4 = 228.
struct GameFlagMineShelterBank    { GameFlagStageHeader header; GameFlagAreaSlot areas[48], tail; };
struct GameFlagVerdanceBank       { GameFlagStageHeader header; GameFlagAreaSlot areas[32], tail; };
// Has no stage header: its two checksums are followed directly by 252 bytes of flags, 256 in all.
struct GameFlagNibbleBank         { u16 checksum; u16 checksumComplement; u8 packedFlags[252]; };
// clang-format on
static_assert(sizeof(GameFlagMeridaneBank) == 108 && sizeof(GameFlagSaltreachBank) == 176);
// A change to the header or to the area slot changes the size of each stage bank, and these checks
// then fail.
static_assert(sizeof(GameFlagSaltreachNightBank) == 36 && sizeof(GameFlagMineShelterBank) == 228);
static_assert(sizeof(GameFlagVerdanceBank) == 164 && sizeof(GameFlagNibbleBank) == 256);

extern McSaveData gMcSaveData[2];
// The one record here without a second copy; it has saveBackup inside instead.
extern PlayerStatus gPlayerStatus;
extern GameFlagMeridaneBank gGameFlagMeridaneBanks[2];
extern GameFlagSaltreachBank gGameFlagSaltreachBanks[2];
extern GameFlagSaltreachNightBank gGameFlagSaltreachNightBanks[2];
extern GameFlagMineShelterBank gGameFlagMineShelterBanks[2];
extern GameFlagVerdanceBank gGameFlagVerdanceBanks[2];
extern GameFlagNibbleBank gGameFlagNibbleBanks[2];

void mcInit();
/// Ends the memory card's running request; the pad hook calls it once for each report of port 0.
void cyMemoryCardAdvanceIo();
void mcResetSaveData();
void mcResetOptions();
s32 _mcVerifySavePreviewChecksum(const McSavePreview* preview);
