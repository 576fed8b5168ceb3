namespace QZ_MiniTasks;

/// <summary>The mini-games of the prison, numbered as in <see cref="QZMiniTasks"/>. Only 113 differs: here it means none.</summary>
public enum JBMiniTasks
{
    eBlindTheCamera = 100, eFindTheCar, eCrackTheVault, eLockPick, eDisableTheAlarm, eCollectTheCash, eOpenTheCell, eVendingMachine,
    eFingerprint, eSprayPaint, eMugshot, eFindTheObject, eSearchingFingerprint,

    eNone,
}
