namespace Server.Rooms;

/// <summary>What all waiting rooms have in common.</summary>
public sealed record LobbyRules
{
    public double Countdown { get; init; }
    public double Begin { get; init; }
    public double FillWithBotsAfter { get; init; }
    public double BotEvery { get; init; }
    public KickRules KickVotes { get; init; } = new();
    public IdleRules Idle { get; init; } = new();
    public LatencyRules Latency { get; init; } = new();
    public SeatRules KeepSeat { get; init; } = new();
    public CodeRules Code { get; init; } = new();
    public ChatRules Chat { get; init; } = new();
    public PingRules Pings { get; init; } = new();
    public EmoteRules Emotes { get; init; } = new();
    public int Spectators { get; init; }

    /// <summary>Sizes by the name of the rules table.</summary>
    public Dictionary<string, SizeRules> Rooms { get; init; } = [];

    /// <summary>How many a room for this plan takes; a royale without partners has a size of its own.</summary>
    public SizeRules SizeOf(RoomPlan plan) => Rooms.GetValueOrDefault(plan.IsSolo ? "solo" : plan.Rules) ?? Rooms["rumble"];

    /// <summary>Voice setting by the number of the mode.</summary>
    public Dictionary<string, int> Voice { get; init; } = [];
    public Dictionary<string, int[]> VoiceKinds { get; init; } = [];

    /// <summary>How long a vote to put somebody out lasts, and how often a host may do it alone.</summary>
    public sealed record KickRules
    {
        public double Seconds { get; init; }
        public int PrivateKicksByHost { get; init; }
    }

    /// <summary>Seconds without a sign of life until a player is put out.</summary>
    public sealed record IdleRules
    {
        public double OutAfter { get; init; }
    }

    /// <summary>Round trips in milliseconds that a room puts up with.</summary>
    public sealed record LatencyRules
    {
        public int OutAbove { get; init; }
        public double ForSeconds { get; init; }
    }

    /// <summary>How long the seat of somebody whose connection broke is kept.</summary>
    public sealed record SeatRules
    {
        public double Match { get; init; }
        public double Lobby { get; init; }
    }

    /// <summary>How room codes look.</summary>
    public sealed record CodeRules
    {
        public string Prefix { get; init; } = "";
        public int Length { get; init; }
        public string Letters { get; init; } = "";
    }

    /// <summary>How much may be said.</summary>
    public sealed record ChatRules
    {
        public int PerMinute { get; init; }
        public int Longest { get; init; }
    }

    /// <summary>How many marks on the map, and how long they stay.</summary>
    public sealed record PingRules
    {
        public int PerMinute { get; init; }
        public double Marker { get; init; }
    }

    /// <summary>Seconds between two emotes.</summary>
    public sealed record EmoteRules
    {
        public double Every { get; init; }
    }

    /// <summary>Players to begin at all, to begin by itself, and at most.</summary>
    public sealed record SizeRules
    {
        public int Mn { get; init; }
        public int Ms { get; init; }
        public int Mx { get; init; }
    }
}
