namespace Server;

/// <summary>The free or the golden side of a season pass.</summary>
public sealed class PassTier
{
    /// <summary>The level up to which rewards are held for the player.</summary>
    public int Held { get; set; }

    /// <summary>The highest level whose reward the player has claimed.</summary>
    public int Claimed { get; set; }
}
