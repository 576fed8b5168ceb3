namespace SR_MiniTasks.CookieCarve;

/// <summary>Why I did not get my biscuit out.</summary>
public enum LostReason { None, Timeout, Cracked }
