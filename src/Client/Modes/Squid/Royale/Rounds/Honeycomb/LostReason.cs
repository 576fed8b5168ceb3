namespace SR_MiniTasks.CookieCarve;

/// <summary>Why I dropped out.</summary>
public enum LostReason
{
    None,
    Timeout,
    Cracked,

    /// <summary>Moved while the doll looked.</summary>
    Seen,

    /// <summary>There was time left, but no place.</summary>
    Beaten,
}
