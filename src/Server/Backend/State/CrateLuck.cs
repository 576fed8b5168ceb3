namespace Server;

/// <summary>A player's position in the sequence of crates, which ensures that nobody has bad luck for long.</summary>
public sealed class CrateLuck
{
    /// <summary>Number of crates won so far, which determines the next one.</summary>
    public int Won { get; set; }

    public int Opened { get; set; }

    /// <summary>Number of crates opened since the last one with a new hero.</summary>
    public int SinceNewHero { get; set; }
}
