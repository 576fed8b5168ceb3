namespace SR_MiniTasks.CookieCarve;

/// <summary>Why I dropped out.</summary>
public enum LostReason
{
    None,
    Timeout,
    Cracked,

    /// <summary>There was time left, but no place.</summary>
    Beaten,
}
