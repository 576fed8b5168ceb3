using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>The server that this game plays on; the program sets it before anything calls.</summary>
/// <param name="Certificate">Trusted without asking: that of the server in this process.</param>
public sealed record ServerAddress(string Host, int BackendPort = VLConstants.PORT, int RoomPort = 9933, X509Certificate2? Certificate = null)
{
    public static ServerAddress Current { get; set; } = new("localhost");

    /// <summary>A computer's name; after colons the ports when they are not the usual ones.</summary>
    public static ServerAddress Parse(string text) =>
        text.Split(':') is [var host, var backend, var room] && int.TryParse(backend, out int backendPort) && int.TryParse(room, out int roomPort)
            ? new(host, backendPort, roomPort)
            : new(text);

    static readonly string[] sThisComputer = ["localhost", "127.0.0.1", "[::1]", "::1"];

    /// <summary>In its settings a server calls itself "this computer": a guest means his host's by that.</summary>
    public static string SeenFromHere(string host) => sThisComputer.Contains(host) ? Current.Host : host;

    /// <summary>The server runs where the game does.</summary>
    public bool IsThisComputer => sThisComputer.Contains(Host);

    /// <summary>That name leads to this server too.</summary>
    public bool IsCalled(string host) => host == Host || (IsThisComputer && sThisComputer.Contains(host));

    public override string ToString() => $"{Host}:{BackendPort}:{RoomPort}";

    /// <summary>Ends when <see cref="Current"/> is right: the game's own server starts while the window opens.</summary>
    public static Task Known { get; set; } = Task.CompletedTask;
}
