using Protocol;

namespace Server;

/// <summary>Handles a change of a player's friends or blocks.</summary>
/// <param name="hasNewOwnLists">True if the player's own lists have changed; false if another player has only blocked or unblocked them.</param>
public delegate void TiesChangedHandler(string playerId, bool hasNewOwnLists);

/// <summary>What the text chat reads from the accounts and stores there. All methods may be called from any thread.</summary>
public interface IChatBook
{
    /// <summary>Raised on any thread when a player's friends or blocks have changed.</summary>
    event TiesChangedHandler? TiesChanged;

    Task<ChatTies> TiesOfAsync(string playerId);

    /// <summary>Raised on any thread when a friend has poked a player or bot, with the id of the poked one.</summary>
    event Action<string>? Poked;

    /// <summary>Raised on any thread when a chat message was deleted because its writer needed the space, with its channel and number.</summary>
    event Action<string, long>? LineForgotten;

    /// <summary>Stores a bot's invitation to a player to join a room. Returns its signature, or an empty text if the two aren't friends.</summary>
    Task<string> InviteAsync(string bot, string playerId, string room, string link);

    /// <summary>Deletes an invitation that a bot has answered.</summary>
    Task SettleInvitationAsync(string bot, string signature);

    /// <summary>Lets bots accept friend requests that the player sent a while ago. Returns these bots, with the signatures of the requests.</summary>
    Task<IReadOnlyList<(string Bot, string Signature)>> LetBotsAnswerAsync(string playerId);

    /// <summary>When each bot was last seen, in Unix seconds, as it was last saved.</summary>
    Task<IReadOnlyDictionary<string, long>> GetBotsLastSeenAsync();

    Task SaveBotsLastSeenAsync(IReadOnlyDictionary<string, long> seen);

    /// <summary>The last messages of a channel, the oldest first.</summary>
    Task<IReadOnlyList<ChatLine>> LinesOfAsync(string channel);

    /// <summary>Saves a message and gives it the number after the last one of its channel. Returns null if the writer has too much stored.</summary>
    /// <param name="writer">The player because of whom the message is written: its sender or, if that is a bot, the player whom it answers.</param>
    Task<ChatLine?> KeepAsync(string channel, KeyValues message, string writer);
}
