using System.Collections.Concurrent;

namespace Server;

/// <summary>
/// Issues the tokens with which signed-in players enter the voice chat, so that it never gets their session tokens. A token can be used once, within a minute.
/// A new token replaces the player's last one.
/// </summary>
public sealed class VoiceTokens(ServerClock clock)
{
    const long kSecondsValid = 60;

    readonly ConcurrentDictionary<string, (string Player, string Device, long Until)> mIssued = new();

    public string Issue(string playerId, string device)
    {
        foreach (var (old, issued) in mIssued)
            if (issued.Until < clock.UtcSeconds || issued.Player == playerId) mIssued.TryRemove(old, out _);
        string token = Secrets.NewToken();
        mIssued[token] = (playerId, device, clock.UtcSeconds + kSecondsValid);
        return token;
    }

    /// <summary>The player and the device for which the token was issued; null if the token isn't valid. The token can't be used again.</summary>
    public (string Player, string Device)? Take(string token) =>
        mIssued.TryRemove(token, out var issued) && issued.Until >= clock.UtcSeconds ? (issued.Player, issued.Device) : null;
}
