using Protocol;

namespace Server;

/// <summary>What the text chat needs to know and to keep. Every operation may be called from any thread.</summary>
public interface IChatBook
{
    /// <summary>Somebody's friends or blocks are no longer what they were. Raised on any thread.</summary>
    event Action<string>? TiesChanged;

    Task<ChatTies> TiesOfAsync(string playerId);

    /// <summary>The last lines of a channel, the oldest first.</summary>
    Task<IReadOnlyList<ChatLine>> LinesOfAsync(string channel);

    /// <summary>Gives the message its number: those of a channel have no gaps and never begin again.</summary>
    Task<ChatLine> KeepAsync(string channel, KeyValues message);
}
