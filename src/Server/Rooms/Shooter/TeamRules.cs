namespace Server.Rooms.Shooter;

/// <summary>The numbers of a team match.</summary>
public sealed record TeamRules
{
    public int PerSquad { get; init; }
    public Dictionary<string, double> Status { get; init; } = [];
    public WinRules Win { get; init; } = new();
    public LifeRules Lives { get; init; } = new();
    public bool HeroSwap { get; init; }
    public Dictionary<string, int> PowerUpWeights { get; init; } = [];
    public GoldenRules Golden { get; init; } = new();
    public AlertRules Alerts { get; init; } = new();
    public int HideHealBonus { get; init; }
    public CircleRules Circle { get; init; } = new();

    /// <summary>When a match is won before its time.</summary>
    public sealed record WinRules
    {
        public int Points { get; init; }
        public int Difference { get; init; }
    }

    /// <summary>Whether lives are counted.</summary>
    public sealed record LifeRules
    {
        public bool On { get; init; }
        public int Given { get; init; }
    }

    /// <summary>The rare power-ups in the middle.</summary>
    public sealed record GoldenRules
    {
        public double After { get; init; }
        public int[] Places { get; init; } = [];
        public string[] Types { get; init; } = [];
        public double Again { get; init; }
        public bool SameOnBoth { get; init; }
    }

    /// <summary>Shares of the points at which players are warned.</summary>
    public sealed record AlertRules
    {
        public double[] Points { get; init; } = [];
    }

    /// <summary>The circle outside of which players are hurt.</summary>
    public sealed record CircleRules
    {
        /// <summary>The maps that have one.</summary>
        public string[] Maps { get; init; } = [];
        public double After { get; init; }
        public int DamagePerSecond { get; init; }
    }
}
