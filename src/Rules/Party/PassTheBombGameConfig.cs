namespace Rules;

/// <summary>Number of rounds and of bombs, depending on the number of players.</summary>
/// <param name="RoundData">Numbers of rounds, each with the least number of players for it. The first row for which there are enough players applies.</param>
public sealed record PassTheBombGameConfig(PBRoundData[] RoundData, BombCountData[] BombCountData)
{
    /// <summary>Number of bombs; 0 if the table has no row for exactly this number of players.</summary>
    public int GetBombCountFor(int numberOfPlayers) => BombCountData.FirstOrDefault(row => row.PlayerCount == numberOfPlayers)?.BombCount ?? 0;

    public int GetMaxRoundsPossible(int numberOfPlayers) => RoundData.FirstOrDefault(row => row.MinPlayerCount <= numberOfPlayers)?.MaxRounds ?? 0;
}

public sealed record PBRoundData(int MaxRounds, int MinPlayerCount);

public sealed record BombCountData(int PlayerCount, int BombCount);
