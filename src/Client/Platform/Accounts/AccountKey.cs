using System.Security.Cryptography;
using System.Text;

namespace Client;

/// <summary>The key to a games account. Only the player keeps it: no server ever sees it, and the game forgets it after use.</summary>
public sealed class AccountKey
{
    const string kLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    /// <summary>26 letters are 130 random bits; the rest tells a slip of the pen.</summary>
    const int kSecretLetters = 26, kCheckLetters = 4, kGroup = 5;

    readonly byte[] mSecret;
    readonly string mText;

    AccountKey(string secret) => (mText, mSecret) = (secret + CheckOf(secret), Encoding.ASCII.GetBytes(secret));

    public static AccountKey Make() => new(RandomNumberGenerator.GetString(kLetters, kSecretLetters));

    /// <summary>As a player types it, in small letters and with any blanks and hyphens; null if it is no key.</summary>
    public static AccountKey? Read(string typed)
    {
        var letters = string.Concat(typed.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        return letters.Length == kSecretLetters + kCheckLetters && new AccountKey(letters[..kSecretLetters]) is var key && key.mText == letters ? key : null;
    }

    /// <summary>By this name a server knows the account.</summary>
    public string Id => Convert.ToHexStringLower(SHA256.HashData(mSecret));

    /// <summary>Proves the key to one server; to any other the same words prove nothing.</summary>
    public string ProofFor(string server) => Convert.ToHexStringLower(HMACSHA256.HashData(mSecret, Encoding.ASCII.GetBytes(server)));

    public override string ToString() => string.Join('-', mText.Chunk(kGroup).Select(group => new string(group)));

    static string CheckOf(string secret) =>
        string.Concat(SHA256.HashData(Encoding.ASCII.GetBytes("check" + secret)).Take(kCheckLetters).Select(part => kLetters[part % kLetters.Length]));
}
