namespace Server.Rooms.Shooter;

/// <summary>The numbers of a battle royale.</summary>
public sealed record RoyaleRules
{
    public int PerSquad { get; init; }
    public Dictionary<string, double> Status { get; init; } = [];
    public StormRules Storm { get; init; } = new();
    public TeamRules.LifeRules Lives { get; init; } = new();
    public DownRules Down { get; init; } = new();
    public LootRules Loot { get; init; } = new();
    public PlaceRules Places { get; init; } = new();
    public AirDropRules AirDrops { get; init; } = new();
    public Dictionary<string, int> Slots { get; init; } = [];
    public KnockOutRules FromKnockOut { get; init; } = new();

    /// <summary>The storm closes in wave after wave.</summary>
    public sealed record StormRules
    {
        public double Tick { get; init; }
        public WaveRules[] Waves { get; init; } = [];
    }

    /// <summary>A pause, then a circle that shrinks.</summary>
    public sealed record WaveRules
    {
        public double Wait { get; init; }
        public double Shrink { get; init; }
        public double From { get; init; }
        public double To { get; init; }
        public double Speed { get; init; }
        public int DamagePerSecond { get; init; }
    }

    /// <summary>Being knocked down and helped up again.</summary>
    public sealed record DownRules
    {
        public int Health { get; init; }
        public double BleedsOut { get; init; }
        public double ReviveSeconds { get; init; }
        public double ReviveDistance { get; init; }
        public double HealthAfter { get; init; }
        public double Invincible { get; init; }
    }

    /// <summary>What lies in boxes.</summary>
    public sealed record LootRules
    {
        public Dictionary<string, BoxRules> Boxes { get; init; } = [];
        public Dictionary<string, Dictionary<string, int>> Weights { get; init; } = [];
        public double OpenDistance { get; init; }
        public double Stays { get; init; }
    }

    /// <summary>One kind of box.</summary>
    public sealed record BoxRules
    {
        public int Drops { get; init; }
    }

    /// <summary>The first places of the map, on which gifts grow again; the others are for those from the sky.</summary>
    public sealed record PlaceRules
    {
        public int Count { get; init; }
        public Dictionary<string, int> Weights { get; init; } = [];
    }

    /// <summary>Gifts from the sky.</summary>
    public sealed record AirDropRules
    {
        public double[] At { get; init; } = [];
        public Dictionary<string, int> Types { get; init; } = [];
        public double Stays { get; init; }
    }

    /// <summary>What a knocked-out player leaves behind.</summary>
    public sealed record KnockOutRules
    {
        public int Drops { get; init; }
    }
}
