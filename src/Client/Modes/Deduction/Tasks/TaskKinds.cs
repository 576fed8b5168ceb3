using QZ_MiniTasks;
using static QZ_MiniTasks.QZMiniTasks;

namespace Client;

/// <summary>Which mini-game a task of the room is played as.</summary>
static class TaskKinds
{
    static readonly Dictionary<string, QZMiniTasks> sKinds = new()
    {
        ["2"] = ePicturePuzzle,
        ["3"] = eRussianDoll,
        ["4"] = eOddOne,
        ["5"] = eHarpPlay,
        ["6"] = eGhostBribe,
        ["7.1"] = eFillTheWaterCan,
        ["7.2"] = eWaterThePlants,
        ["8"] = eKnifeSort,
        ["9"] = eLibrary,
        ["10"] = eMissingLetter,
        ["11"] = eTvRemote,
        ["12"] = eAdjustTheTap,
        ["SF1"] = eHellsGate,
        ["SF2.1"] = eMonsterSpawn,
        ["SF2.2"] = eMonsterSpawn,
        ["SF3"] = eFireplace,
        ["jb.bc"] = eBlindTheCamera,
        ["jb.bc1"] = eBlindTheCamera,
        ["jb.bc2"] = eBlindTheCamera,
        ["jb.lc"] = eFindTheCar,
        ["jb.oc"] = eOpenTheCell,
        ["jb.sw"] = eSprayPaint,
        ["jb.sw1"] = eSprayPaint,
        ["jb.cc"] = eCollectTheCash,
        ["jb.ff"] = eFingerprint,
        ["jb.cv"] = eCrackTheVault,
        ["jb.tm"] = eMugshot,
        ["jb.vi"] = eVendingMachine,
        ["jb.vi1"] = eVendingMachine,
        ["jb.vi2"] = eVendingMachine,
        ["jb.fo"] = eFindTheObject,
        ["jb.ol"] = eLockPick,
        ["jb.da"] = eDisableTheAlarm,
        ["jb.sf"] = eSearchingFingerprint,
        ["JBSF1"] = eLockdown,
        ["JBSF2"] = eDiffuseExplosive,
        ["JBSF3"] = eBlackout,
    };

    /// <summary>All that is not named here lights candles.</summary>
    public static QZMiniTasks Of(string taskId) => sKinds.GetValueOrDefault(taskId, eCandle);
}
