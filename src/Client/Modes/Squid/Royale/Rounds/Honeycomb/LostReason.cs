namespace SR_MiniTasks.CookieCarve;

/// <summary>The reasons for an elimination.</summary>
public enum LostReason
{
    None,
    Timeout,
    Cracked,

    /// <summary>The player moved while the doll was looking.</summary>
    Seen,

    /// <summary>Enough others got through before the time was up.</summary>
    Beaten,
}
