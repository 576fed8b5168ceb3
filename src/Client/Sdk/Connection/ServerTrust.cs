using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>Remembers each server's certificate at the first contact and refuses a changed one.</summary>
public static class ServerTrust
{
    const string kFile = "servers";
    static readonly Lock sLock = new();

    /// <summary>Message for the player after a changed certificate was refused; null while the server is trusted.</summary>
    public static string? Refusal { get; private set; }

    /// <summary>Fingerprint of the current server's certificate; empty before the first contact.</summary>
    public static string Fingerprint
    {
        get
        {
            lock (sLock) return ExpectedOf(ServerAddress.Current, KnownIn(Files.Data)) ?? "";
        }
    }

    /// <summary>
    /// Whether the certificate is that of the current server. A new server is trusted and remembered. Called on the threads of the connections.
    /// </summary>
    public static bool Trusts(X509Certificate? certificate)
    {
        if (certificate is null)
            return false;
        var server = ServerAddress.Current;
        var shown = FingerprintOf(certificate);
        lock (sLock)
        {
            var expected = ExpectedOf(server, KnownIn(Files.Data));
            var isTrusted = expected is null || expected == shown;
            Refusal = isTrusted
                ? null
                : $"{server.Host} is not the server that it was: its certificate has changed. "
                    + $"If that is right, delete the file \"{Path.Combine(Files.Data, kFile)}\" and start again.";
            if (expected is null)
                Remember(Files.Data, server.Host, shown);
            return isTrusted;
        }
    }

    public static string FingerprintOf(X509Certificate certificate) => Convert.ToHexString(SHA256.HashData(certificate.GetRawCertData()));

    /// <summary>Fingerprints of the servers that are known in a data folder, by host name.</summary>
    public static Dictionary<string, string> KnownIn(string folder)
    {
        var file = Path.Combine(folder, kFile);
        if (!File.Exists(file))
            return [];
        var known = new Dictionary<string, string>();
        foreach (var line in File.ReadLines(file))
        {
            if (line.Split(' ') is [var host, var fingerprint])
                known[host] = fingerprint;
        }
        return known;
    }

    public static void Remember(string folder, string host, string fingerprint)
    {
        var known = KnownIn(folder);
        known[host] = fingerprint;
        Files.TryWrite(Path.Combine(folder, kFile), string.Concat(known.Select(server => $"{server.Key} {server.Value}\n")));
    }

    /// <summary>
    /// Fingerprint of the certificate that a server must show; null before the first contact. The certificate of the server in this process is always known.
    /// </summary>
    static string? ExpectedOf(ServerAddress server, Dictionary<string, string> known) =>
        server.Certificate is { } own ? FingerprintOf(own) : known.GetValueOrDefault(server.Host);
}
