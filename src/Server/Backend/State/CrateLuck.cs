namespace Server;

/// <summary>Where a player stands in the sequence of crates, so that luck never leaves him out for long.</summary>
public sealed class CrateLuck
{
    /// <summary>Crates won so far; decides which one comes next.</summary>
    public int Won { get; set; }

    public int Opened { get; set; }

    /// <summary>Crates opened since the last one that brought a hero along.</summary>
    public int SinceNewHero { get; set; }
}
