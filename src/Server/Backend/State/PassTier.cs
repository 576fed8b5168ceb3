namespace Server;

/// <summary>One side of the pass.</summary>
public sealed class PassTier
{
    public int Held { get; set; }
    public int Claimed { get; set; }
}
