using System.Collections.Concurrent;

namespace Server;

/// <summary>Lets a signed-in player into the voice chat, once and soon, without showing his session to it.</summary>
public sealed class VoiceTokens(ServerClock clock)
{
    const long kSeconds = 60;

    readonly ConcurrentDictionary<string, (string Player, string Device, long Until)> mIssued = new();

    public string Issue(string playerId, string device)
    {
        foreach (var (old, issued) in mIssued)
            if (issued.Until < clock.UtcSeconds || issued.Player == playerId) mIssued.TryRemove(old, out _);
        string token = Secrets.NewToken();
        mIssued[token] = (playerId, device, clock.UtcSeconds + kSeconds);
        return token;
    }

    /// <summary>Whose it is, and on which computer he is signed in; it holds only once.</summary>
    public (string Player, string Device)? Take(string token) =>
        mIssued.TryRemove(token, out var issued) && issued.Until >= clock.UtcSeconds ? (issued.Player, issued.Device) : null;
}
