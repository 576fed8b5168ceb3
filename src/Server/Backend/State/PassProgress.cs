namespace Server;

/// <summary>A player's progress in the pass of one season.</summary>
public sealed class PassProgress
{
    public int Season { get; set; }

    /// <summary>Seasons to which the pass belonged before somebody changed the server's date. If the date is changed back, the pass continues there.</summary>
    public List<int> OtherSeasons { get; init; } = [];

    /// <summary>
    /// The one other season that older versions stored, or 0 for none. When such a record is read, the season is added to <see cref="OtherSeasons"/>.
    /// </summary>
    public int Begun
    {
        init
        {
            if (value != 0)
                OtherSeasons.Add(value);
        }
    }

    public int Points { get; set; }
    public int Level { get; set; } = 1;
    public bool IsGolden { get; set; }

    /// <summary>State of the free rewards.</summary>
    public PassTier Free { get; init; } = new();

    /// <summary>State of the golden rewards.</summary>
    public PassTier Golden { get; init; } = new();
}
