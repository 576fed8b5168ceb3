namespace Server;

/// <summary>What the rooms need to know of the players' accounts. Every operation may be called from any thread.</summary>
public interface IAccounts : IChatBook
{
    /// <summary>
    /// A player has signed in on this computer, and his sessions on all others have ended; on none when he has left for good. Raised on any thread.
    /// </summary>
    event Action<string, string>? SignedInOnlyOn;

    /// <summary>The player behind a session token; null when no valid session has it.</summary>
    Task<RoomPlayer?> SignInAsync(string sessionToken);

    /// <summary>The player behind a voice token, which holds only once.</summary>
    Task<RoomPlayer?> SignInToVoiceAsync(string voiceToken);

    /// <summary>The player as the record stands now, asked after he changed hero, outfit or equipment.</summary>
    Task<RoomPlayer?> FindAsync(string playerId);

    /// <summary>
    /// The people of `rules/people` with their accounts, in the order of that table; they fill the rooms.
    /// </summary>
    Task<IReadOnlyList<RoomPlayer>> GetPeopleAsync();

    /// <summary>Whether the player may enter a room, of this event when one is named.</summary>
    Task<Admission> AdmitAsync(RoomPlayer player, string eventId);

    /// <summary>
    /// A match begins; what is reported first is also booked first. The players' own "start match" calls may come before or after this and name the same room
    /// match id. Gives the ids of those who have spent the entry fee since they were let in: the match is not theirs.
    /// </summary>
    Task<IReadOnlyList<string>> MatchStartedAsync(MatchStart match);

    /// <summary>
    /// What a player really did in a match, reported when it ended for him. Rewards are paid by this alone,
    /// whatever the player's own "end match" call claims.
    /// </summary>
    Task MatchEndedAsync(MatchOutcome outcome);

    /// <summary>A player is out of a match that goes on. This pays nothing yet, but it will if the match breaks off.</summary>
    Task PutOutAsync(MatchOutcome outcome);

    /// <summary>The room has failed: whoever was still in his match gets the entry fee back.</summary>
    Task MatchBrokenOffAsync(IReadOnlyList<string> playerIds);

    /// <summary>Friends who played together before the server started, by the code of their room.</summary>
    Task<IReadOnlyDictionary<string, KeptParty>> PartiesAsync();

    /// <summary>Without a party it is forgotten.</summary>
    Task KeepPartyAsync(string code, KeptParty? party);
}
