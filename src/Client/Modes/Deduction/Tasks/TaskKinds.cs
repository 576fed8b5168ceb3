/*
 * Translates the task ids of a room into the mini-game to play, by a lookup in one fixed table
 * that falls back to the candle game, so an id without an entry still gives a playable kind.
 */
using QZ_MiniTasks;
using static Client.InGameTaskManager;
using static QZ_MiniTasks.QZMiniTasks;

namespace Client;

/// <summary>Which mini-game a task of the room is played as.</summary>
static class TaskKinds
{
    /// <summary>
    /// Several ids may share a kind, as the three JB_VEND_ITEM ids all give eVendingMachine, so a
    /// kind can't be turned back into one id. The entries are set by index, so a key written twice
    /// would not throw: the later line would silently win. A new task needs its entry here, because
    /// Of reports no missing id and would return eCandle for it. The MINI_GAME_1 entries give the
    /// same result as that fallback, but they would keep their kind if the fallback were changed. A
    /// null id throws in the lookup instead of reaching the fallback.
    /// </summary>
    static readonly Dictionary<string, QZMiniTasks> sKinds = new()
    {
        [MINI_GAME_1d1d1] = eCandle,
        [MINI_GAME_1d1d2] = eCandle,
        [MINI_GAME_1d1d3] = eCandle,
        [MINI_GAME_1d2d1] = eCandle,
        [MINI_GAME_1d2d2] = eCandle,
        [MINI_GAME_1d2d3] = eCandle,
        [MINI_GAME_1d3d1] = eCandle,
        [MINI_GAME_1d3d2] = eCandle,
        [MINI_GAME_1d3d3] = eCandle,
        [MINI_GAME_2] = ePicturePuzzle,
        [MINI_GAME_3] = eRussianDoll,
        [MINI_GAME_4] = eOddOne,
        [MINI_GAME_5] = eHarpPlay,
        [MINI_GAME_6] = eGhostBribe,
        [MINI_GAME_7d1] = eFillTheWaterCan,
        [MINI_GAME_7d2] = eWaterThePlants,
        [MINI_GAME_8] = eKnifeSort,
        [MINI_GAME_9] = eLibrary,
        [MINI_GAME_10] = eMissingLetter,
        [MINI_GAME_11] = eTvRemote,
        [MINI_GAME_12] = eAdjustTheTap,
        [HELLGATE] = eHellsGate,
        [MONSTER_1] = eMonsterSpawn,
        [MONSTER_2] = eMonsterSpawn,
        [LIGHTOFF] = eFireplace,
        [JB_BLIND_CAMERA] = eBlindTheCamera,
        [JB_BLIND_CAMERA_1] = eBlindTheCamera,
        [JB_BLIND_CAMERA_2] = eBlindTheCamera,
        [JB_LOCATE_COP_CAR] = eFindTheCar,
        [JB_OPEN_CELL] = eOpenTheCell,
        [JB_SPRAY_PAINT_WALL] = eSprayPaint,
        [JB_SPRAY_PAINT_WALL1] = eSprayPaint,
        [JB_COLLECT_CASH] = eCollectTheCash,
        [JB_FAKE_FINGERPRINT] = eFingerprint,
        [JB_CRACK_VAULT] = eCrackTheVault,
        [JB_TAKE_MUGSHOT] = eMugshot,
        [JB_VEND_ITEM] = eVendingMachine,
        [JB_VEND_ITEM_1] = eVendingMachine,
        [JB_VEND_ITEM_2] = eVendingMachine,
        [JB_FIND_OBJECT] = eFindTheObject,
        [JB_OPEN_LOCK] = eLockPick,
        [JB_DISABLE_ALARM] = eDisableTheAlarm,
        [JB_SEARCH_FINGERPRINT] = eSearchingFingerprint,
        [JB_LOCKDOWN] = eLockdown,
        [JB_DEFUSE_BOMB] = eDiffuseExplosive,
        [JB_LIGHT_OFF] = eBlackout,
    };

    /// <summary>What is not named here lights candles too.</summary>
    public static QZMiniTasks Of(string taskId) => sKinds.GetValueOrDefault(taskId, eCandle);
}
