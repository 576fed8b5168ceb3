namespace QZ_MiniTasks;

/// <summary>The prison's mini-games as its first panels were numbered. Here 113 still is none.</summary>
public enum JBMiniTasks
{
    eBlindTheCamera = 100, eFindTheCar, eCrackTheVault, eLockPick, eDisableTheAlarm, eCollectTheCash, eOpenTheCell, eVendingMachine,
    eFingerprint, eSprayPaint, eMugshot, eFindTheObject, eSearchingFingerprint,

    eNone,
}
