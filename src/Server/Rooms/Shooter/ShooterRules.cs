namespace Server.Rooms.Shooter;

/// <summary>The numbers that all shooter modes share.</summary>
public sealed record ShooterRules
{
    public SuperRules Super { get; init; } = new();
    public Dictionary<string, AreaRules> Areas { get; init; } = [];
    public HitRules Hits { get; init; } = new();
    public HealthRules Health { get; init; } = new();
    public RespawnRules Respawn { get; init; } = new();
    public ScoreRules Score { get; init; } = new();
    public Dictionary<string, double> Mvp { get; init; } = [];
    public Dictionary<string, PowerUpRules> PowerUps { get; init; } = [];
    public string[] ActiveTimeFromHero { get; init; } = [];
    public double HeroTimeBase { get; init; }
    public PlaceRules Places { get; init; } = new();
    public BotRules Bots { get; init; } = new();

    /// <summary>How the super weapon charges.</summary>
    public sealed record SuperRules
    {
        public double StartsAt { get; init; }
        public double KeptOnDeath { get; init; }
    }

    /// <summary>Fire on the ground or a tornado.</summary>
    public sealed record AreaRules
    {
        public double Radius { get; init; }
        public double Life { get; init; }
        public double Tick { get; init; }
        public int Damage { get; init; }

        /// <summary>Timer that a player has while he is hurt.</summary>
        public string Timer { get; init; } = "";

        /// <summary>Component that a player has while he is hurt.</summary>
        public string Mark { get; init; } = "";
    }

    /// <summary>What the room believes of hits.</summary>
    public sealed record HitRules
    {
        public int MostPerSecond { get; init; }
        public double ReachTolerance { get; init; }
    }

    /// <summary>How health comes back by itself.</summary>
    public sealed record HealthRules
    {
        public double BushHealAfter { get; init; }
        public double RestHealAfter { get; init; }
        public double RestHealShare { get; init; }
    }

    /// <summary>Coming back after a knock-out.</summary>
    public sealed record RespawnRules
    {
        public double Invincible { get; init; }
        public double BodyStays { get; init; }
        public int FallbackMs { get; init; }

        /// <summary>Seconds that somebody has who opens the list of his heroes.</summary>
        public double ChoosesHero { get; init; }
    }

    /// <summary>What a knock-out is worth and when it is special.</summary>
    public sealed record ScoreRules
    {
        public int Kill { get; init; }
        public int Assist { get; init; }
        public double AssistWindow { get; init; }
        public int Domination { get; init; }
    }

    /// <summary>What one power-up does; each kind uses its own fields.</summary>
    public sealed record PowerUpRules
    {
        public double Heals { get; init; }
        public double Over { get; init; }
        public int Absorbs { get; init; }
        public double Faster { get; init; }
        public int Magazines { get; init; }
        public double Charge { get; init; }
        public double HealthTimes { get; init; }
        public int Lives { get; init; }
        public int Damage { get; init; }
        public double Radius { get; init; }
        public double EdgeShare { get; init; }
        public float Range { get; init; }
        public double Active { get; init; }
        public double Cooldown { get; init; }
    }

    /// <summary>When power-ups lie at their places.</summary>
    public sealed record PlaceRules
    {
        public double FirstAfter { get; init; }
        public double Again { get; init; }
        public double PickDistance { get; init; }
        public double KeepUnused { get; init; }
    }

    /// <summary>How good bots are.</summary>
    public sealed record BotRules
    {
        public string[] Levels { get; init; } = [];
        public MatchesRow[] ByMatches { get; init; } = [];
        public TrophiesRow[] ByTrophies { get; init; } = [];
        public HelpRow LoseStreakHelp { get; init; } = new();
    }

    /// <summary>For players with few matches.</summary>
    public sealed record MatchesRow(int UpTo, string Mates, string Enemies);

    /// <summary>For everybody else.</summary>
    public sealed record TrophiesRow(int UpTo, string Level);

    /// <summary>Easier enemies after lost matches.</summary>
    public sealed record HelpRow
    {
        public int After { get; init; }
        public int LevelsDown { get; init; }
    }
}
