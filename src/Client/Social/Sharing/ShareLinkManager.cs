using System.Text;
using Protocol;

namespace Client;

/// <summary>Writes what a link has to say into its address, and reads it again.</summary>
public sealed class ShareLinkManager
{
    public const string ReferCodeKey = "refer_code", ReferrerKey = "referrer", InfoKey = "info";

    /// <summary>Keeps the address from being read at a glance; it protects nothing.</summary>
    public const string eKey = "qU0rR3ls";

    static ShareLinkManager? sInstance;

    readonly IShareLinkGenerator shareLinkGenerator;

    ShareLinkManager(IShareLinkGenerator generator) => shareLinkGenerator = generator;

    /// <summary>The first generator stays.</summary>
    public static void Init(IShareLinkGenerator shareLinkGenerator) => sInstance ??= new ShareLinkManager(shareLinkGenerator);

    public static ShareLinkManager? GetInstance() => sInstance;

    public void GetShareLink(IReadOnlyDictionary<string, object?> dataDict, IReadOnlyDictionary<string, object?>? preRegDataDict, Action<bool, string> callback)
    {
        var parameters = new Dictionary<string, string> { [ReferCodeKey] = EncodeDeeplink(eKey, Json.Write(dataDict)) };
        if (preRegDataDict != null) parameters[ReferrerKey] = EncodeDeeplink(eKey, Json.Write(preRegDataDict));
        shareLinkGenerator.GetShareLink(parameters, callback);
    }

    public static string EncodeDeeplink(string key, string input) => Convert.ToBase64String(Encoding.UTF8.GetBytes(XOR(key, input))).TrimEnd('=');

    /// <summary>Empty for what was never encoded here.</summary>
    public static string DecodeDeeplink(string key, string encodedString)
    {
        var padded = encodedString.PadRight((encodedString.Length + 3) / 4 * 4, '=');
        var bytes = new byte[padded.Length];
        return Convert.TryFromBase64String(padded, bytes, out int length) ? XOR(key, Encoding.UTF8.GetString(bytes, 0, length)) : "";
    }

    public static string XOR(string key, string input) => string.Create(input.Length, (key, input), static (made, from) =>
    {
        for (int i = 0; i < made.Length; i++) made[i] = (char)(from.input[i] ^ from.key[i % from.key.Length]);
    });
}
