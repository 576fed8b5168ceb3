/*
 * Numbers the mini-games in blocks from 0, 100, 200 and 300, while the converter writes their
 * names in JSON.
 */
using System.Text.Json.Serialization;

namespace QZ_MiniTasks;

/// <summary>Kinds of mini-games. The rules tables use the names; maps and messages use the numbers.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<QZMiniTasks>))]
public enum QZMiniTasks
{
    ePicturePuzzle, eRussianDoll, eHarpPlay, eCandle, eGhostBribe, eOddOne, eKnifeSort, eTvRemote, eMissingLetter, eLibrary,
    eFillTheWaterCan, eAdjustTheTap, eWaterThePlants, eMonsterSpawn, eFireplace, eHellsGate, eCameraRoom,

    /// <summary>
    /// Counting goes on from 100, so a name inserted mid-block shifts those after it.
    /// </summary>
    eBlindTheCamera = 100, eFindTheCar, eCrackTheVault, eLockPick, eDisableTheAlarm, eCollectTheCash, eOpenTheCell, eVendingMachine,
    eFingerprint, eSprayPaint, eMugshot, eFindTheObject, eSearchingFingerprint, eDiffuseExplosive, eLockdown, eBlackout,

    eCookieCarve = 200, eWagerGuess,

    eReadyTheDollRoom = 300, eClearDollField, eStirTheCandy, eCookieSort, eMarbleCollector, eFillTheCracks,

    /// <summary>
    /// This is 306, one after eFillTheCracks; the default value is ePicturePuzzle, 0.
    /// </summary>
    eNone,
}
