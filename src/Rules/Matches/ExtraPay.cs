namespace Rules;

/// <summary>Reward for each kill, finished task and the like. Only the first <see cref="Most"/> of them are paid.</summary>
public sealed record ExtraPay(int Gold, int Xp = 0)
{
    public int Most { get; init; } = 1;
}
