using System.Security.Cryptography.X509Certificates;

namespace Protocol;

/// <summary>Where and how to reach a realtime server.</summary>
/// <param name="Trust">Decides whether the server's certificate is the expected one.</param>
public sealed record RealtimeSettings(string Host, int Port, Func<X509Certificate2, bool> Trust);
