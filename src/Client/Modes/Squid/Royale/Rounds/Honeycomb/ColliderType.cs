namespace SR_MiniTasks.CookieCarve;

/// <summary>The groove lies between the inner and the outer edge, and ends where it began.</summary>
public enum ColliderType { Inner, Outer, Finish }
