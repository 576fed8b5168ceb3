namespace JB_MiniTasks.CollectTheCash;

/// <summary>Kinds of items in the locker.</summary>
public enum LockerItems { eCash, eTNT }
