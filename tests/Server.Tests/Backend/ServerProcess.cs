using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography.X509Certificates;
using Grpc.Net.Client;

namespace Server.Tests;

/// <summary>A server in a process of its own, which a test can kill.</summary>
public sealed class ServerProcess : IDisposable
{
    readonly Process _process;
    readonly Func<GrpcChannel> _connect;

    ServerProcess(Process process, Func<GrpcChannel> connect, int roomPort, string thumbprint)
    {
        _process = process;
        _connect = connect;
        Channel = connect();
        RoomPort = roomPort;
        Thumbprint = thumbprint;
    }

    public GrpcChannel Channel { get; }
    public int RoomPort { get; }
    public string Thumbprint { get; }

    public static ServerProcess Start(string dataFolder)
    {
        // The test project is also a program that runs a server.
        var start = new ProcessStartInfo("dotnet", [typeof(ServerProcess).Assembly.Location, dataFolder, GameFolders.Content])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        var process = Process.Start(start)!;
        if (process.StandardOutput.ReadLine()!.Split(' ') is not [var backendPort, var encodedCertificate, var roomPort]) throw new InvalidDataException();
        var certificate = X509CertificateLoader.LoadCertificate(Convert.FromBase64String(encodedCertificate));
        return new ServerProcess(process, () => RunningServer.Connect(int.Parse(backendPort, CultureInfo.InvariantCulture), certificate),
            int.Parse(roomPort, CultureInfo.InvariantCulture), certificate.Thumbprint);
    }

    /// <summary>Opens another connection to the account services. The caller disposes of it.</summary>
    public GrpcChannel Connect() => _connect();

    /// <summary>Returns the longest delay of a step of the rooms since the last call, in milliseconds.</summary>
    public int TakeWorstDelay()
    {
        // The process answers each line with the delay.
        _process.StandardInput.WriteLine();
        return int.Parse(_process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
    }

    /// <summary>Megabytes of memory that the process uses.</summary>
    public long Megabytes
    {
        get
        {
            _process.Refresh();
            return _process.WorkingSet64 / 1_000_000;
        }
    }

    /// <summary>Ends the process at once. The channel stays open, so that running calls fail as they would for a player.</summary>
    public void Kill()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    public void Dispose()
    {
        Kill();
        _process.Dispose();
        Channel.Dispose();
    }
}
