namespace Server;

/// <summary>The trophies that a player lost when a season began.</summary>
public sealed class LeagueCut
{
    /// <summary>The season to which the trophies belonged before.</summary>
    public int Before { get; set; }

    public int Season { get; init; }
    public int Took { get; init; }

    /// <summary>True while the player has the trophies back, because the date was set back to before the season.</summary>
    public bool IsGivenBack { get; set; }
}
