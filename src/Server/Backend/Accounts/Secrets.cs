using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Creates ids and tokens, and the hashes that the store keeps instead of secrets.</summary>
public static class Secrets
{
    const string kIdLetters = "0123456789abcdefghijklmnopqrstuvwxyz";
    const string kShortIdLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    public const int kShortIdLength = 8;

    /// <summary>Length of every player id, so that none is ever part of another.</summary>
    public const int kPlayerIdLength = 20;

    /// <summary>A random id for a player, a match or a held reward.</summary>
    public static string NewId() => RandomNumberGenerator.GetString(kIdLetters, kPlayerIdLength);

    public static string NewShortId() => RandomNumberGenerator.GetString(kShortIdLetters, kShortIdLength);

    /// <summary>Short id for a bot, which never registers. It looks like any other and is the same at every start.</summary>
    public static string ShortIdOf(string playerId)
    {
        byte[] hash = SHA256.HashData(Encoding.UTF8.GetBytes(playerId));
        return string.Concat(hash.Take(kShortIdLength).Select(number => kShortIdLetters[number % kShortIdLetters.Length]));
    }

    /// <summary>The secret part of a player's invitation link. The link also contains the short id, which everybody may know.</summary>
    public static string NewInvitation() => RandomNumberGenerator.GetString(kShortIdLetters, length: 10);

    public static string NewToken() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));

    public static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
