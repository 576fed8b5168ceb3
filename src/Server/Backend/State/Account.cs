namespace Server;

/// <summary>The account of a player or a bot. Those of players are stored as JSON.</summary>
public sealed class Account : ISeenAccount
{
    public required string Id { get; init; }

    /// <summary>The id that other players see and type.</summary>
    public required string ShortId { get; init; }

    public required string Username { get; set; }
    public required string DisplayName { get; set; }
    public int Gender { get; set; }
    public string Country { get; set; } = "";

    /// <summary>Offset of the player's local time from UTC, in hours; null if the client hasn't sent it.</summary>
    public float? Timezone { get; set; }
    public bool IsTester { get; set; }
    public long RegisteredAt { get; init; }

    /// <summary>When the account is due to be erased, in Unix seconds; 0 without a request. Postponed once, see <see cref="HadTimeToStay"/>.</summary>
    public long DeleteAt { get; set; }

    /// <summary>True once the player has got extra time before the account is erased.</summary>
    public bool HadTimeToStay { get; set; }

    /// <summary>Id of the request to erase the account, which the player's client receives; empty without a request.</summary>
    public string DeleteTicket { get; set; } = "";

    /// <summary>The player's game record; null until they register for the game.</summary>
    public GameRecord? Game { get; set; }

    ISeenRecord? ISeenAccount.Game => Game;
}
