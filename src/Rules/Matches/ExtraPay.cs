namespace Rules;

/// <summary>What one piece pays, and how many count at `Most`.</summary>
public sealed record ExtraPay(int Gold, int Xp = 0)
{
    public int Most { get; init; } = 1;
}
