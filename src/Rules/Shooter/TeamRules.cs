namespace Rules;

/// <summary>Rules of a team match. Times are in seconds.</summary>
[Table("rumble")]
public sealed record TeamRules
{
    public required int PerSquad { get; init; }

    /// <summary>Time that each status lasts, by its name.</summary>
    public required Dictionary<string, double> Status { get; init; }
    public required WinRules Win { get; init; }
    public required LifeRules Lives { get; init; }
    public required bool HeroSwap { get; init; }
    public required Dictionary<string, int> PowerUpWeights { get; init; }
    public required GoldenRules Golden { get; init; }
    public required AlertRules Alerts { get; init; }

    /// <summary>Additional healing in bushes. It is sent to clients, which don't use it.</summary>
    public required int HideHealBonus { get; init; }
    public required CircleRules Circle { get; init; }

    /// <summary>A squad wins before the time is up once it has this many points or this lead. In a match with limited lives, neither is enough.</summary>
    public sealed record WinRules
    {
        public required int Points { get; init; }
        public required int Difference { get; init; }
    }

    /// <summary>Whether players have only a limited number of lives, and how many.</summary>
    public sealed record LifeRules
    {
        public required bool On { get; init; }
        public required int Given { get; init; }
    }

    /// <summary>Rare power-ups, which certain spawn points offer at fixed times.</summary>
    public sealed record GoldenRules
    {
        /// <summary>Time from the start of the fight until the first rare power-ups appear.</summary>
        public required double After { get; init; }

        /// <summary>Numbers of the spawn points, from 1.</summary>
        public required int[] Places { get; init; }

        public required string[] Types { get; init; }

        /// <summary>Time from one appearance of rare power-ups to the next.</summary>
        public required double Again { get; init; }

        /// <summary>True if the same type appears at all spawn points in `Places`.</summary>
        public required bool SameOnBoth { get; init; }
    }

    /// <summary>When players are alerted that the end of the match is near.</summary>
    public sealed record AlertRules
    {
        /// <summary>
        /// Shares of the points, or of the lead, that a team needs to win. Players get a message when the leading team reaches the first share, and another
        /// at the second. Further shares aren't used.
        /// </summary>
        public required double[] Points { get; init; }

        /// <summary>Seconds left when the tense music begins.</summary>
        public required int Tense { get; init; }

        /// <summary>Seconds left when the countdown begins.</summary>
        public required int Counted { get; init; }
    }

    /// <summary>The safe zone, which appears during the match and shrinks. Players outside lose health.</summary>
    public sealed record CircleRules
    {
        /// <summary>Names of the maps that have a safe zone.</summary>
        public required string[] Maps { get; init; }

        /// <summary>Time from the start of the fight until the safe zone appears.</summary>
        public required double After { get; init; }
        public required int DamagePerSecond { get; init; }
    }
}
