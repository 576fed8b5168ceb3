namespace Server;

/// <summary>The free or the golden side of a season pass.</summary>
public sealed class PassTier
{
    /// <summary>The highest level whose reward has been unlocked for the player to claim.</summary>
    public int Held { get; set; }

    /// <summary>The highest level whose reward the player has claimed.</summary>
    public int Claimed { get; set; }
}
