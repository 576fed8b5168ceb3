namespace Rules;

/// <summary>The numbers of a team match.</summary>
[Table("rumble")]
public sealed record TeamRules
{
    public required int PerSquad { get; init; }
    public required Dictionary<string, double> Status { get; init; }
    public required WinRules Win { get; init; }
    public required LifeRules Lives { get; init; }
    public required bool HeroSwap { get; init; }
    public required Dictionary<string, int> PowerUpWeights { get; init; }
    public required GoldenRules Golden { get; init; }
    public required AlertRules Alerts { get; init; }
    public required int HideHealBonus { get; init; }
    public required CircleRules Circle { get; init; }

    /// <summary>When a match is won before its time.</summary>
    public sealed record WinRules
    {
        public required int Points { get; init; }
        public required int Difference { get; init; }
    }

    /// <summary>Whether lives are counted.</summary>
    public sealed record LifeRules
    {
        public required bool On { get; init; }
        public required int Given { get; init; }
    }

    /// <summary>The rare power-ups in the middle.</summary>
    public sealed record GoldenRules
    {
        public required double After { get; init; }
        public required int[] Places { get; init; }
        public required string[] Types { get; init; }
        public required double Again { get; init; }
        public required bool SameOnBoth { get; init; }
    }

    /// <summary>Shares of the points at which players are warned, and the seconds left from which it gets tense and from which they are counted.</summary>
    public sealed record AlertRules
    {
        public required double[] Points { get; init; }
        public required int Tense { get; init; }
        public required int Counted { get; init; }
    }

    /// <summary>The circle outside of which players are hurt.</summary>
    public sealed record CircleRules
    {
        /// <summary>The maps that have one.</summary>
        public required string[] Maps { get; init; }
        public required double After { get; init; }
        public required int DamagePerSecond { get; init; }
    }
}
