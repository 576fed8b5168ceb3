namespace JB_MiniTasks.JailLockdown;

/// <summary>The locations of the two plates that must be held at once.</summary>
public enum LockdownLoctionID { LockPos1, LockPos2 }
