namespace Server;

/// <summary>What the rooms need to know about the players' accounts. All methods may be called from any thread.</summary>
public interface IAccounts : IChatBook
{
    /// <summary>
    /// Raised on any thread when a player has signed in, with the ids of the player and the device. Their sessions on all other devices have ended.
    /// The device is empty if the account was erased.
    /// </summary>
    event Action<string, string>? SignedInOnlyOn;

    /// <summary>The player who owns a session token; null if no valid session has it.</summary>
    Task<RoomPlayer?> SignInAsync(string sessionToken);

    /// <summary>The player who owns a voice token. Each token can be used only once.</summary>
    Task<RoomPlayer?> SignInToVoiceAsync(string voiceToken);

    /// <summary>The present account of a player or bot; null if there is none.</summary>
    Task<RoomPlayer?> FindAsync(string playerId);

    /// <summary>All bots of `rules/people` with their accounts, in the order of that table. They fill the rooms.</summary>
    Task<IReadOnlyList<RoomPlayer>> GetBotsAsync();

    /// <summary>Whether the player may enter a room and, if an event is named, take part in it.</summary>
    Task<Admission> AdmitAsync(RoomPlayer player, string eventId);

    /// <summary>
    /// Reports that a match begins. Reports are processed in their order. The clients' own "start match" calls may come before or after this, and
    /// name the same match id. Returns the ids of players who have spent the entry fee since they were let in, and therefore don't take part.
    /// </summary>
    Task<IReadOnlyList<string>> MatchStartedAsync(MatchStart match);

    /// <summary>
    /// Reports what a player really did in a match, when it has ended for them. Rewards depend on this alone, whatever the client's own
    /// "end match" call says.
    /// </summary>
    Task MatchEndedAsync(MatchOutcome outcome);

    /// <summary>Reports that a player was eliminated from a match that goes on. This pays nothing yet, but it will if the match breaks off.</summary>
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
