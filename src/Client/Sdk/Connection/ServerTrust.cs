using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>Remembers each server's certificate at the first contact and refuses a changed one.</summary>
public static class ServerTrust
{
    const string kFile = "servers";
    static readonly Lock sLock = new();

    /// <summary>What to tell the player after a refusal; null while the server is the one we know.</summary>
    public static string? Refusal { get; private set; }

    /// <summary>Tells the server from all others; empty before the first contact.</summary>
    public static string Fingerprint
    {
        get
        {
            lock (sLock) return ExpectedOf(ServerAddress.Current, Read()) ?? "";
        }
    }

    /// <summary>Called from the threads of the connections.</summary>
    public static bool Trusts(X509Certificate? certificate)
    {
        if (certificate is null)
            return false;
        var server = ServerAddress.Current;
        var shown = Convert.ToHexString(SHA256.HashData(certificate.GetRawCertData()));
        lock (sLock)
        {
            var known = Read();
            var expected = ExpectedOf(server, known);
            var isTrusted = expected is null || expected == shown;
            Refusal = isTrusted
                ? null
                : $"{server.Host} is not the server that it was: its certificate has changed. "
                    + $"If that is right, delete the file \"{FilePath}\" and start again.";
            if (expected is null)
            {
                known[server.Host] = shown;
                Write(known);
            }
            return isTrusted;
        }
    }

    static string? ExpectedOf(ServerAddress server, Dictionary<string, string> known) =>
        server.Certificate is { } own ? Convert.ToHexString(SHA256.HashData(own.RawData)) : known.GetValueOrDefault(server.Host);

    static string FilePath => Path.Combine(Files.Data, kFile);

    static Dictionary<string, string> Read()
    {
        if (!File.Exists(FilePath))
            return [];
        return File.ReadLines(FilePath).Select(line => line.Split(' ')).Where(parts => parts.Length == 2)
            .GroupBy(parts => parts[0]).ToDictionary(group => group.Key, group => group.Last()[1]);
    }

    static void Write(Dictionary<string, string> known) =>
        Files.TryWrite(FilePath, string.Concat(known.Select(server => $"{server.Key} {server.Value}\n")));
}
