namespace Server;

/// <summary>One player as the store keeps him.</summary>
public sealed class Account : ISeenAccount
{
    public required string Id { get; init; }

    /// <summary>The id that other players see and type.</summary>
    public required string ShortId { get; init; }

    public required string Username { get; set; }
    public required string DisplayName { get; set; }
    public int Gender { get; set; }
    public string Country { get; set; } = "";
    public float? Timezone { get; set; }
    public bool IsTester { get; set; }
    public long RegisteredAt { get; init; }

    /// <summary>When the account is erased, after its player asked for it; 0 while he has not.</summary>
    public long DeleteAt { get; set; }

    /// <summary>That time was over once already. He got some more, for the date may have been wrong.</summary>
    public bool HadTimeToStay { get; set; }

    public string DeleteTicket { get; set; } = "";

    /// <summary>Everything that play has brought; null until the player registers for the game.</summary>
    public GameRecord? Game { get; set; }

    ISeenRecord? ISeenAccount.Game => Game;
}
