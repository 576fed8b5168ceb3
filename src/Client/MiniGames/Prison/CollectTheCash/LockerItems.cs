namespace JB_MiniTasks.CollectTheCash;

/// <summary>What lies in the locker.</summary>
public enum LockerItems { eCash, eTNT }
