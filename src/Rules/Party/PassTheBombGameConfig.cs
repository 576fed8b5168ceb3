namespace Rules;

/// <summary>How often the bombs go off, and how many go round.</summary>
/// <param name="RoundData">The first row counts for which there are enough players.</param>
public sealed record PassTheBombGameConfig(PBRoundData[] RoundData, BombCountData[] BombCountData)
{
    /// <summary>None for a number that has no row.</summary>
    public int GetBombCountFor(int numberOfPlayers) => BombCountData.FirstOrDefault(row => row.PlayerCount == numberOfPlayers)?.BombCount ?? 0;

    public int GetMaxRoundsPossible(int numberOfPlayers) => RoundData.FirstOrDefault(row => row.MinPlayerCount <= numberOfPlayers)?.MaxRounds ?? 0;
}

public sealed record PBRoundData(int MaxRounds, int MinPlayerCount);

public sealed record BombCountData(int PlayerCount, int BombCount);
