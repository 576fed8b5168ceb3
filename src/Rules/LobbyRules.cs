namespace Rules;

/// <summary>What all waiting rooms have in common.</summary>
[Table("lobby")]
public sealed record LobbyRules
{
    const int kSides = 2, kInFront = 8;

    public required PaceRules Pace { get; init; }

    /// <summary>For who has nobody to wait for.</summary>
    public required PaceRules Alone { get; init; }
    public required KickRules KickVotes { get; init; }
    public required IdleRules Idle { get; init; }
    public required LatencyRules Latency { get; init; }
    public required LineRules Line { get; init; }
    public required SeatRules KeepSeat { get; init; }
    public required CodeRules Code { get; init; }
    public required ChatRules Chat { get; init; }
    public required PingRules Pings { get; init; }
    public required EmoteRules Emotes { get; init; }
    public required int Spectators { get; init; }

    /// <summary>Until the mode says otherwise.</summary>
    public required WalkRules Walk { get; init; }

    /// <summary>Sizes by the name of the rules table, and of variants that have one of their own.</summary>
    public required Dictionary<string, SizeRules> Rooms { get; init; }

    /// <summary>Voice setting by the number of the mode.</summary>
    public required Dictionary<string, int> Voice { get; init; }
    public required Dictionary<string, int[]> VoiceKinds { get; init; }

    /// <summary>
    /// On which side of the room that place is, from 0. Even ones are the left side, odd ones the right; behind the first eight are two more.
    /// </summary>
    public static int SideOf(int seat) => seat % kSides + seat / kInFront * kSides;

    /// <summary>How fast a room fills up and begins, in seconds.</summary>
    public sealed record PaceRules(double FillWithBotsAfter, double BotEvery, double Countdown, double Begin);

    /// <summary>How long a vote to put somebody out lasts, how many each may begin in a match, and how often a host may do it alone.</summary>
    public sealed record KickRules
    {
        public required double Seconds { get; init; }
        public required int PerMatch { get; init; }
        public required int PrivateKicksByHost { get; init; }

        /// <summary>With so many left it is still worth a vote.</summary>
        public required int Fewest { get; init; }
    }

    /// <summary>Seconds without a sign of life until a player is put out.</summary>
    public sealed record IdleRules
    {
        public required double OutAfter { get; init; }
    }

    /// <summary>Round trips in milliseconds that a room puts up with.</summary>
    public sealed record LatencyRules
    {
        public required int OutAbove { get; init; }
        public required double ForSeconds { get; init; }
    }

    /// <summary>How late a line may tell what its player did, in seconds: so much at any time, so much more after a pause, and that only so often.</summary>
    public sealed record LineRules
    {
        /// <summary>Two clocks never agree quite: in a second somebody may do what takes so long.</summary>
        public required double Haste { get; init; }
        public required double Jitter { get; init; }
        public required double Pause { get; init; }

        /// <summary>All that pauses bring late in one match.</summary>
        public required double Match { get; init; }

        /// <summary>Lines don't get faster when the game does.</summary>
        public LineRules At(double speed) => this with { Jitter = Jitter * speed, Pause = Pause * speed, Match = Match * speed };
    }

    /// <summary>How long the seat of somebody whose connection broke is kept.</summary>
    public sealed record SeatRules
    {
        public required int Match { get; init; }
        public required double Lobby { get; init; }

        /// <summary>
        /// So long after their match began somebody who was cut off is asked whether he wants back to his friends, and so long after their room
        /// has closed it is known who led them and whom they had put out.
        /// </summary>
        public required int Party { get; init; }
    }

    /// <summary>How room codes look.</summary>
    public sealed record CodeRules
    {
        public required string Prefix { get; init; }
        public required int Length { get; init; }
        public required string Letters { get; init; }

        public bool Fits(string code) =>
            code.Length == Length && code.StartsWith(Prefix, StringComparison.Ordinal) && code[Prefix.Length..].All(Letters.Contains);
    }

    /// <summary>How much may be said.</summary>
    public sealed record ChatRules
    {
        public required int PerMinute { get; init; }
        public required int Longest { get; init; }
    }

    /// <summary>How many marks on the map, and how long they stay.</summary>
    public sealed record PingRules
    {
        public required int PerMinute { get; init; }
        public required double Marker { get; init; }
    }

    /// <summary>Seconds between two emotes.</summary>
    public sealed record EmoteRules
    {
        public required double Every { get; init; }
    }

    /// <summary>Players to begin at all, to begin by itself, and at most.</summary>
    public sealed record SizeRules
    {
        public required int Mn { get; init; }
        public required int Ms { get; init; }
        public required int Mx { get; init; }

        /// <summary>So long may be the names of the game's people there: its pictures have no room for more.</summary>
        public int Letters { get; init; } = int.MaxValue;
    }
}
