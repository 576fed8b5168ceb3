using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>Host of a server, with its ports for backend calls and for rooms.</summary>
/// <param name="Certificate">Certificate that is always trusted: that of the server in this process. Null for any other server.</param>
public sealed record ServerAddress(string Host, int BackendPort = VLConstants.PORT, int RoomPort = 9933, X509Certificate2? Certificate = null)
{
    public static ServerAddress Current { get; set; } = new("localhost");

    /// <summary>Reads a host name, or a host name with both ports as in <c>host:5001:9933</c>.</summary>
    public static ServerAddress Parse(string text) =>
        text.Split(':') is [var host, var backend, var room] && int.TryParse(backend, out int backendPort) && int.TryParse(room, out int roomPort)
            ? new(host, backendPort, roomPort)
            : new(text);

    static readonly string[] sThisComputer = ["localhost", "127.0.0.1", "[::1]", "::1"];

    /// <summary>Replaces names that mean "this computer" by the host of the current server, since a server uses them for itself in its settings.</summary>
    public static string ResolveLocalhost(string host) => sThisComputer.Contains(host) ? Current.Host : host;

    /// <summary>True if the server runs on this computer.</summary>
    public bool IsThisComputer => sThisComputer.Contains(Host);

    /// <summary>Whether a host name stands for this server.</summary>
    public bool HasName(string host) => host == Host || (IsThisComputer && sThisComputer.Contains(host));

    public override string ToString() => $"{Host}:{BackendPort}:{RoomPort}";

    /// <summary>Completes when <see cref="Current"/> is final. The game's own server is still starting while the window opens.</summary>
    public static Task Ready { get; set; } = Task.CompletedTask;
}
