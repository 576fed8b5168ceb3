using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Makes ids and tokens, and the hashes that stand in for them in the store.</summary>
public static class Secrets
{
    const string kIdLetters = "0123456789abcdefghijklmnopqrstuvwxyz";
    const string kShortIdLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    public const int kShortIdLength = 8;

    /// <summary>All player ids are this long, so that one is never part of another.</summary>
    public const int kPlayerIdLength = 20;

    public static string NewPlayerId() => RandomNumberGenerator.GetString(kIdLetters, kPlayerIdLength);

    public static string NewShortId() => RandomNumberGenerator.GetString(kShortIdLetters, kShortIdLength);

    /// <summary>One like any other for somebody who never registers, the same at every start.</summary>
    public static string ShortIdOf(string playerId)
    {
        byte[] drawn = SHA256.HashData(Encoding.UTF8.GetBytes(playerId));
        return string.Concat(drawn.Take(kShortIdLength).Select(number => kShortIdLetters[number % kShortIdLetters.Length]));
    }

    /// <summary>What a player's link carries beside his short id, which everybody may know.</summary>
    public static string NewInvitation() => RandomNumberGenerator.GetString(kShortIdLetters, 10);

    public static string NewToken() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));

    public static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
