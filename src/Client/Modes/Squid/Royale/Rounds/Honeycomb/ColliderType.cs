namespace SR_MiniTasks.CookieCarve;

/// <summary>The parts of the groove, which lies between an inner and an outer edge and ends where it began.</summary>
public enum ColliderType { Inner, Outer, Finish }
