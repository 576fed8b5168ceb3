namespace Rules;

/// <summary>Reward for each kill, finished task and the like, of which at most `Most` count.</summary>
public sealed record ExtraPay(int Gold, int Xp = 0)
{
    public int Most { get; init; } = 1;
}
