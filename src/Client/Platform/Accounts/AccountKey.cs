using System.Security.Cryptography;
using System.Text;

namespace Client;

/// <summary>The key to a games account. The game neither saves it nor sends it to a server, so only the player has it.</summary>
public sealed class AccountKey
{
    const string kLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    /// <summary>A key has 26 random letters (130 bits), and 4 letters of checksum, which reveal typing errors.</summary>
    const int kSecretLetters = 26, kCheckLetters = 4, kGroupLength = 5;

    readonly byte[] mSecret;
    readonly string mText;

    AccountKey(string secret)
    {
        mText = secret + CheckOf(secret);
        mSecret = Encoding.ASCII.GetBytes(secret);
    }

    public static AccountKey Make() => new(RandomNumberGenerator.GetString(kLetters, kSecretLetters));

    /// <summary>Reads a key as typed by a player, who may use small letters, spaces and hyphens. Returns null if it isn't valid.</summary>
    public static AccountKey? Read(string typed)
    {
        var letters = string.Concat(typed.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        if (letters.Length != kSecretLetters + kCheckLetters) return null;
        string secret = letters[..kSecretLetters];
        string typedCheck = letters[kSecretLetters..];
        return typedCheck == CheckOf(secret) ? new AccountKey(secret) : null;
    }

    /// <summary>Id by which servers know the account.</summary>
    public string Id => Convert.ToHexStringLower(SHA256.HashData(mSecret));

    /// <summary>Proves to one server that the player has the key. Any other server would need another proof.</summary>
    public string ProofFor(string serverFingerprint) => Convert.ToHexStringLower(HMACSHA256.HashData(mSecret, Encoding.ASCII.GetBytes(serverFingerprint)));

    public override string ToString() => string.Join('-', mText.Chunk(kGroupLength).Select(group => new string(group)));

    static string CheckOf(string secret)
    {
        var hash = SHA256.HashData(Encoding.ASCII.GetBytes("check" + secret));
        return string.Concat(hash.Take(kCheckLetters).Select(part => kLetters[part % kLetters.Length]));
    }
}
