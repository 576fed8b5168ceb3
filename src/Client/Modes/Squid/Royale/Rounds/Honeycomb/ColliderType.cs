namespace SR_MiniTasks.CookieCarve;

/// <summary>What the pin can touch while it follows the groove: one of the groove's two edges, or the finish.</summary>
public enum ColliderType { Inner, Outer, Finish }
