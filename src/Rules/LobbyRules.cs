namespace Rules;

/// <summary>Rules that all rooms share, in the lobby and during matches.</summary>
[Table("lobby")]
public sealed record LobbyRules
{
    const int kSidesInFront = 2, kSeatsInFront = 8;

    public required PaceRules Pace { get; init; }

    /// <summary>Pace of a room while there is nobody on the server who could still join it.</summary>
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

    /// <summary>Greatest number of spectators in a room.</summary>
    public required int Spectators { get; init; }

    /// <summary>Walking speeds for modes that have none of their own.</summary>
    public required WalkRules Walk { get; init; }

    /// <summary>Room sizes by the name of the mode's rules table, or of a variant that has its own size. "solo" is a battle royale without squads.</summary>
    public required Dictionary<string, SizeRules> Rooms { get; init; }

    /// <summary>Voice chat setting of each shooter and party mode, by the number of its `GameMode`.</summary>
    public required Dictionary<string, int> Voice { get; init; }

    /// <summary>Voice channels of shooter and party modes, as numbers of `VoiceChannelType`: "squads" for modes with squads, "plain" for all others.</summary>
    public required Dictionary<string, int[]> VoiceKinds { get; init; }

    /// <summary>
    /// Side of the lobby on which a seat is. Of the first eight seats, even ones are on side 0 (left) and odd ones on side 1 (right). Sides 2 and 3
    /// are behind them.
    /// </summary>
    public static int SideOf(int seat)
    {
        int row = seat / kSeatsInFront;
        int sideInRow = seat % kSidesInFront;
        return row * kSidesInFront + sideInRow;
    }

    /// <summary>How fast a room fills up and starts its match, in seconds.</summary>
    /// <param name="FillWithBotsAfter">Time until the first bot comes.</param>
    /// <param name="BotEvery">Time from one bot to the next.</param>
    /// <param name="Begin">Time from the end of the countdown until a shooter or party match begins.</param>
    public sealed record PaceRules(double FillWithBotsAfter, double BotEvery, double Countdown, double Begin);

    /// <summary>Rules for kicking: seconds that a vote lasts, votes that each player may start in a match, and kicks by the host of a private room.</summary>
    public sealed record KickRules
    {
        public required double Seconds { get; init; }
        public required int PerMatch { get; init; }
        public required int PrivateKicksByHost { get; init; }

        /// <summary>Fewest living players for a vote, in modes with secret roles.</summary>
        public required int Fewest { get; init; }
    }

    /// <summary>Seconds without any activity after which a player is evicted while the match waits for them.</summary>
    public sealed record IdleRules
    {
        public required double OutAfter { get; init; }
    }

    /// <summary>A player whose round trips take more than `OutAbove` milliseconds for `ForSeconds` is evicted.</summary>
    public sealed record LatencyRules
    {
        public required int OutAbove { get; init; }
        public required double ForSeconds { get; init; }
    }

    /// <summary>How late a connection may report what its player did, in seconds: `Jitter` at any time, and up to `Pause` more after a gap.</summary>
    public sealed record LineRules
    {
        /// <summary>Seconds of activity that a client may report for each second, since its clock may run a little faster than the server's.</summary>
        public required double Haste { get; init; }
        public required double Jitter { get; init; }
        public required double Pause { get; init; }

        /// <summary>Limit for the sum of all delays after gaps in one match.</summary>
        public required double Match { get; init; }

        /// <summary>
        /// The same limits in game time, for a game that runs at another speed. In a faster game, a delay of one real second lasts for more game time.
        /// </summary>
        public LineRules At(double speed) => this with { Jitter = Jitter * speed, Pause = Pause * speed, Match = Match * speed };
    }

    /// <summary>Seconds for which the server keeps the seat of a player who has lost the connection.</summary>
    public sealed record SeatRules
    {
        public required int Match { get; init; }

        /// <summary>Seconds in the lobby of a private shooter or party room.</summary>
        public required double Lobby { get; init; }

        /// <summary>
        /// Seconds for which a party of friends is remembered: by the client, so that the player can rejoin the friends, and by the server after the party's
        /// room has closed.
        /// </summary>
        public required int Party { get; init; }
    }

    /// <summary>Format of room codes.</summary>
    public sealed record CodeRules
    {
        public required string Prefix { get; init; }
        public required int Length { get; init; }
        public required string Letters { get; init; }

        public bool Fits(string code) =>
            code.Length == Length && code.StartsWith(Prefix, StringComparison.Ordinal) && code[Prefix.Length..].All(Letters.Contains);
    }

    /// <summary>Limits for chat: messages per minute, and characters of a message.</summary>
    public sealed record ChatRules
    {
        public required int PerMinute { get; init; }
        public required int Longest { get; init; }
    }

    /// <summary>Limits for pings on the map: number per minute, and seconds for which their marker stays.</summary>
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

    /// <summary>Number of players with which a match can start (`Mn`), with which it starts by itself (`Ms`), and that a room takes at most (`Mx`).</summary>
    public sealed record SizeRules
    {
        public required int Mn { get; init; }
        public required int Ms { get; init; }
        public required int Mx { get; init; }

        /// <summary>Greatest length of the names of bots in the room. Some modes have little space for names.</summary>
        public int Letters { get; init; } = int.MaxValue;
    }
}
