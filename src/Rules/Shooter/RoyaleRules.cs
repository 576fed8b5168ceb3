namespace Rules;

/// <summary>The numbers of a battle royale.</summary>
[Table("royale")]
public sealed record RoyaleRules
{
    public required int PerSquad { get; init; }
    public required Dictionary<string, double> Status { get; init; }
    public required StormRules Storm { get; init; }

    /// <summary>Four squads would walk past each other in a circle that holds a dozen single players.</summary>
    public required StormRules SquadStorm { get; init; }
    public required TeamRules.LifeRules Lives { get; init; }
    public required DownRules Down { get; init; }
    public required LootRules Loot { get; init; }
    public required PlaceRules Places { get; init; }
    public required AirDropRules AirDrops { get; init; }
    public required Dictionary<string, int> Slots { get; init; }

    /// <summary>Seconds until the next can be thrown.</summary>
    public required double GrenadeEvery { get; init; }
    public required KnockOutRules FromKnockOut { get; init; }

    /// <summary>The storm closes in wave after wave.</summary>
    public sealed record StormRules
    {
        public required double Tick { get; init; }
        public required WaveRules[] Waves { get; init; }
    }

    /// <summary>A pause, then a circle that shrinks.</summary>
    public sealed record WaveRules
    {
        public required double Wait { get; init; }
        public required double Shrink { get; init; }
        public required double From { get; init; }
        public required double To { get; init; }
        public required double Speed { get; init; }
        public required int DamagePerSecond { get; init; }
    }

    /// <summary>Being knocked down and helped up again.</summary>
    public sealed record DownRules
    {
        public required int Health { get; init; }
        public required double BleedsOut { get; init; }
        public required double ReviveSeconds { get; init; }
        public required double ReviveDistance { get; init; }
        public required double HealthAfter { get; init; }
        public required double Invincible { get; init; }
    }

    /// <summary>What lies in boxes.</summary>
    public sealed record LootRules
    {
        public required Dictionary<string, BoxRules> Boxes { get; init; }
        public required Dictionary<string, Dictionary<string, int>> Weights { get; init; }
        public required double OpenDistance { get; init; }

        /// <summary>How far gifts fly, by the mark of where they come from.</summary>
        public required Dictionary<string, float> Flies { get; init; }
        public required double Stays { get; init; }
    }

    /// <summary>One kind of box.</summary>
    public sealed record BoxRules
    {
        public required int Drops { get; init; }
    }

    /// <summary>The first places of the map, on which gifts grow again; the others are for those from the sky.</summary>
    public sealed record PlaceRules
    {
        public required int Count { get; init; }
        public required Dictionary<string, int> Weights { get; init; }
    }

    /// <summary>Gifts from the sky.</summary>
    public sealed record AirDropRules
    {
        public required double[] At { get; init; }
        public required Dictionary<string, int> Types { get; init; }
        public required double Stays { get; init; }
    }

    /// <summary>What a knocked-out player leaves behind.</summary>
    public sealed record KnockOutRules
    {
        public required int Drops { get; init; }
    }
}
