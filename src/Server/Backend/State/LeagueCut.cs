namespace Server;

/// <summary>The trophies that a season took when it began.</summary>
public sealed class LeagueCut
{
    /// <summary>The season to which they had belonged.</summary>
    public int Before { get; set; }

    public int Season { get; init; }
    public int Took { get; init; }

    /// <summary>He has them again, because by the date that season is still to come.</summary>
    public bool IsGivenBack { get; set; }
}
