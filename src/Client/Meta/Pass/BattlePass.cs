namespace Client;

/// <summary>The season's pass, with where the player stands in it.</summary>
public sealed class BattlePass(VLTournamentEntry entry, IReadOnlyList<BattlePassLevel> levels)
{
    public string Id => entry.id;
    public string Title => entry.title;
    public bool HasEnded => entry.HasEnded;
    public int Points => Property(MatchRewards.kSpKey) as int? ?? 0;
    public int Level => Property("bplvl") as int? ?? 1;
    public bool IsGold => Property("bptp") is "golden";
    public IReadOnlyList<BattlePassLevel> Levels => levels;

    public BattlePassLevel LevelAt(int points) => levels.LastOrDefault(level => level.StartPoints <= points) ?? levels[0];

    object? Property(string key) => entry.properties.GetValueOrDefault(key)?.valueObject;
}
