namespace Server;

/// <summary>The players' accounts, as the rooms read and change them. All methods may be called from any thread.</summary>
public interface IAccounts : IChatBook
{
    /// <summary>
    /// Raised on any thread when a sign-in has ended the player's sessions on other devices, with the ids of the player and of the new device. Also raised
    /// when an account was erased, with an empty device.
    /// </summary>
    event Action<string, string>? SignedInOnlyOn;

    /// <summary>The player who owns a session token; null if the token isn't valid, or if the player is banned or hasn't registered for the game yet.</summary>
    Task<RoomPlayer?> SignInAsync(string sessionToken);

    /// <summary>The player who owns a voice token; null if the token isn't valid. Each token can be used only once.</summary>
    Task<RoomPlayer?> SignInToVoiceAsync(string voiceToken);

    /// <summary>The present account of a player or bot; null if there is none.</summary>
    Task<RoomPlayer?> FindAsync(string playerId);

    /// <summary>The accounts of all bots, in the order of `rules/people`.</summary>
    Task<IReadOnlyList<RoomPlayer>> GetBotsAsync();

    /// <summary>Whether the player may enter a room and, if an event is named, take part in it.</summary>
    Task<Admission> AdmitAsync(RoomPlayer player, string eventId);

    /// <summary>
    /// Reports that a match begins, and takes its entry fee from the players. Returns the ids of those who can no longer pay, and therefore don't take part.
    /// The clients' own "start match" calls may come before or after this.
    /// </summary>
    Task<IReadOnlyList<string>> MatchStartedAsync(MatchStart match);

    /// <summary>
    /// Reports a player's result when the match has ended for them, and pays the rewards. What the client's own "end match" call says doesn't count.
    /// </summary>
    Task MatchEndedAsync(MatchOutcome outcome);

    /// <summary>Reports that a player was eliminated from a match that goes on. Pays nothing yet: the rewards come when the match ends or breaks off.</summary>
    Task PlayerEliminatedAsync(MatchOutcome outcome);

    /// <summary>
    /// Reports that a room has failed. Players whose match hadn't ended get the entry fee back. Those who had already been eliminated also get the rewards
    /// for their result.
    /// </summary>
    Task MatchBrokenOffAsync(IReadOnlyList<string> playerIds);

    /// <summary>Parties of friends who played together before the server started, by the code of their first room.</summary>
    Task<IReadOnlyDictionary<string, KeptParty>> PartiesAsync();

    /// <summary>Saves a party. If it is null, the saved one is deleted.</summary>
    Task KeepPartyAsync(string code, KeptParty? party);
}
