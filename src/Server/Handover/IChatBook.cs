using Protocol;

namespace Server;

/// <summary>What the text chat needs to know and to keep. Every operation may be called from any thread.</summary>
public interface IChatBook
{
    /// <summary>Somebody's friends or blocks are no longer what they were, and whether his own lists show it. Raised on any thread.</summary>
    event Action<string, bool>? TiesChanged;

    Task<ChatTies> TiesOfAsync(string playerId);

    /// <summary>A friend has poked somebody. Raised on any thread.</summary>
    event Action<string>? Poked;

    /// <summary>A line of a channel, by its number, is no longer kept: its writer needed the room. Raised on any thread.</summary>
    event Action<string, long>? LineForgotten;

    /// <summary>One of the game's people invites a player into a room; gives the signature of the invitation, or nothing when it may not be.</summary>
    Task<string> InviteAsync(string person, string playerId, string room, string link);

    /// <summary>One of the game's people has answered an invitation.</summary>
    Task SettleInvitationAsync(string person, string signature);

    /// <summary>Those of the game's people who accept the player's friend requests now, each with the signature of the request.</summary>
    Task<IReadOnlyList<(string Person, string Signature)>> LetPeopleAnswerAsync(string playerId);

    /// <summary>When each of the game's people was last seen, as it was kept before the server started.</summary>
    Task<IReadOnlyDictionary<string, long>> PeopleSeenAsync();

    Task KeepPeopleSeenAsync(IReadOnlyDictionary<string, long> seen);

    /// <summary>The last lines of a channel, the oldest first.</summary>
    Task<IReadOnlyList<ChatLine>> LinesOfAsync(string channel);

    /// <summary>
    /// Gives the message its number: each is one more than the last of its channel. Nothing when all that its writer has written is too much.
    /// </summary>
    /// <param name="writer">The player because of whom it is said: himself, or one of the game's people who answers him.</param>
    Task<ChatLine?> KeepAsync(string channel, KeyValues message, string writer);
}
