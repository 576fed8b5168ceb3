namespace Rules;

/// <summary>The numbers that all shooter modes share.</summary>
[Table("shooter")]
public sealed record ShooterRules
{
    public required WeaponRules Weapon { get; init; }
    public required SuperRules Super { get; init; }
    public required Dictionary<string, AreaRules> Areas { get; init; }
    public required HitRules Hits { get; init; }
    public required HealthRules Health { get; init; }
    public required RespawnRules Respawn { get; init; }
    public required ScoreRules Score { get; init; }
    public required Dictionary<string, double> Mvp { get; init; }
    public required Dictionary<string, PowerUpRules> PowerUps { get; init; }
    public required string[] ActiveTimeFromHero { get; init; }
    public required double HeroTimeBase { get; init; }
    public required PlaceRules Places { get; init; }

    /// <summary>In which units the file of weapons counts.</summary>
    public sealed record WeaponRules
    {
        /// <summary>A bullet of speed 1 flies so far in a second.</summary>
        public required float BulletUnitsPerSecond { get; init; }
    }

    /// <summary>How the super weapon charges.</summary>
    public sealed record SuperRules
    {
        public required double StartsAt { get; init; }
        public required double KeptOnDeath { get; init; }
    }

    /// <summary>Fire on the ground or a tornado.</summary>
    public sealed record AreaRules
    {
        /// <summary>The super weapons whose bullets leave it.</summary>
        public required string[] Weapons { get; init; }

        public required float Radius { get; init; }
        public required float Life { get; init; }
        public required float Tick { get; init; }
        public required int Damage { get; init; }

        /// <summary>Share of his speed that is left to whoever is in it.</summary>
        public float Slow { get; init; } = 1;

        /// <summary>Timer that a player has while he is hurt.</summary>
        public required string Timer { get; init; }

        /// <summary>Component that a player has while he is hurt.</summary>
        public required string Mark { get; init; }
    }

    /// <summary>What the room believes of hits.</summary>
    public sealed record HitRules
    {
        public required double ReachTolerance { get; init; }
    }

    /// <summary>How health comes back by itself.</summary>
    public sealed record HealthRules
    {
        public required double BushHealAfter { get; init; }
        public required double RestHealAfter { get; init; }
        public required double RestHealShare { get; init; }
    }

    /// <summary>Coming back after a knock-out.</summary>
    public sealed record RespawnRules
    {
        public required double Invincible { get; init; }
        public required float BodyStays { get; init; }
        public required int FallbackMs { get; init; }

        /// <summary>Seconds that somebody has who opens the list of his heroes.</summary>
        public required double ChoosesHero { get; init; }
    }

    /// <summary>What a knock-out is worth and when it is special.</summary>
    public sealed record ScoreRules
    {
        public required int Kill { get; init; }
        public required int Assist { get; init; }
        public required double AssistWindow { get; init; }
        public required int Domination { get; init; }
    }

    /// <summary>What one power-up does; each kind uses its own fields.</summary>
    public sealed record PowerUpRules
    {
        public float Heals { get; init; }
        public float Over { get; init; }
        public int Absorbs { get; init; }
        public float Faster { get; init; }
        public int Magazines { get; init; }
        public double Charge { get; init; }
        public float HealthTimes { get; init; }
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
        public required double FirstAfter { get; init; }
        public required double Again { get; init; }
        public required double PickDistance { get; init; }
        public required double KeepUnused { get; init; }
    }
}
